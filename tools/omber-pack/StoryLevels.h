#pragma once

#include <map>

#include "battle/model/headless/BattleContent.h"
#include "engine/data/Json.h"
#include "omber-pack/StoryFile.h"

namespace Pack {

using Fights = std::map<std::string, BattleModel::BattleFile>;

// The talk of a quest as a sequence: "main_001_001_hour".
inline std::string SequenceKey(const StoryQuest& quest, const std::string& talk) {
    return quest.levels.front().id + "_" + talk;
}

// The asset of a battler by his drawing. "SummonSlot" and its like are called as they are.
std::string BattlerAsset(const std::string& drawing);

// The distances of a road's points in their order: the number of a point is its place here.
std::vector<float> RoadPoints(const StoryLevel& level);

// A level as the server hands it out. Its chapter has been checked.
Engine::Json LevelJson(const StoryChapter& chapter, const StoryQuest& quest, const StoryLevel& level,
                       int recommendedLevel, const Fights& fights, BattleModel::BattleContent& battlers);

}  // namespace Pack
