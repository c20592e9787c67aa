#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "quest/events/LevelEventModel.h"
#include "quest/level/LevelActorData.h"
#include "quest/level/Waves.h"
#include "quest/preload/EnemySet.h"

namespace Tavrin::Omber::Quest {

// A level as the server tells it: who acts there, what happens along the road, and whom the team meets. Its events
// remember how far they have come, so each run through a level is played on a copy of its own.
class LevelInfo {
public:
    std::string Name;
    std::optional<LevelActorData> ActorData;
    std::optional<LevelEventModel> EventData;  // a level without it can be read, but not entered
    Quest::WaveSet WaveSet;
    Engine::OrderedMap<std::string, EnemySetModel> EnemySetData;
};

// From the level's JSON. Throws with the reason when it can't be one.
std::shared_ptr<LevelInfo> ReadLevelInfo(std::string_view json);

}  // namespace Tavrin::Omber::Quest
