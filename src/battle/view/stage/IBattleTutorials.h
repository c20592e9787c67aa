#pragma once

// Lessons, as the battle that they are given in knows them.

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "battle/model/core/Enums.h"
#include "engine/core/Signal.h"
#include "engine/math/Rect.h"

namespace BattleModel {
class StoneInputLogic;
class StonePanel;
}  // namespace BattleModel
namespace Engine {
class Camera;
}

enum class BattleTutorialTriggerType : std::int32_t {
    ImmediatelyAfter = 0,
    OnBattleStart = 1,
    OnFriendlyTurnStart = 2
};

enum class BattleTutorialAdvanceType : std::int32_t {
    OnTurnEnded = 0,
    OnValidStoneErase = 1,
    OnCharacterAssignChanged = 2,
    OnClickingTarget = 3,
    OnTouchedAny = 4,
    OnSkillInfoEnded = 5,
    OnCastAssistantSkill = 6,
    OnTutorialConfirmClicked = 7,
};

enum class BattleTutorialMaskingTargetType : std::int32_t { Stone = 0, Enemy = 1, Assistant = 2 };

// What a step leaves uncovered: a stone by row and column, an enemy or an assistant by number.
struct BattleTutorialMaskingTarget {
    BattleTutorialMaskingTargetType Type = BattleTutorialMaskingTargetType::Stone;
    int ParameterOne = 0, ParameterTwo = 0;
};

// One thing that is explained, and what the player may touch meanwhile.
struct BattleTutorialStep {
    BattleTutorialTriggerType TriggerCondition = BattleTutorialTriggerType::ImmediatelyAfter;
    bool IsMaskActive = false, IsMaskingAll = false;
    std::vector<BattleTutorialMaskingTarget> MaskingTargets;
    bool IsErase2IndicatorActive = false, IsErase4IndicatorActive = false, IsFingerIndicatorActive = false;
    bool IsTextActive = false;
    std::string TextKey;
    bool IsEraseFigureActive = false, IsReviveFigureActive = false;
    std::string AnalyticsEventKey;
    bool IsBlockingAssignedCharacterChange = false, IsLimitingAssignedCharacterChange = false;
    int AllowedAssignedEnemyCharacterIndex = 0;
    bool IsBlockingBottomUi = false, IsBlockingIdleBall = false, IsBlockingStonePanel = false;
    BattleTutorialAdvanceType AdvanceCondition = BattleTutorialAdvanceType::OnTurnEnded;
    bool IsBlockingBottomUiAfterAdvance = false;
};

// What the steps are shown with. The battle is one.
class IBattleTutorialExecutor {
public:
    virtual ~IBattleTutorialExecutor() = default;
    virtual bool HasMyAssistantOnTeam() = 0;
    virtual bool HasAnyFriendlyBattlerDead() = 0;
    virtual bool IsCurrentBattlePlayedMoreThanOnce() = 0;
    virtual const std::string& GetBattleName() = 0;
    virtual void SetStonePanel(BattleModel::BattleTurn side, std::shared_ptr<BattleModel::StonePanel> board) = 0;
    virtual void SetStoneInputLogic(std::shared_ptr<BattleModel::StoneInputLogic> logic) = 0;
    virtual void SetUiSuppressing(bool isSuppressingBattlerInfoUi, bool isSuppressingSkillInfo,
                                  bool isSuppressingAssistant) = 0;
    // Nobody may be chosen as a target.
    virtual void LockTargetAssign() = 0;
    virtual void ExecuteTutorialStep(const BattleTutorialStep& step) = 0;
    virtual void SetTutorialUiActive(bool isActive) = 0;
    virtual void EnableBottomUi() = 0;
    virtual void DisabledBottomUi() = 0;
};

class IBattleTutorialManager {
public:
    virtual ~IBattleTutorialManager() = default;
    virtual bool IsBattleTutorial(const std::string& levelId) const = 0;
    virtual void SetIsShowingBattleTutorial(bool showing) = 0;
    virtual void ForceQuitTutorial() = 0;
    // Answers whether it has set up a board of its own.
    virtual bool SetupBeforeBattle(IBattleTutorialExecutor& executor, const std::string& battleName) = 0;
    virtual void TriggerTutorialStep(IBattleTutorialExecutor& executor, BattleTutorialTriggerType trigger) = 0;
    virtual void AdvanceTutorial(IBattleTutorialExecutor& executor, BattleTutorialAdvanceType advance) = 0;
};

// A region to leave uncovered, as a camera sees it; without one, in pixels of the screen.
struct TransformMaskingInfo {
    Engine::Camera* viewingCamera = nullptr;
    Engine::Box3 boundsToMask;
};

// What lies over the battle while a step is explained. For a component.
class IInGameTutorialUiView {
public:
    Engine::Signal<> OnConfirmClicked;  // on one of the figures

    virtual void SetActive(bool isActive) = 0;
    virtual void SetMaskActive(bool isActive) = 0;
    virtual void MaskAll() = 0;
    virtual void SetUnmaskRegionToMatch(const std::vector<TransformMaskingInfo>& regions) = 0;
    virtual void UnmaskAll() = 0;
    virtual void SetTextActive(bool isActive) = 0;
    virtual void SetTextAlpha(float alpha) = 0;
    virtual void SetText(const std::string& text) = 0;
    virtual void MatchTextPositionToMask() = 0;
    // On a screen of 1920 by 1080.
    virtual void SetTextPosition(Engine::Vector2 position) = 0;
    virtual void MatchIndicatorPositionToMask() = 0;
    virtual void SetErase2IndicatorActive(bool isActive) = 0;
    virtual void SetErase4IndicatorActive(bool isActive) = 0;
    virtual void SetFingerIndicatorActive(bool isActive) = 0;
    virtual void SetTapFingerIndicatorActive(bool isActive) = 0;
    // Shows how to drag, beside the text.
    virtual void SetSlideFingerIndicatorActive(bool isActive) = 0;
    virtual void MatchSlideFingerIndicatorToTextbox() = 0;
    virtual void SetEraseFigureActive(bool isActive) = 0;
    virtual void SetReviveFigureActive(bool isActive) = 0;

protected:
    ~IInGameTutorialUiView() = default;
};
