#include "engine/core/Clock.h"

#include <ctime>

namespace Engine {

namespace {

Ticks Read(clockid_t clock) {
    std::timespec time{};
    clock_gettime(clock, &time);
    return time.tv_sec * kTicksPerSecond + time.tv_nsec / 100;
}

}  // namespace

// The device's date at the first question, and what has passed since then, asleep or awake: whoever sets his clock
// while the program runs moves nothing that is counted from one moment to another.
Ticks WallClock::UtcNow() const {
    static const Ticks start = kUnixEpoch + Read(CLOCK_REALTIME) - Read(CLOCK_BOOTTIME);
    return start + Read(CLOCK_BOOTTIME);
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
