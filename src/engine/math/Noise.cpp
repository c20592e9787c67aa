#include "engine/math/Noise.h"

#include <cstdint>

#include "engine/math/Vector.h"

namespace Engine {
namespace {

constexpr float kHalfRoot = 0.70710678f;

// The slope at a whole-number point: one of eight directions.
float Slope(std::uint32_t cellX, std::uint32_t cellY, float x, float y) {
    constexpr Vector2 kDirections[] = {{1, 0},  {kHalfRoot, kHalfRoot},   {0, 1},  {-kHalfRoot, kHalfRoot},
                                       {-1, 0}, {-kHalfRoot, -kHalfRoot}, {0, -1}, {kHalfRoot, -kHalfRoot}};
    std::uint32_t bits = cellX * 0x8DA6B343u ^ cellY * 0xD8163841u;
    bits = (bits ^ bits >> 15) * 0x2C1B3C6Du;
    const Vector2 direction = kDirections[bits >> 29];
    return direction.x * x + direction.y * y;
}

float Fade(float t) { return t * t * t * (t * (t * 6 - 15) + 10); }

}  // namespace

float PerlinNoise(float x, float y) {
    const float floorX = std::floor(x), floorY = std::floor(y);
    const auto cellX = static_cast<std::uint32_t>(ToInt(floorX)), cellY = static_cast<std::uint32_t>(ToInt(floorY));
    x -= floorX;
    y -= floorY;
    const float low = LerpUnclamped(Slope(cellX, cellY, x, y), Slope(cellX + 1, cellY, x - 1, y), Fade(x));
    const float high =
        LerpUnclamped(Slope(cellX, cellY + 1, x, y - 1), Slope(cellX + 1, cellY + 1, x - 1, y - 1), Fade(x));
    return std::clamp(0.5f + LerpUnclamped(low, high, Fade(y)) * kHalfRoot, 0.0f, 1.0f);
}

}  // namespace Engine
