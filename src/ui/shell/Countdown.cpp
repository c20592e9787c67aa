#include "ui/shell/Countdown.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

#include "async/executors/Coroutine.h"
#include "engine/text/LocalizedText.h"

namespace Tavrin::Omber::GUI {
namespace {

constexpr std::int64_t kMinute = 60, kHour = 60 * kMinute, kDay = 24 * kHour;

}  // namespace

Tessel::Routine Countdown(double seconds, std::function<void(std::int64_t left)> show) {
    for (std::int64_t shown = -1; seconds > 0; co_yield Tessel::NextFrame) {
        seconds -= static_cast<double>(Tessel::Coroutine::Delta());
        const auto left = static_cast<std::int64_t>(std::max(0.0, std::floor(seconds)));
        if (left != shown) show(shown = left);
    }
}

void ShowTimeLeft(Engine::LocalizedText& text, std::int64_t seconds) {
    seconds = std::max<std::int64_t>(0, seconds);
    const std::int64_t days = seconds / kDay;
    auto& params = *text.Get<Engine::LocalizedParams>();
    params.Set("days", std::to_string(days), false);
    params.Set("hours", std::to_string(seconds % kDay / kHour), false);
    params.Set("minutes", std::to_string(seconds % kHour / kMinute), false);
    text.SetTerm(days > 0 ? "Metagame/mission_timeLeft_days" : "Metagame/mission_timeLeft_hours");
}

std::string ClockText(std::int64_t seconds) {
    char text[16];
    std::snprintf(text, sizeof text, "%02d:%02d:%02d", static_cast<int>(seconds % kDay / kHour),
                  static_cast<int>(seconds % kHour / kMinute), static_cast<int>(seconds % kMinute));
    return text;
}

}  // namespace Tavrin::Omber::GUI
