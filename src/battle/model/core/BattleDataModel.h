#pragma once

#include <array>
#include <memory>
#include <vector>

#include "battle/model/core/IBattleCharacter.h"

namespace BattleModel {

class AssistantSkill;
class StonePanel;

// Who takes part in a battle, and how far it has come. Shared by the manager, the commanders and the presentation.
struct BattleDataModel {
    static constexpr int ASSISTANT_COUNT = 2;

    int PlayerAccountLevel = 0;
    int BattleTurnCounter = 0;  // completed turns of the friends
    int QuestClearCount = 0;
    BattleTurn CurrentTurn = BattleTurn::EnemyTurn;
    BattleTurn AssignedNextTurn = BattleTurn::None;  // None: the sides alternate
    std::vector<BattlerPtr> Friends;
    std::vector<BattlerPtr> FriendCasters;  // who acts when stones of its colour are erased
    std::vector<BattlerPtr> Enemies;        // in their places, empty ones included
    std::vector<std::shared_ptr<AssistantSkill>> Assistants;
    std::array<std::shared_ptr<StonePanel>, 2> StonePanelTable;  // by side

    void AdvanceToNextTurn();
};

}  // namespace BattleModel
