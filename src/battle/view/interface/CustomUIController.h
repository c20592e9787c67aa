#pragma once

#include "battle/view/stage/IBattleUI.h"
#include "engine/data/AssetRef.h"
#include "engine/scene/Component.h"

namespace Engine {
class Button;
class LocalizedParams;
class SimpleAnimation;
class Template;
}  // namespace Engine
namespace Tavrin::Omber::BattleUIView {
class SkillInfo;
}
namespace Tavrin::Omber::GUI {
class CommonDialogs;
}

namespace GamePlay {

class BattleTip;
class BattlerInfo;
class BottomUIController;
class BottomUIGroup;
class StonePanelView;

// The controls of one kind of phase. For components below the controller.
class IUIGroup {
public:
    virtual bool IsFor(const ILevelPhase& phase) const = 0;
    virtual void SetVisible(bool visible) = 0;
    // Whether its controls work.
    virtual void SetFunctional(bool isWorking) = 0;

protected:
    ~IUIGroup() = default;
};

// What a battle has on the screen: the bar, the turn, and the panel that tells of skills.
class BattleUIGroup final : public Engine::Component, public IUIGroup {
public:
    bool IsFor(const ILevelPhase& phase) const override;
    void SetVisible(bool visible) override;
    void SetFunctional(bool) override {}

    Tavrin::Omber::BattleUIView::SkillInfo& SkillInfo() const { return *_skillInfo; }
    void SetTurn(const std::string& turn);

    void Fields(Engine::FieldVisitor& v) override;

private:
    Engine::Ref<Tavrin::Omber::BattleUIView::SkillInfo> _skillInfo;
    Engine::Ref<BottomUIGroup> _bottomUI;
    Engine::Ref<Engine::LocalizedParams> _battleTurn;
    Engine::Ref<Engine::SimpleAnimation> _turnSign;
    std::string _turn;
};

// The root of a quest's interface. It shows the controls of the phase that the level is in.
class CustomUIController final : public Engine::Component, public IBattleUI {
public:
    void SwitchUI(ILevelPhase* phase) override;
    void StartUIFunction() override;
    void StopUIFunction() override;

    BottomUIController& Bottom() const;
    StonePanelView& Stones() const;
    Engine::Button& LeaveButton() const { return *_leaveButton; }
    Tavrin::Omber::GUI::CommonDialogs& Dialogs() const { return *_dialogs; }

    void SetClickable(bool clickable) override;
    void SetActive(bool active) override;
    IStoneBoard& Board() override;
    void SwitchToAssistantSelect(std::shared_ptr<BattleModel::AssistantStoneAction> pick, int index) override;
    void EndAssistantSelect(int index) override;
    ::CheckPanel* CheckPanelSmall() override;
    ::InformPanel* InformPanel() override;
    GamePlayCheckContent* GamePlayCheckPanelContent() override { return _checkContent.Get(); }
    IBattlerInfo* Information() override;
    void SetBattleTurnText(const std::string& text) override { _battleUI->SetTurn(text); }
    void DropCurtain() override { PlayCurtain(true); }
    void LiftCurtain() override { PlayCurtain(false); }
    bool HasCurtainFallen() const override { return _hasCurtainFallen; }

    Tavrin::Tessel::Routine StartBattleTip(int current, int total) override;

    // Made when a lesson first needs it.
    IInGameTutorialUiView* TutorialUi() override;
    void SetSuppressingBattlerInfo(bool suppressed) override;
    void SetSuppressingSkillInfo(bool suppressed) override;
    void SetSuppressingStonePanel(bool suppressed) override;
    void SetSuppressingAssistant(bool suppressed) override;
    std::optional<Engine::Box3> StoneBounds(int row, int column) override;
    std::optional<Engine::Box3> AssistantBounds(int index) override;

    void Fields(Engine::FieldVisitor& v) override;
    void OnCreate() override;

private:
    void PlayCurtain(bool falls);

    Engine::Ref<BattleUIGroup> _battleUI;
    Engine::Ref<BottomUIGroup> _bottomUI;
    Engine::Ref<BattlerInfo> _battlerInfo;
    Engine::Ref<BattleTip> _battleTip;
    Engine::AssetRef<Engine::Template> _tutorialUiPrefab;
    Engine::Ref<IInGameTutorialUiView> _tutorialUiView;
    Engine::Ref<Tavrin::Omber::GUI::CommonDialogs> _dialogs;
    Engine::Ref<GamePlayCheckContent> _checkContent;
    Engine::Ref<Engine::Button> _leaveButton;
    Engine::Ref<Engine::SimpleAnimation> _curtain;
    bool _hasCurtainFallen = false;
    Engine::Ref<IUIGroup> _currentUI;
};

}  // namespace GamePlay
