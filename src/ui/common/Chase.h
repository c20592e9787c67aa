#pragma once

#include <algorithm>
#include <cmath>

namespace Tavrin::Omber::Common {

// How something that is turned by hand follows: fast from afar, slower the nearer it comes. Wheels and carousels count
// their places in items.
struct Chase {
    float ratio = 8;      // of the distance, in a second
    float maxSpeed = 12;  // in a second

    // Where it stands after so many seconds.
    float Next(float from, float to, float seconds) const {
        constexpr float kNear = 0.0001f;
        const float distance = std::abs(to - from);
        if (distance == 0 || seconds <= 0) return from;
        const float step = std::min(distance * ratio, maxSpeed) * seconds;
        return step < kNear || step > distance ? to : from + std::copysign(step, to - from);
    }
};

}  // namespace Tavrin::Omber::Common
