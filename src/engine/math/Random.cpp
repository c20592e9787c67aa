#include "engine/math/Random.h"

#include <bit>

namespace Engine {

void Random::Seed(std::uint32_t seed) {
    _state = seed * 0x9E3779B97F4A7C15ull + 0x853C49E6748FEA9Bull;
    Bits();
}

// PCG-XSH-RR: 64 bits of state, 32 bits out.
std::uint32_t Random::Bits() {
    const std::uint64_t old = _state;
    _state = old * 6364136223846793005ull + 1442695040888963407ull;
    return std::rotr(static_cast<std::uint32_t>(((old >> 18) ^ old) >> 27), static_cast<int>(old >> 59));
}

void Random::Script(std::initializer_list<double> draws) { _script.assign(draws); }

bool Random::Scripted(double& value) {
    if (_script.empty()) [[likely]]
        return false;
    value = _script.front();
    _script.pop_front();
    return true;
}

int Random::Next() {
    if (double value; Scripted(value)) return std::max(0, ToInt(value));
    return static_cast<int>(Bits() >> 1);
}

int Random::Range(int a, int b) {
    if (a == b) return a;
    if (a > b) std::swap(a, b);
    if (double value; Scripted(value)) return std::clamp(ToInt(value), a, b - 1);
    const auto width = static_cast<std::uint64_t>(static_cast<std::int64_t>(b) - a);
    return static_cast<int>(a + static_cast<std::int64_t>((Bits() * width) >> 32));
}

float Random::Range(float a, float b) {
    if (double value; Scripted(value)) return std::clamp(static_cast<float>(value), std::min(a, b), std::max(a, b));
    return LerpUnclamped(a, b, static_cast<float>(Bits() >> 8) / 16777215.0f);
}

Vector2 Random::InsideUnitCircle() {
    for (int tries = 0; tries < 64; ++tries) {
        const Vector2 point{Range(-1.0f, 1.0f), Range(-1.0f, 1.0f)};
        if (point.Length() <= 1) return point;
    }
    return {};
}

}  // namespace Engine
