#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "battle/model/stones/StoneGenerator.h"
#include "battle/model/stones/StoneInputLogic.h"
#include "battle/view/stage/IBattleTutorials.h"

namespace Tavrin::Omber::Tutorial::Battle {

// What a turn without limits admits.
inline constexpr BattleModel::LimiterPerTurn kNoLimit{.Right = 6};

struct BattleTutorialTurnData {
    std::optional<BattleModel::LimiterPerTurn> StoneEraseLimitPerTurn;
    std::vector<BattleTutorialStep> StepList;
};

// One lesson. All that is checked must hold for it to begin.
struct BattleTutorialData {
    std::string Id;
    bool IsCheckingOnlyTriggerOnce = false;
    std::string CheckingBattleName;  // empty: in every battle
    bool IsCheckingPlayerPlayedThisBattle = false;
    bool IsCheckingMyAssistantExist = false;
    bool IsCheckingAnyFriendlyBattlerDead = false;

    bool IsForceRecreateStoneGenerator = false;
    BattleModel::TutorialStoneGenerator::Pattern InitialStonePattern;  // empty: the usual board

    bool IsSuppressingSkillInfo = false, IsSuppressingBattlerInfoUi = false, IsSuppressingAssistant = false;
    bool IsLockingTargetAssign = false;
    std::vector<BattleTutorialTurnData> TurnDataList;  // of the player's side
};

struct BattleTutorialDataArchive {
    BattleTutorialDataArchive();

    std::vector<BattleTutorialData> DataList;

    // None for an empty name.
    const BattleTutorialData* GetTutorialDataByBattleName(std::string_view battleName) const;
};

}  // namespace Tavrin::Omber::Tutorial::Battle
