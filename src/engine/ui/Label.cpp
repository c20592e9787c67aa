/*
 * Keeps a text with its settings and turns them into a TextLayout only when somebody asks for
 * sizes, lines, carets or drawing. That layout is cached along with the box it was made for.
 * Changes of text, settings or language drop it and mark the object for drawing and for the layout
 * system; a change of the rectangle leaves it, since Layout() compares the box itself. The caret
 * methods work on the same cached lines and glyphs, so they agree with what BuildPieces draws.
 */
#include "engine/ui/Label.h"

#include <cmath>

#include "engine/text/ITextFollower.h"
#include "engine/text/Localization.h"

namespace Engine {

void Label::Fields(FieldVisitor& v) {
    DescribeDrawing(v);
    v("text", _text);
    // The settings write into the same visitor, so their fields stand beside the text and not in a
    // record of their own.
    _settings.Fields(v);
}

void Label::OnCreate() {
    // Other languages have other shapes for the same characters.
    Part<Localization>().Changed.Connect(Owned(), [this] { Changed(); });
}

void Label::Changed() {
    _layout.reset();
    MarkDirty();
    MarkLayout();
}

void Label::MarkLayout() { Part<LayoutSystem>().Mark(Object()); }

void Label::OnRectChanged() {
    MarkDirty();
    // A new width may take more lines or fewer. While a layout gives it, heights are still to come.
    if (!Part<LayoutSystem>().ArrangesNext(Object())) MarkLayout();
}

void Label::SetText(std::string text) {
    // An equal text ends here, so a follower that sets the same text again doesn't start an
    // endless round.
    if (text == _text) return;
    _text = std::move(text);
    Changed();
    // Told last, when the old layout is gone, so that a follower that asks for measures gets those
    // of the new text.
    if (auto* follower = Get<ITextFollower>()) follower->OnTextChanged();
}

void Label::SetColor(const Engine::Color& color) {
    if (color == _settings.color) return;
    _settings.color = color;
    // The layout was made with the old color among its settings. Sizes don't depend on it, so the
    // layout system isn't marked.
    _layout.reset();
    MarkDirty();
}

// The reference, and the spans taken from it, hold only until the text, the settings or the box
// change.
const TextLayout& Label::Layout() const {
    const RectTransform* rect = Object().Rect();
    const Vector2 size = rect ? rect->Size() : Vector2();
    // A box of no width would mean one without limits.
    const Vector2 box{std::max(size.x, 0.01f), std::max(size.y, 0.01f)};
    // Otherwise the height plays no part in breaking lines, and a box that only grows taller keeps
    // its layout.
    const bool heightMatters = _settings.bestFit || _settings.cutBelow;
    if (!_layout || box.x != _box.x || (heightMatters && box.y != _box.y)) {
        _layout.emplace(_text, _settings, box);
        _box = box;
    }
    return *_layout;
}

// A best fit takes its font size from the rectangle, so the present layout would only answer with
// what it was given. It is measured apart instead, in the narrowest box.
float Label::MinWidth() const {
    return _settings.bestFit ? Measure(_text, 0.01f, 0).MinimumWidth() : Layout().MinimumWidth();
}

float Label::PreferredWidth() const {
    return _settings.bestFit ? Measure(_text, INFINITY, 0).PreferredSize().x : Layout().PreferredSize().x;
}

// Rests on the present width, so widths have to be set before heights are asked for.
float Label::PreferredHeight() const {
    return _settings.bestFit ? Measure(_text, std::max(Rect().Width(), 0.01f), 0).PreferredSize().y
                             : Layout().PreferredSize().y;
}

// The alignment counts row by row from the upper left: the remainder by 3 is the column, the
// quotient the row, and half of each is the share of free room before the text. In an area from 0
// to 100, two lines of 20 in the middle row leave 60 free, so the first begins at 100 - 30 = 70
// and the second at 50. A text without lines counts as one of no width.
std::pair<Vector2, float> Label::PlaceOfLine(std::size_t line) const {
    const std::span<const TextLine> lines = Lines();
    const Engine::Rect area = Rect().Rect();
    const int anchor = static_cast<int>(_settings.alignment);
    const float height =
        lines.empty() ? Layout().UsedSize() : Layout().PreferredSize().y / static_cast<float>(lines.size());
    const float width = lines.empty() ? 0 : lines[line].width;
    const float all = height * static_cast<float>(std::max<std::size_t>(lines.size(), 1));
    return {{area.x + (area.width - width) * static_cast<float>(anchor % 3) / 2,
             area.y + area.height - (area.height - all) * static_cast<float>(anchor / 3) / 2 -
                 static_cast<float>(line) * height},
            height};
}

// Adds up the advances of the line's glyphs before the offset. An offset at which a line begins
// belongs to that line, not to the end of the one above.
Label::Caret Label::CaretAt(std::size_t offset) const {
    const std::span<const TextLine> lines = Lines();
    std::size_t line = 0;
    while (line + 1 < lines.size() && lines[line + 1].begin <= offset) ++line;
    const auto [corner, height] = PlaceOfLine(line);
    float x = corner.x;
    for (const TextGlyph& glyph : Layout().Glyphs()) {
        if (!lines.empty() && glyph.source >= lines[line].begin && glyph.source < offset) x += glyph.advance;
    }
    return {{x, corner.y - height}, height};
}

// Points above the first line count as in it, those below the last as in the last. Within a line
// the middle of a glyph decides: one from 10 to 18 gives its own offset for 13, and the search
// goes on for 15.
std::size_t Label::OffsetAt(Vector2 point) const {
    const std::span<const TextLine> lines = Lines();
    if (lines.empty()) return 0;
    std::size_t line = 0;
    while (line + 1 < lines.size() && PlaceOfLine(line + 1).first.y > point.y) ++line;
    const std::size_t end = line + 1 < lines.size() ? lines[line + 1].begin : std::string::npos;
    float x = PlaceOfLine(line).first.x;
    for (const TextGlyph& glyph : Layout().Glyphs()) {
        if (glyph.source < lines[line].begin) continue;
        // The last character of a line that goes on, or its line end, still belongs to it.
        const bool isLast = end != std::string::npos && glyph.source + 1 >= end;
        if (glyph.source >= end || isLast || point.x < x + glyph.advance / 2) return glyph.source;
        x += glyph.advance;
    }
    return _text.size();
}

void Label::BuildPieces(std::vector<TextPiece>& pieces, float pixelsPerUnit) {
    pieces = Layout().Build(Rect().Rect(), pixelsPerUnit);
}

}  // namespace Engine
