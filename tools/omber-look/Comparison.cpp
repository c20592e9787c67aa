/*
 * Cuts a part out of a picture, and joins two pictures into one for comparison. Both build a new
 * picture and copy whole runs of a row with memcpy, four bytes to a pixel. SideBySide first brings
 * its second picture to the height of the first through Scaled, which averages areas.
 */
#include "omber-look/Comparison.h"

#include <algorithm>
#include <cstring>

using namespace Engine;

namespace Look {
namespace {

// A pixel of the result stands for a whole area of a larger picture.
Pixels Scaled(const Pixels& from, int width, int height) {
    Pixels to(width, height);
    for (int y = 0; y < height; ++y) {
        // From 10 rows to 4, row 1 takes rows 2 to 4. When enlarging, top + 1 keeps the area from
        // being empty, so count never becomes zero.
        const int top = y * from.height / height, bottom = std::max((y + 1) * from.height / height, top + 1);
        for (int x = 0; x < width; ++x) {
            const int left = x * from.width / width, right = std::max((x + 1) * from.width / width, left + 1);
            int sums[4] = {};
            for (int row = top; row < bottom; ++row) {
                for (int column = left; column < right; ++column) {
                    for (int i = 0; i < 4; ++i) sums[i] += from.At(column, row)[i];
                }
            }
            const int count = (bottom - top) * (right - left);
            for (int i = 0; i < 4; ++i) to.At(x, y)[i] = static_cast<std::uint8_t>(sums[i] / count);
        }
    }
    return to;
}

}  // namespace

Pixels Cut(const Pixels& picture, const PixelArea& part) {
    Pixels cut(part.width, part.height);
    // With x -3 and width 10 on a picture 5 wide, columns 0 to 4 are copied, to column 3 onwards.
    const int left = std::max(part.x, 0), right = std::min(part.x + part.width, picture.width);
    if (left >= right) return cut;
    for (int y = std::max(part.y, 0); y < std::min(part.y + part.height, picture.height); ++y) {
        std::memcpy(cut.At(left - part.x, y - part.y), picture.At(left, y), std::size_t(4) * (right - left));
    }
    return cut;
}

Pixels SideBySide(const Pixels& picture, const Pixels& wanted) {
    constexpr int kGap = 8;
    // A picture of 400 x 200 beside one 100 high becomes 200 wide.
    const int width = std::max(wanted.width * picture.height / wanted.height, 1);
    const Pixels second = wanted.height == picture.height ? wanted : Scaled(wanted, width, picture.height);
    Pixels both(picture.width + kGap + second.width, picture.height);
    for (int y = 0; y < both.height; ++y) {
        std::memcpy(both.At(0, y), picture.At(0, y), std::size_t(4) * picture.width);
        std::memcpy(both.At(picture.width + kGap, y), second.At(0, y), std::size_t(4) * second.width);
    }
    return both;
}

}  // namespace Look
