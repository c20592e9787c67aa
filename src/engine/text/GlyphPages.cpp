/*
 * Keeps pictures of glyphs and icons side by side on shared textures, and finds them again by a
 * key made from font, glyph and rounded size. On a miss the picture is drawn, given a clear edge
 * and put into the current row of the newest page. The row position belongs to that page alone, so
 * a new page starts it afresh. Giving up the oldest page also forgets the places on it, so a later
 * lookup draws those glyphs again.
 */
#include "engine/text/GlyphPages.h"

#include <algorithm>
#include <cmath>

#include "engine/render/Pictures.h"
#include "engine/text/Font.h"

namespace Engine {
namespace {

constexpr int kPageWidth = 1024, kPageHeight = 512;
constexpr std::size_t kMostPages = 24;

// Half pixels up to 64, then ever larger steps, so that growing texts don't fill the pages.
float StepOf(float pixels) { return pixels <= 64 ? 0.5f : std::exp2(std::ceil(std::log2(pixels / 64)) - 1); }

// White, as opaque as the glyph covers, inside a clear edge.
Pixels Whiten(const GlyphPicture& picture) {
    Pixels pixels(picture.width + 2, picture.height + 2);
    // White even where nothing is covered, so that blending neighbouring pixels at a glyph's edge
    // changes the opacity and not the colour.
    for (std::size_t i = 0; i < pixels.data.size(); i += 4) std::fill_n(&pixels.data[i], 3, std::uint8_t{255});
    const std::uint8_t* coverage = picture.coverage.data();
    for (int y = 1; y <= picture.height; ++y) {
        for (int x = 1; x <= picture.width; ++x) pixels.At(x, y)[3] = *coverage++;
    }
    return pixels;
}

// Each pixel is the average of the area that it covers; inside a clear edge.
Pixels Shrink(const Sprite& sprite, int width, int height) {
    const Pixels& source = sprite.texture->Content();
    const float left = std::max(sprite.rect.x, 0.0f);
    // The rectangle counts from the bottom, the rows from the top: in a source 512 high, a
    // rectangle at y 100 and 50 high begins at row 362.
    const float top = std::max(static_cast<float>(source.height) - sprite.rect.y - sprite.rect.height, 0.0f);
    const float stepX = sprite.rect.width / static_cast<float>(width),
                stepY = sprite.rect.height / static_cast<float>(height);
    Pixels pixels(width + 2, height + 2);
    for (int y = 0; y < height; ++y) {
        const float y0 = top + static_cast<float>(y) * stepY,
                    y1 = std::min(y0 + stepY, static_cast<float>(source.height));
        for (int x = 0; x < width; ++x) {
            const float x0 = left + static_cast<float>(x) * stepX,
                        x1 = std::min(x0 + stepX, static_cast<float>(source.width));
            float sum[4] = {}, area = 0;  // colours weigh as much as they are opaque
            for (int sy = static_cast<int>(y0); static_cast<float>(sy) < y1; ++sy) {
                for (int sx = static_cast<int>(x0); static_cast<float>(sx) < x1; ++sx) {
                    const auto fx = static_cast<float>(sx), fy = static_cast<float>(sy);
                    // The share of this source pixel that lies in the area. With a step of 2.5 the
                    // second target pixel spans 2.5 to 5, so source pixel 2 counts half, 3 and 4
                    // fully.
                    const float weight =
                        (std::min(fx + 1, x1) - std::max(fx, x0)) * (std::min(fy + 1, y1) - std::max(fy, y0));
                    const std::uint8_t* pixel = source.At(sx, sy);
                    const float opaque = weight * pixel[3];
                    for (int i = 0; i < 3; ++i) sum[i] += opaque * pixel[i];
                    sum[3] += opaque;
                    area += weight;
                }
            }
            // Where all is clear there is no colour to average, and the division below would be by
            // zero.
            if (sum[3] <= 0) continue;
            std::uint8_t* pixel = pixels.At(x + 1, y + 1);
            for (int i = 0; i < 3; ++i) pixel[i] = static_cast<std::uint8_t>(sum[i] / sum[3] + 0.5f);
            pixel[3] = static_cast<std::uint8_t>(sum[3] / area + 0.5f);
        }
    }
    SpreadColors(pixels);
    return pixels;
}

}  // namespace

std::size_t GlyphPages::KeyHash::operator()(const Key& key) const {
    const auto high = std::uint64_t{key.font} << 32 | key.glyph;
    const auto low = static_cast<std::uint64_t>(key.pixels) << 32 | static_cast<std::uint32_t>(key.outline);
    return (high * 0x9E3779B97F4A7C15) ^ (low * 0xC2B2AE3D27D4EB4F);
}

const GlyphPages::Place& GlyphPages::Find(Font& font, std::uint32_t glyph, float pixels, float outline) {
    pixels = std::clamp(pixels, 1.0f, kLargest);
    outline = std::clamp(outline, 0.0f, pixels);
    const float step = StepOf(pixels);
    // Both measures are whole numbers of half pixels, and the glyph is drawn from the key instead
    // of the wanted size, so equal keys mean equal pictures. 12.3 becomes 25 and is drawn at 12.5;
    // 150.7 has a step of 2, becomes 75 * 4 = 300 and is drawn at 150.
    const Key key{font.Id(), glyph, static_cast<std::int32_t>(std::lround(pixels / step) * std::lround(step * 2)),
                  static_cast<std::int32_t>(std::lround(outline * 2))};
    const auto known = _places.find(key);
    if (known != _places.end()) return known->second;
    const GlyphPicture picture =
        font.Draw(glyph, static_cast<float>(key.pixels) / 2, static_cast<float>(key.outline) / 2);
    // A glyph that covers nothing gets a place without a page, which is stored as well, so that it
    // isn't drawn anew at each lookup.
    const Place place = picture.coverage.empty() ? Place{} : Put(Whiten(picture), picture.left, picture.top);
    // The reference outlasts growth of the table, but not a later lookup that gives up the page
    // and erases this entry.
    return _places.emplace(key, place).first->second;
}

const GlyphPages::Place& GlyphPages::FindIcon(std::uint32_t number, const Sprite& sprite, float pixels) {
    const int height = std::max(static_cast<int>(std::lround(std::min({pixels, sprite.rect.height, kLargest}))), 1);
    // The sprite itself isn't in the key: whatever was first drawn for a number at this height is
    // found again.
    const Key key{0, number, height, 0};
    const auto known = _places.find(key);
    if (known != _places.end()) return known->second;
    const float width =
        std::min(static_cast<float>(height) * sprite.rect.width / std::max(sprite.rect.height, 1.0f), 4 * kLargest);
    const Pixels picture = Shrink(sprite, std::max(static_cast<int>(std::lround(width)), 1), height);
    return _places.emplace(key, Put(picture, 0, height)).first->second;
}

GlyphPages::Place GlyphPages::Put(const Pixels& picture, int left, int top) {
    if (picture.width > kPageWidth || picture.height > kPageHeight) return {};
    if (_x + picture.width > kPageWidth) {
        _x = 0;
        _y += _rowHeight;
        _rowHeight = 0;
    }
    // A row that would reach below the page opens a new one, and AddPage sets the position back to
    // its corner.
    if (_pages.empty() || _y + picture.height > kPageHeight) AddPage();
    _pages.back()->Write(_x, _y, picture);
    constexpr float kAcross = 1.0f / kPageWidth, kDown = 1.0f / kPageHeight;
    const auto width = static_cast<float>(picture.width - 2), height = static_cast<float>(picture.height - 2);
    // The edge is left out, and y is turned upwards: a picture of 12 by 22 in the corner gives a u
    // of 1/1024, a v of 1 - 21/512 and a box of 10 by 20.
    const Place place{.page = _pages.back(),
                      .uv = {static_cast<float>(_x + 1) * kAcross, 1 - (static_cast<float>(_y + 1) + height) * kDown,
                             width * kAcross, height * kDown},
                      .box = {static_cast<float>(left), static_cast<float>(top) - height, width, height}};
    _x += picture.width;
    _rowHeight = std::max(_rowHeight, picture.height);
    return place;
}

void GlyphPages::AddPage() {
    if (_pages.size() == kMostPages) {
        // Must come before the page is erased, as front() would then be the next one. Places
        // without a page stay.
        std::erase_if(_places, [&](const auto& entry) { return entry.second.page == _pages.front(); });
        _pages.erase(_pages.begin());
    }
    Pixels clear(kPageWidth, kPageHeight);
    for (std::size_t i = 0; i < clear.data.size(); i += 4) std::fill_n(&clear.data[i], 3, std::uint8_t{255});
    _pages.emplace_back(std::make_unique<Texture>(std::move(clear)), "glyphs");
    _x = _y = _rowHeight = 0;
}

}  // namespace Engine
