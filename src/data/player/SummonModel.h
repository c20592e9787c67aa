#pragma once

#include "data/backend/SummonCalls.h"
#include "data/player/GashaponPackInfo.h"
#include "data/player/HeroEntity.h"

namespace Tavrin::Omber {

enum class RollType : std::int32_t { None = 0, OneRoll = 1, TenRoll = 2 };

// A summon, from the page where it is chosen to the one that shows what has come.
struct SummonModel {
    HeroPack HeroesBeforeSummon;
    GashaponPackInfo RollPack;
    Omber::RollType RollType = Omber::RollType::None;
    Backend::RollGashaponResult RollResult;  // of the last one that succeeded
};

}  // namespace Tavrin::Omber
