#pragma once

#include <algorithm>
#include <cmath>

namespace Tavrin::Omber::QuestSummary {

// A step on the way to a place: the shorter, the nearer it is. `ratio` is the share of the way for a second.
inline float Glide(float from, float to, float ratio, float seconds) {
    const float step = (to - from) * std::min(ratio * seconds, 1.0f);
    return std::abs(step) < 1e-4f ? to : from + step;
}

}  // namespace Tavrin::Omber::QuestSummary
