#pragma once

#include <cstdint>
#include <string>

// Lessons, as the battle that they are given in knows them.

class IBattleTutorialExecutor;  // shows the steps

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
