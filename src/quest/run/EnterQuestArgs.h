#pragma once

#include <memory>
#include <string>
#include <vector>

#include "battle/view/stage/BattleData.h"
#include "data/design/GameData.h"
#include "data/player/DropItemChest.h"

namespace Tavrin::Omber {
struct GameplayArgs;
}

namespace Tavrin::Omber::Quest {

class LevelInfo;

// A chest of a quest, as its road shows it.
struct DropItemData {
    int Id = 0;  // its place in the quest's list: what is told to the server once it is picked
    DropItemChest::Category Category = DropItemChest::Category::Gold;
    std::string ImageKey;
    int ItemCount = 0;
};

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
