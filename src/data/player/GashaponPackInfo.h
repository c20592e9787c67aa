#pragma once

#include <cstdint>
#include <string>

#include "data/player/UnixTimeToDateTimeConverter.h"
#include "engine/core/Clock.h"
#include "engine/data/Fields.h"

namespace Tavrin::Omber {

enum class GashaponPackType : std::int32_t { Normal = 0, Event = 1 };
const Engine::EnumTable& NamesOf(GashaponPackType);

// A pack of heroes and items that the player may summon from.
struct GashaponPackInfo {
    std::string Id;
    int Order = 0;
    GashaponPackType Type = GashaponPackType::Normal;
    int RollCount = 0;
    int MaxLimit = 0;
    bool IsLock = false;
    std::string Banner;
    std::string Background;
    Engine::Ticks BeginTime = 0;
    Engine::Ticks EndTime = 0;

    void Fields(Engine::FieldVisitor& v) {
        v("id", Id);
        v("order", Order);
        v("type", Type);
        v("rollCount", RollCount);
        v("maxLimit", MaxLimit);
        v("isLock", IsLock);
        v("banner", Banner);
        v("background", Background);
        v({"beginTime", UnixTimeToDateTimeConverter()}, BeginTime);
        v({"endTime", UnixTimeToDateTimeConverter()}, EndTime);
    }
};

}  // namespace Tavrin::Omber
