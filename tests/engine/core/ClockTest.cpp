#include "engine/core/Clock.h"

#include <gtest/gtest.h>
#include <time.h>
#include <unistd.h>

#include <atomic>

static std::atomic<std::time_t> secondsSet = 0;

// The device's clock as this program sees it, which somebody may set.
extern "C" int clock_gettime(clockid_t clock, timespec* time) noexcept {
    const auto result = static_cast<int>(syscall(SYS_clock_gettime, clock, time));
    if (clock == CLOCK_REALTIME) time->tv_sec += secondsSet;
    return result;
}

namespace {

TEST(WallClock, GoesOnEvenlyWhileTheDevicesIsSet) {
    constexpr std::time_t kDay = 86400;
    const Engine::WallClock clock;
    const Engine::Ticks before = clock.UtcNow();
    EXPECT_NEAR(static_cast<double>(before - Engine::kUnixEpoch) / Engine::kTicksPerSecond,
                static_cast<double>(std::time(nullptr)), 60);
    for (const std::time_t set : {kDay, -kDay}) {
        secondsSet = set;
        const Engine::Ticks after = clock.UtcNow();
        secondsSet = 0;
        EXPECT_GE(after, before);
        EXPECT_LT(after, before + 60 * Engine::kTicksPerSecond);
    }
}

}  // namespace
