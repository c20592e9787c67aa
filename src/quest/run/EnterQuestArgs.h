#pragma once

#include <memory>
#include <string>
#include <vector>

#include "battle/view/stage/BattleData.h"
#include "data/design/GameData.h"
#include "quest/interaction/DropItemData.h"

namespace Tavrin::Omber {
struct GameplayArgs;
}

namespace Tavrin::Omber::Quest {

class LevelInfo;

// What the scenes of a quest need of the one that the player has chosen.
struct EnterQuestArgs {
    std::shared_ptr<const LevelInfo> QuestInfo;  // the first level
    std::string SceneId;
    Omber::BattleTeamData BattleTeamData;
    int PlayerLevel = 1;
    int QuestClearCount = 0;  // how often the player has won it before
    std::vector<DropItemData> DropItemList;

    EnterQuestArgs() = default;
    // Throws for a hero or an item that the tables lack.
    EnterQuestArgs(const GameplayArgs& args, int playerLevel, int questClearCount, const GameData& tables);
};

}  // namespace Tavrin::Omber::Quest
