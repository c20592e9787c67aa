#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "async/executors/Routine.h"

namespace Engine {
class LocalizedText;
}

namespace Tavrin::Omber::GUI {

// Calls `show` with the whole seconds that are left, whenever they change, and ends when the time is over. For the
// executor of the page that shows them, whose steps it counts.
Tessel::Routine Countdown(double seconds, std::function<void(std::int64_t left)> show);

// "2 days 3 hours", or "23 hours 59 minutes" within the last day; the text has its LocalizedParams beside it.
void ShowTimeLeft(Engine::LocalizedText& text, std::int64_t seconds);
// "01:02:04", of the last day.
std::string ClockText(std::int64_t seconds);

}  // namespace Tavrin::Omber::GUI
