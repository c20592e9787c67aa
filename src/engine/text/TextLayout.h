#pragma once

#include <array>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "engine/data/AssetRef.h"
#include "engine/math/Color.h"
#include "engine/render/Mesh.h"
#include "engine/render/Texture.h"

namespace Engine {

// A font with its fall-backs; see Font.h.
class Font;

enum class TextAnchor {
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight,
};
const EnumTable& NamesOf(TextAnchor);

// How a text is set. All measures are in the units of the rectangle it stands in.
struct TextSettings {
    AssetRef<Engine::Font> font;  // none: the project's own
    float size = 28;
    bool bestFit = false;  // the largest size between the two that fits
    float minSize = 10, maxSize = 40;
    float widthAdjustment = 0;  // percent by which a best fit may narrow the characters before it takes a smaller size
    TextAnchor alignment = TextAnchor::MiddleCenter;
    float lineSpacing = 1;
    float characterSpacing = 0, wordSpacing = 0, paragraphSpacing = 0;
    bool wrap = true;
    bool cutBelow = false;  // lines below the rectangle are left out
    bool rich = true;       // tags and icons; off wherever a player wrote the text
    Color color;
    // Over the colour, for each character: lower left, upper left, upper right, lower right.
    std::array<Color, 4> corners;
    float outlineWidth = 0;
    Color outlineColor{0.23f, 0.1f, 0.055f, 1};

    void Fields(FieldVisitor& v);
};

struct TextLine {
    std::size_t begin;  // byte offset of the first character in the source text, never inside a character or tag
    float width;
};

// One character, blanks and line ends included; tags aren't.
struct TextGlyph {
    std::size_t source;  // byte offset in the source text
    float advance;
};

// The triangles of a text for one texture. Outlines of the whole text come before all faces. Characters are quads as
// MeshBuilder::AddQuad() makes them.
struct TextPiece {
    AssetRef<Engine::Texture> texture;
    Mesh mesh;
};

// A text set into a rectangle. Measuring never draws; the result is exact at once. It refers to no text or settings
// afterwards. Make a new one when they change, or the language: fonts have other shapes for other languages.
class TextLayout {
public:
    // Width and height 0: nothing wraps and nothing is cut.
    TextLayout(std::string_view text, const TextSettings& settings, Vector2 box);
    ~TextLayout();
    TextLayout& operator=(TextLayout&&) noexcept;

    // The width that it takes when nothing wraps, and the height of its lines as they stand in the box.
    Vector2 PreferredSize() const;
    float MinimumWidth() const;  // the widest part that isn't broken
    float UsedSize() const;      // the chosen size of a best fit
    std::span<const TextLine> Lines() const;
    std::span<const TextGlyph> Glyphs() const;
    // Where the lines stand in a rectangle.
    Rect Bounds(const Rect& rect) const;

    // Glyph pictures are made for `pixelsPerUnit`; the triangles stand in the given rectangle. While a motion scales a
    // text, keep the number and scale the triangles: each further size takes room in the glyph pages.
    std::vector<TextPiece> Build(const Rect& rect, float pixelsPerUnit) const;

private:
    struct State;
    class Builder;
    std::unique_ptr<State> _state;
};

}  // namespace Engine
