#pragma once

#include <memory>
#include <string>
#include <vector>

#include "quest/run/EnterQuestArgs.h"

class QuestBundleOperation;

namespace Tavrin::Omber::Quest {

// What the next level of a quest is made from.
struct SceneSwitchData {
    Omber::BattleTeamData BattleTeamData;
    std::shared_ptr<const LevelInfo> QuestInfo;
    std::string QuestSceneName;
    std::vector<DropItemData> DropItemList;
};

// A level whose assets are there, or on their way.
struct PreparedLevel {
    std::shared_ptr<LevelInfo> Level;  // a copy for this run, which its events remember
    std::shared_ptr<QuestBundleOperation> Assets;
};

}  // namespace Tavrin::Omber::Quest
