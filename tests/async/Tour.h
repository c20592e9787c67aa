#pragma once

#include <functional>
#include <string_view>

namespace Tavrin::Tessel {

// Shows the runtime at work: a queue of blocks, jobs side by side of which one fails, a worker, and a flow of intents
// that is left through an exit. Each step is told with the frame in which it ran; every run tells the same.
void Tour(const std::function<void(int frame, std::string_view step)>& tell);

}  // namespace Tavrin::Tessel
