#include "engine/text/Font.h"

#include <utf8proc.h>

#include <cmath>

#include "engine/assets/Assets.h"
#include "engine/text/GlyphPages.h"

namespace Engine {

Font::Font() {
    static std::uint32_t last = 0;
    _id = ++last;
}

const Font::Glyph& BlockFont::Find(char32_t c) {
    static constexpr Glyph kNone{}, kBlank{0, 0.5f, false}, kNarrow{1, 0.5f, true}, kWide{2, 1, true};
    if (c == ' ') return kBlank;
    const int width = utf8proc_charwidth(static_cast<utf8proc_int32_t>(c));
    return width == 0 ? kNone : width == 1 ? kNarrow : kWide;
}

GlyphPicture BlockFont::Draw(std::uint32_t glyph, float pixels, float outline) {
    const auto grown = static_cast<int>(std::lround(outline));
    GlyphPicture picture;
    picture.left = 1 - grown;
    picture.top = static_cast<int>(pixels * 0.7f) + grown;
    picture.width = std::max(static_cast<int>(pixels * (glyph == 1 ? 0.5f : 1)) - 2, 1) + 2 * grown;
    picture.height = picture.top + grown;
    picture.coverage.assign(static_cast<std::size_t>(picture.width) * static_cast<std::size_t>(picture.height), 255);
    return picture;
}

Fonts::Fonts(App& app) : _default(std::make_unique<BlockFont>(), "blocks"), _pages(std::make_unique<GlyphPages>()) {
    (void)app;
}

Fonts::~Fonts() = default;

}  // namespace Engine
