/*
 * Compares two pictures pixel by pixel and returns the share that differs to the eye. A pixel
 * passes at once if its first three channels are close; otherwise each picture is searched near
 * that place for the other's colour.
 */
#include "engine/testing/Likeness.h"

#include <algorithm>
#include <cstdlib>

namespace Engine {
namespace {

// Of a channel's 255.
constexpr int kVisible = 12;
// In pixels: a picture that is scaled may end one sooner, and be softer there.
constexpr int kEdge = 2;

// Whether a colour stands here, or between those around.
bool IsAround(const Pixels& picture, int x, int y, const std::uint8_t* color) {
    // The range of each channel on its own, over up to 5 by 5 pixels and fewer at the border.
    // Between black and white any grey passes.
    int low[3] = {255, 255, 255}, high[3] = {0, 0, 0};
    for (int row = std::max(y - kEdge, 0); row <= std::min(y + kEdge, picture.height - 1); ++row) {
        for (int column = std::max(x - kEdge, 0); column <= std::min(x + kEdge, picture.width - 1); ++column) {
            const std::uint8_t* const near = picture.At(column, row);
            for (int c = 0; c < 3; ++c)
                low[c] = std::min<int>(low[c], near[c]), high[c] = std::max<int>(high[c], near[c]);
        }
    }
    for (int c = 0; c < 3; ++c) {
        if (color[c] < low[c] - kVisible || color[c] > high[c] + kVisible) return false;
    }
    return true;
}

}  // namespace

float ShareUnlike(const Pixels& picture, const Pixels& other) {
    if (picture.width != other.width || picture.height != other.height) return 1;
    int unlike = 0;
    for (int y = 0; y < picture.height; ++y) {
        for (int x = 0; x < picture.width; ++x) {
            const std::uint8_t *const a = picture.At(x, y), *const b = other.At(x, y);
            const bool isLike = std::equal(a, a + 3, b, [](int c, int d) { return std::abs(c - d) <= kVisible; });
            // Both directions are needed: a lone white dot on black finds black around it in its
            // own picture, but the all-black picture has no white nearby, so the dot counts.
            if (!isLike && !(IsAround(picture, x, y, b) && IsAround(other, x, y, a))) ++unlike;
        }
    }
    return static_cast<float>(unlike) / static_cast<float>(picture.width * picture.height);
}

}  // namespace Engine
