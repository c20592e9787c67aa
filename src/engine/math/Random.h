#pragma once

#include <cstdint>
#include <deque>
#include <initializer_list>

#include "engine/math/Vector.h"

namespace Engine {

// A source of pseudo-random numbers: the same seed gives the same row in every build. A test may script the draws.
class Random {
public:
    explicit Random(std::uint32_t seed = 0) { Seed(seed); }
    void Seed(std::uint32_t seed);

    // Non-negative, below 2^31.
    int Next();
    // In [a, b); a when they are equal.
    int Range(int a, int b);
    // In [a, b], both ends included.
    float Range(float a, float b);
    Vector2 InsideUnitCircle();

    // The next draws answer these values as they are, brought into the asked range; then chance goes on.
    void Script(std::initializer_list<double> draws);

private:
    std::uint32_t Bits();
    bool Scripted(double& value);

    std::uint64_t _state = 0;
    std::deque<double> _script;
};

}  // namespace Engine
