#pragma once

#include <string>
#include <vector>

#include "data/player/UnixTimeToDateTimeConverter.h"
#include "engine/core/Clock.h"
#include "engine/data/OrderedMap.h"

namespace Tavrin::Omber {

// A task with a reward, which can be taken once Current has reached Target.
struct Mission {
    std::string MissionId;
    std::string Type;
    int Current = 0;
    int Target = 0;
    bool Complete = false;  // closed, its reward taken
    Engine::Ticks ExpiredTime = 0;

    void Fields(Engine::FieldVisitor& v) {
        v("id", MissionId);
        v("type", Type);
        v("current", Current);
        v("target", Target);
        v("complete", Complete);
        v({"expiredTime", UnixTimeToDateTimeConverter()}, ExpiredTime);
    }
};

using MissionList = std::vector<Mission>;
// By category.
using MissionPack = Engine::OrderedMap<std::string, MissionList>;

}  // namespace Tavrin::Omber
