#pragma once

#include <algorithm>
#include <cstdint>

#include "engine/core/Clock.h"

namespace Tavrin::Omber::GUI {

// When the goods of a shelf make room for others. All times are the server's.
class ShelfClock {
public:
    // The shelf that has come now stays until then.
    void Start(Engine::Ticks expiredAt, Engine::Ticks now) {
        _end = expiredAt;
        _renewal = expiredAt > now ? expiredAt : now + kPatience;
    }
    // From then on nothing is bought from it.
    bool IsOver(Engine::Ticks now) const { return now >= _end; }
    // None only once it is over.
    std::int64_t SecondsLeft(Engine::Ticks now) const {
        return (std::max<Engine::Ticks>(0, _end - now) + Engine::kTicksPerSecond - 1) / Engine::kTicksPerSecond;
    }
    // Whether to ask for the next one. Where the clocks differ, that may be over too as soon as it comes; then it is
    // asked for again now and then only.
    bool IsRenewalDue(Engine::Ticks now) const { return now >= _renewal; }

private:
    static constexpr Engine::Ticks kPatience = 10 * Engine::kTicksPerSecond;

    Engine::Ticks _end = 0, _renewal = 0;
};

}  // namespace Tavrin::Omber::GUI
