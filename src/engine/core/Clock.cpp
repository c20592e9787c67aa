#include "engine/core/Clock.h"

#include <chrono>
#include <ctime>

namespace Engine {

Ticks WallClock::UtcNow() const {
    using TickDuration = std::chrono::duration<std::int64_t, std::ratio<1, kTicksPerSecond>>;
    const auto sinceEpoch = std::chrono::system_clock::now().time_since_epoch();
    return kUnixEpoch + std::chrono::duration_cast<TickDuration>(sinceEpoch).count();
}

Ticks WallClock::LocalOffset(Ticks utc) const {
    const std::time_t seconds = (utc - kUnixEpoch) / kTicksPerSecond;
    std::tm local{};
    return localtime_r(&seconds, &local) ? local.tm_gmtoff * kTicksPerSecond : 0;
}

const WallClock* Clock::SystemWallClock() {
    static const WallClock clock;
    return &clock;
}

void Clock::Advance(float seconds, double realSeconds) {
    ++_frame;
    _unscaledDelta = seconds;
    _delta = seconds * _timeScale;
    _time += _delta;
    _realTime += realSeconds;
}

void Clock::SetWallClock(const WallClock* wall) { _wall = wall ? wall : SystemWallClock(); }

}  // namespace Engine
