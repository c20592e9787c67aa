#pragma once

#include <algorithm>
#include <cstdlib>

#include "engine/math/Color.h"
#include "engine/render/Texture.h"

// Pictures to draw, and looks at what was drawn.
namespace Drawn {

using Engine::Color32;
using Engine::Pixels;

inline constexpr Color32 kRed(255, 0, 0), kGreen(0, 255, 0), kBlue(0, 0, 255), kWhite(255, 255, 255), kBlack(0, 0, 0);

// From the lower left, as everything is that is drawn.
inline Color32 At(const Pixels& pixels, int x, int y) {
    const std::uint8_t* p = pixels.At(x, pixels.height - 1 - y);
    return {p[0], p[1], p[2], p[3]};
}

// Of the channel that differs most.
inline int Distance(const Color32& a, const Color32& b) {
    return std::max({std::abs(a.r - b.r), std::abs(a.g - b.g), std::abs(a.b - b.b)});
}

inline void Fill(Pixels& pixels, int x, int y, const Color32& color) {
    std::uint8_t* p = pixels.At(x, y);
    p[0] = color.r, p[1] = color.g, p[2] = color.b, p[3] = color.a;
}

inline Pixels Plain(int width, int height, const Color32& color) {
    Pixels pixels(width, height);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) Fill(pixels, x, y, color);
    }
    return pixels;
}

}  // namespace Drawn
