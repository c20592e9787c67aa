/*
 * Numbers the fonts, draws the plain block font and connects a project's fonts and icons to the
 * assets. The loader that Fonts registers finds a name in _named and opens the files listed there.
 * Use() therefore has to fill _named before it loads the first font as the default.
 */
#include "engine/text/Font.h"

#include <utf8proc.h>

#include <algorithm>
#include <cmath>

#include "engine/assets/Assets.h"
#include "engine/core/Error.h"
#include "engine/text/GlyphPages.h"

namespace Engine {

Font::Font() {
    static std::uint32_t last = 0;
    _id = ++last;
}

// The ids 1 and 2 are all that Draw() learns of the character, and it takes the block's width from
// them.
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
    // Without an outline, a pixel stays free on both sides. A narrow glyph at 24 pixels with an
    // outline of 2 is 12 - 2 + 4 = 14 wide and starts at -1.
    picture.width = std::max(static_cast<int>(pixels * (glyph == 1 ? 0.5f : 1)) - 2, 1) + 2 * grown;
    picture.height = picture.top + grown;
    picture.coverage.assign(static_cast<std::size_t>(picture.width) * static_cast<std::size_t>(picture.height), 255);
    return picture;
}

Fonts::Fonts(App& app)
    : _assets(app.Part<Assets>()),
      _blocks(std::make_unique<BlockFont>(), "blocks"),
      _pages(std::make_unique<GlyphPages>()) {
    _assets.AddLoader<Font>([this](Assets&, std::string_view name) {
        const auto font = std::ranges::find(_named, name, &TextProject::NamedFont::name);
        if (font == _named.end()) throw Exception("the project has no such font");
        return OpenFont(font->files);
    });
}

Fonts::~Fonts() = default;

void Fonts::Use(TextProject project) {
    _named = std::move(project.fonts);
    if (!_named.empty()) _default = _assets.Load<Font>(_named.front().name);
    for (TextProject::NamedIcon& icon : project.textIcons) {
        AddIcon(std::move(icon.name), _assets.Load<Sprite>(icon.sprite));
    }
}

}  // namespace Engine
