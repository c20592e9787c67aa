#pragma once

#include <cstdint>
#include <unordered_map>
#include <vector>

#include "engine/data/AssetRef.h"
#include "engine/math/Rect.h"
#include "engine/render/Texture.h"

namespace Engine {

class Font;

// The pictures of all glyphs in use, white and side by side on textures that all texts share. When there are too many,
// the oldest page is given up; texts that still show it keep it alive.
class GlyphPages {
public:
    struct Place {
        AssetRef<Texture> page;  // none: nothing to see
        Rect uv;
        Rect box;  // around the pen, in pixels, y up
    };

    // Larger glyphs are to be drawn at this size, and stretched.
    static constexpr float kLargest = 200;

    // At the nearest size that is kept, in pixels. With an outline: the glyph grown by that width.
    const Place& Find(Font& font, std::uint32_t glyph, float pixels, float outline);
    // A small picture in its own colours, of this height, but never larger than it is: drawing it much smaller than it
    // is would leave it jagged.
    const Place& FindIcon(std::uint32_t number, const Sprite& sprite, float pixels);

    int Count() const { return static_cast<int>(_pages.size()); }

private:
    struct Key {
        std::uint32_t font, glyph;     // font 0: icons
        std::int32_t pixels, outline;  // in half pixels; those of icons in whole ones
        friend bool operator==(const Key&, const Key&) = default;
    };
    struct KeyHash {
        std::size_t operator()(const Key& key) const;
    };

    // With a clear pixel on each side, which isn't part of the place.
    Place Put(const Pixels& picture, int left, int top);
    void AddPage();

    // The newest page is filled row by row.
    std::vector<AssetRef<Texture>> _pages;
    int _x = 0, _y = 0, _rowHeight = 0;
    std::unordered_map<Key, Place, KeyHash> _places;
};

}  // namespace Engine
