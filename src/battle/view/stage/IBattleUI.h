#pragma once

// The interface around a battle, as the battle itself and the bodies know it. Each is absent in scenes without it.

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "async/executors/Routine.h"
#include "battle/model/core/StoneType.h"
#include "engine/core/Signal.h"
#include "engine/math/Rect.h"

class CheckPanel;
class GamePlayCheckContent;
class IInGameTutorialUiView;
class InformPanel;
namespace BattleModel {
class AssistantStoneAction;
class StoneInputLogic;
class StonePanel;
class IStonePanelController;
}  // namespace BattleModel

namespace GamePlay {

class IBattleCharacterView;
class IBattlerInfo;
class ILevelPhase;

// The board on the screen, for whoever sets it up.
class IStoneBoard {
public:
    virtual ~IStoneBoard() = default;
    virtual bool IsPanelExists() const = 0;
    virtual std::shared_ptr<BattleModel::StonePanel> Panel() const = 0;
    virtual void SetPanel(std::shared_ptr<BattleModel::StonePanel> panel) = 0;
    virtual void SetStoneInputLogic(std::shared_ptr<BattleModel::StoneInputLogic> logic) = 0;
    virtual BattleModel::IStonePanelController& Controller() = 0;
    // Stones of this colour become tombs, or stones again, those to come too.
    virtual void SetTombs(BattleModel::StoneType type, bool dead) = 0;
};

// The quest's canvas: one group of controls for each kind of phase, and the bar with board and assistants.
class IBattleUI {
public:
    // Shows the controls of that phase; they don't work yet. None: hides all.
    virtual void SwitchUI(ILevelPhase* phase) = 0;
    virtual void StartUIFunction() = 0;
    virtual void StopUIFunction() {}

    // The bar takes touches when it is both.
    virtual void SetClickable(bool clickable) = 0;
    virtual void SetActive(bool active) = 0;
    virtual IStoneBoard& Board() = 0;

    // Picking stones for an assistant's skill.
    // The pick is the battle's own, for the board to fill.
    virtual void SwitchToAssistantSelect(std::shared_ptr<BattleModel::AssistantStoneAction> pick, int index) = 0;
    virtual void EndAssistantSelect(int index) = 0;

    // The dialogs of a quest, and the text that they show.
    virtual ::CheckPanel* CheckPanelSmall() { return nullptr; }
    virtual ::InformPanel* InformPanel() { return nullptr; }
    virtual GamePlayCheckContent* GamePlayCheckPanelContent() { return nullptr; }

    // Tells of a battler whom one holds.
    virtual IBattlerInfo* Information() { return nullptr; }

    virtual void SetBattleTurnText(const std::string& text) = 0;

    // The curtain between cutscenes and battles. Only one that has fallen is lifted.
    static constexpr float kCurtainFalls = 0.767f, kCurtainLifts = 0.667f;  // seconds
    virtual void DropCurtain() = 0;
    virtual void LiftCurtain() = 0;
    virtual bool HasCurtainFallen() const { return false; }

    // Says which battle of how many begins. Ends when that has gone.
    virtual Tavrin::Tessel::Routine StartBattleTip(int /*current*/, int /*total*/) { co_return; }

    // ---- For lessons ----
    Engine::Signal<> OnSkillInfoEnded, OnTutorialFigureConfirmButtonClicked;
    // None when there are no lessons.
    virtual IInGameTutorialUiView* TutorialUi() { return nullptr; }
    virtual void SetSuppressingBattlerInfo(bool) {}
    virtual void SetSuppressingSkillInfo(bool) {}
    virtual void SetSuppressingAssistant(bool) {}
    virtual void SetSuppressingStonePanel(bool) {}
    // In pixels of the screen; none when there is no such stone or assistant.
    virtual std::optional<Engine::Box3> StoneBounds(int /*row*/, int /*column*/) { return std::nullopt; }
    virtual std::optional<Engine::Box3> AssistantBounds(int /*index*/) { return std::nullopt; }

protected:
    ~IBattleUI() = default;
};

// Marks whom the player has chosen, and whom a skill would hit. For a component of the scene.
class IBattleIndicator {
public:
    using Views = std::vector<IBattleCharacterView*>;

    virtual void SetFriendCasters(const Views& views) = 0;
    virtual void SetEnemies(const Views& views) = 0;
    virtual void SetAssistants(const Views& views) = 0;
    virtual void SetFriendAssignedTarget(IBattleCharacterView& target) = 0;
    virtual void SetEnemyAssignedTarget(IBattleCharacterView& target) = 0;
    virtual void ShowAssignedIndicator() = 0;
    virtual void HideAssignedIndicator() = 0;
    virtual void CleanfocusAllCharacter() = 0;

protected:
    ~IBattleIndicator() = default;
};

// The panel that tells of a battler while a finger rests on it. For a component of the scene.
class IBattlerInfo {
public:
    static constexpr float kHoldTime = 0.15f;  // from then on a press asks who this is, and chooses nobody

    virtual bool IsActive() const = 0;
    virtual bool IsPressed() const = 0;
    virtual bool IsScrolling() const = 0;
    virtual float PressedTime() const = 0;
    virtual void CheckTargetInfo(IBattleCharacterView& target) = 0;
    virtual void ShowInfo() = 0;
    // Where the finger is on the screen.
    virtual void GiveCursorLocation(float x, float y, bool first) = 0;
    // Answers how long it was pressed.
    virtual float ReleaseTargetInfo() = 0;
    // Only if it tells of this one, which leaves.
    virtual void ReleaseTargetInfo(IBattleCharacterView& target) = 0;
    virtual void ResetTargetToShow() = 0;

protected:
    ~IBattlerInfo() = default;
};

}  // namespace GamePlay
