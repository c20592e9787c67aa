#include "engine/text/GlyphPages.h"

#include <algorithm>
#include <cmath>

#include "engine/text/Font.h"

namespace Engine {
namespace {

constexpr int kPageSide = 1024;
constexpr std::size_t kMostPages = 12;

// Half pixels up to 64, then ever larger steps, so that growing texts don't fill the pages.
float StepOf(float pixels) { return pixels <= 64 ? 0.5f : std::exp2(std::ceil(std::log2(pixels / 64)) - 1); }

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
    const Key key{font.Id(), glyph, static_cast<std::int32_t>(std::lround(pixels / step) * std::lround(step * 2)),
                  static_cast<std::int32_t>(std::lround(outline * 2))};
    const auto known = _places.find(key);
    if (known != _places.end()) return known->second;
    const GlyphPicture picture =
        font.Draw(glyph, static_cast<float>(key.pixels) / 2, static_cast<float>(key.outline) / 2);
    return _places.emplace(key, Put(picture)).first->second;
}

GlyphPages::Place GlyphPages::Put(const GlyphPicture& picture) {
    // A clear pixel around each keeps neighbours out when a text is scaled.
    const int width = picture.width + 2, height = picture.height + 2;
    if (picture.coverage.empty() || width > kPageSide || height > kPageSide) return {};
    if (_x + width > kPageSide) {
        _x = 0;
        _y += _rowHeight;
        _rowHeight = 0;
    }
    if (_pages.empty() || _y + height > kPageSide) AddPage();

    Pixels pixels(width, height);
    std::ranges::fill(pixels.data, 255);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            const bool inside = x > 0 && y > 0 && x <= picture.width && y <= picture.height;
            pixels.At(x, y)[3] = inside ? picture.coverage[(y - 1) * picture.width + x - 1] : 0;
        }
    }
    _pages.back()->Write(_x, _y, pixels);
    constexpr float kShare = 1.0f / kPageSide;
    const Place place{
        .page = _pages.back(),
        .uv = {static_cast<float>(_x + 1) * kShare, 1 - static_cast<float>(_y + 1 + picture.height) * kShare,
               static_cast<float>(picture.width) * kShare, static_cast<float>(picture.height) * kShare},
        .box = {static_cast<float>(picture.left), static_cast<float>(picture.top - picture.height),
                static_cast<float>(picture.width), static_cast<float>(picture.height)}};
    _x += width;
    _rowHeight = std::max(_rowHeight, height);
    return place;
}

void GlyphPages::AddPage() {
    if (_pages.size() == kMostPages) {
        std::erase_if(_places, [&](const auto& entry) { return entry.second.page == _pages.front(); });
        _pages.erase(_pages.begin());
    }
    Pixels clear(kPageSide, kPageSide);
    for (std::size_t i = 0; i < clear.data.size(); i += 4) std::fill_n(&clear.data[i], 3, std::uint8_t{255});
    _pages.emplace_back(std::make_unique<Texture>(std::move(clear)), "glyphs");
    _x = _y = _rowHeight = 0;
}

}  // namespace Engine
