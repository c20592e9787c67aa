/*
 * Sets a text into a box and turns it into textured triangles. The constructor looks up one glyph
 * for each character, picks a size, breaks the characters into rows, evens out centred rows and
 * records lines and advances. The result stays in one State, which the measuring calls and Build()
 * only read afterwards. Break() may run many times during the search and overwrites the rows each
 * time, so each step has to end on the attempt it wants to keep. Build() walks the shown rows from
 * the top down and fills meshes sorted by texture.
 */
#include "engine/text/TextLayout.h"

#include <utf8proc.h>

#include <algorithm>
#include <cmath>

#include "engine/data/EnumNames.h"
#include "engine/text/Font.h"
#include "engine/text/GlyphPages.h"
#include "engine/text/RichText.h"

namespace Engine {
namespace {

// Where a line would break only by width, these stay with what precedes or follows them.
constexpr std::u32string_view kNeverFirst = U"!%),.:;?]}’”…、。〉》」』】〕〗！％），．：；？］｝～ー々";
constexpr std::u32string_view kNeverLast = U"([{‘“〈《「『【〔〖（［｛";

bool IsWide(char32_t c) { return c >= 0x1100 && utf8proc_charwidth(static_cast<utf8proc_int32_t>(c)) == 2; }

bool IsBlank(const RichCharacter& c) { return c.code == ' ' || c.code == '\t'; }

// Blanks stay with the row before them, so a break falls only after the last of a run. Without
// blanks, one of the two characters must be wide: 日本 may part in the middle, "ab" may not, and 本。
// stays together because of the lists above.
bool MayBreakBetween(const RichCharacter& before, const RichCharacter& after) {
    if (IsBlank(after)) return false;
    if (IsBlank(before)) return true;
    return (IsWide(before.code) || IsWide(after.code)) && kNeverLast.find(before.code) == std::u32string_view::npos &&
           kNeverFirst.find(after.code) == std::u32string_view::npos;
}

// A line, as positions in the list of characters.
struct Row {
    // The end is exclusive, and a line end belongs to no row: "ab\nc" gives 0 to 2 and 3 to 4.
    std::size_t begin, end;
    float width;  // without blanks at its end
    float size;   // of its largest character
    float height;
    bool endsParagraph;
};

// Collects triangles by texture.
class PieceList {
public:
    // Use the builder before the next call: a new texture may move the meshes in memory.
    MeshBuilder Of(const AssetRef<Texture>& texture) {
        auto found = std::ranges::find(_pieces, texture, &TextPiece::texture);
        if (found == _pieces.end()) found = _pieces.insert(found, {texture, {}});
        return MeshBuilder(found->mesh);
    }
    void MoveTo(std::vector<TextPiece>& out) { std::ranges::move(_pieces, std::back_inserter(out)); }

private:
    std::vector<TextPiece> _pieces;
};

}  // namespace

ENUM_NAMES(TextAnchor, Name, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft,
           LowerCenter, LowerRight)

void TextSettings::Fields(FieldVisitor& v) {
    v("font", font);
    v("size", size);
    v("bestFit", bestFit);
    v("minSize", minSize);
    v("maxSize", maxSize);
    v("widthAdjustment", widthAdjustment);
    v("alignment", alignment);
    v("lineSpacing", lineSpacing);
    v("characterSpacing", characterSpacing);
    v("wordSpacing", wordSpacing);
    v("paragraphSpacing", paragraphSpacing);
    v("wrap", wrap);
    v("cutBelow", cutBelow);
    v("rich", rich);
    v("color", color);
    v("corners", corners);
    v("outlineWidth", outlineWidth);
    v("outlineColor", outlineColor);
}

struct TextLayout::State {
    TextSettings settings;
    Vector2 box;
    std::size_t length;    // of the source text
    float lineHeight = 1;  // of the font
    RichText text;
    // By the same index as the characters. Advances are for size 1, so that a new size needs no
    // new lookup.
    std::vector<Font::Glyph> glyphs;  // one a character

    float size = 0;    // in use
    float narrow = 1;  // what the widths of characters are multiplied by
    std::vector<Row> rows;
    std::size_t shown = 0;  // rows that aren't cut off
    float fullWidth = 0;    // of the longest paragraph
    float height = 0;       // of all rows
    bool cutsWords = false;
    bool cutsBeside = false;  // a text that may be cut and doesn't wrap has more than the width holds

    std::vector<TextLine> lines;
    std::vector<TextGlyph> measured;

    State(std::string_view source, const TextSettings& given, Vector2 box)
        : settings(given), box(box), length(source.size()) {
        Fonts& fonts = App::Current().Part<Fonts>();
        if (!settings.font) settings.font = fonts.Default();
        // SizeOf() divides by this.
        settings.size = std::max(settings.size, 1e-3f);
        Font& font = *settings.font;
        lineHeight = font.LineHeight();
        text = ReadRichText(source, settings.rich, fonts.Icons());
        glyphs.reserve(text.characters.size());
        for (const RichCharacter& c : text.characters) {
            if (c.icon >= 0) {
                const AssetRef<Sprite>& sprite = fonts.Icons()[static_cast<std::size_t>(c.icon)].sprite;
                const Vector2 size = sprite ? sprite->Size() : Vector2{1, 1};
                // An icon is one size high and as wide as its shape asks: 64 by 32 gives an
                // advance of 2. Without a sprite it leaves an empty square.
                glyphs.push_back({0, size.x / std::max(size.y, 1.0f), static_cast<bool>(sprite)});
            } else if (c.code == '\n') {
                glyphs.emplace_back();
            } else {
                glyphs.push_back(font.Find(IsBlank(c) ? U' ' : c.code));
            }
        }
        AddKerning(font);
    }

    // Chinese, Japanese and Korean keep their squares.
    void AddKerning(Font& font) {
        for (std::size_t i = 0; i + 1 < glyphs.size(); ++i) {
            const RichCharacter &left = text.characters[i], &right = text.characters[i + 1];
            if (!glyphs[i].isVisible || !glyphs[i + 1].isVisible || left.icon >= 0 || right.icon >= 0) continue;
            if (left.style != right.style || IsWide(left.code) || IsWide(right.code)) continue;
            // Kerning becomes part of the left advance and so grows and narrows with it.
            glyphs[i].advance += font.KerningBetween(left.code, right.code);
        }
    }

    float SizeOf(const RichCharacter& c) const {
        const auto& own = text.styles[c.style].size;
        // Tagged sizes shrink along with a best fit: a tag of 14 in a text of 28 that is set at 20
        // becomes 14 * 20 / 28 = 10.
        return own ? *own * size / settings.size : size;
    }

    // Spacing is neither scaled nor narrowed: a glyph advance of 0.5 at size 20, narrowed to 0.8,
    // with a spacing of 1 takes 0.5 * 20 * 0.8 + 1 = 9.
    float Advance(std::size_t i) const {
        const RichCharacter& c = text.characters[i];
        if (c.code == '\n') return 0;
        return glyphs[i].advance * SizeOf(c) * narrow + settings.characterSpacing +
               (IsBlank(c) ? settings.wordSpacing : 0);
    }

    void AddRow(std::size_t begin, std::size_t end, float width, bool endsParagraph) {
        float largest = 0;
        if (text.styles.size() > 1) {
            for (std::size_t i = begin; i < end; ++i) largest = std::max(largest, SizeOf(text.characters[i]));
        }
        if (largest == 0) largest = size;
        const float rowHeight = largest * lineHeight * settings.lineSpacing;
        rows.push_back({begin, end, width, largest, rowHeight, endsParagraph});
        height += rowHeight + (endsParagraph ? settings.paragraphSpacing : 0);
    }

    void Break(float newSize, float newNarrow) { Break(newSize, newNarrow, box.x); }

    // Fills a row until a character sticks out, then goes back to the last chance to break. Leaves
    // size, narrow, rows, fullWidth, height and cutsWords as this attempt made them; an empty text
    // has no rows.
    void Break(float newSize, float newNarrow, float width) {
        size = newSize;
        narrow = newNarrow;
        rows.clear();
        fullWidth = height = 0;
        cutsWords = false;
        const auto& characters = text.characters;
        if (characters.empty()) return;

        // A width that was measured before must hold the same text again.
        const float limit = (settings.wrap || cutsBeside) && width > 0 ? width + size * 1e-3f : INFINITY;
        std::size_t begin = 0, breakAt = 0;
        float pen = 0, ink = 0;  // with and without blanks at the end
        float penAtBreak = 0, inkAtBreak = 0;
        float paragraph = 0;  // what earlier rows of the paragraph took
        for (std::size_t i = 0; i < characters.size(); ++i) {
            if (characters[i].code == '\n') {
                AddRow(begin, i, ink, true);
                // An older breakAt is now below begin, so it no longer counts as a chance.
                begin = i + 1;
                pen = ink = paragraph = 0;
                continue;
            }
            if (i > begin && MayBreakBetween(characters[i - 1], characters[i])) {
                breakAt = i;
                penAtBreak = pen;
                inkAtBreak = ink;
            }
            const float advance = Advance(i);
            // Blanks don't push a row over the limit; they hang past its end and stay out of its
            // width.
            if (!IsBlank(characters[i])) {
                // The spacing behind the last character isn't part of the row. The loop repeats
                // because a part moved down may still be too wide; i > begin leaves at least one
                // character in a row, so it ends.
                while (i > begin && pen + advance - settings.characterSpacing > limit) {
                    const bool between = breakAt > begin;
                    if (!between) {
                        // There was no chance to break since the row began, so it is cut right
                        // before this character.
                        breakAt = i;
                        penAtBreak = pen;
                        inkAtBreak = ink;
                        cutsWords = true;
                    }
                    AddRow(begin, breakAt, inkAtBreak, false);
                    begin = breakAt;
                    // With 95 taken, a break at 60 and a next advance of 10, the new row starts
                    // with 35 and ends at 45; 60 + 45 = 105 is still the unbroken width.
                    paragraph += penAtBreak;
                    pen -= penAtBreak;
                }
                ink = pen + advance - settings.characterSpacing;
                fullWidth = std::max(fullWidth, paragraph + ink);
            }
            pen += advance;
        }
        // Also after a closing line end, which gives an empty last row.
        AddRow(begin, characters.size(), ink, false);
    }

    // Leaves the rows of this attempt in place, so a caller that stops at a fit needs no further
    // Break(). A wrapped text is too wide only where a word had to be cut. A measure of 0 sets no
    // limit.
    bool Fits(float newSize, float newNarrow) {
        Break(newSize, newNarrow);
        const float tolerance = size * 1e-3f;
        if (box.y > 0 && height > box.y + tolerance) return false;
        return box.x <= 0 || (settings.wrap ? !cutsWords : fullWidth <= box.x + tolerance);
    }

    void ChooseSize() {
        if (!settings.bestFit || (box.x <= 0 && box.y <= 0)) return Break(settings.size, 1);
        // Whole sizes, so that labels of like length look alike; small units, as in the world, need finer steps.
        const float largest = std::max(settings.maxSize, settings.minSize), step = largest > 8 ? 1 : largest / 32;
        const float narrowest = 1 - std::clamp(settings.widthAdjustment, 0.0f, 90.0f) / 100;
        // Halves the range of steps. From 40 down to 10 it starts between -1 and 30 and tries step
        // 14, size 26, first. The -1 lets step 0 win. The last step is taken untested: if nothing
        // fits, the text gets the smallest size.
        int fits = static_cast<int>((largest - settings.minSize) / step), tooSmall = -1;
        const auto sizeOf = [&](int steps) { return largest - static_cast<float>(steps) * step; };
        // The number of steps down from the largest size.
        while (fits - tooSmall > 1) {
            const int middle = (fits + tooSmall) / 2;
            (Fits(sizeOf(middle), narrowest) ? fits : tooSmall) = middle;
        }
        const float chosen = sizeOf(fits);
        // The size was found at the narrowest width; now it is tried with less narrowing. For 0.8
        // these are 1, 0.95, 0.9 and 0.85.
        for (int quarter = 0; quarter < 4 && narrowest < 1; ++quarter) {
            if (Fits(chosen, std::lerp(1.0f, narrowest, static_cast<float>(quarter) / 4))) return;
        }
        Break(chosen, narrowest);
    }

    // Words in the middle stand in rows as narrow as their number allows, so that none is left over.
    void Balance() {
        if (!settings.wrap || box.x <= 0 || rows.size() < 2 || cutsWords || Anchor().x != 0.5f) return;
        if (std::ranges::any_of(text.characters, IsWide, &RichCharacter::code)) return;
        constexpr int kSteps = 5;
        const std::size_t count = rows.size();
        // Halves toward the narrowest width that still gives the same number of rows. In a box of
        // 320 it tries 160, then 240 if that took more rows; after five steps the uncertainty is
        // 320 / 32 = 10.
        float enough = box.x, tooNarrow = 0;
        for (int i = 0; i < kSteps; ++i) {
            const float middle = (enough + tooNarrow) / 2;
            Break(size, narrow, middle);
            (rows.size() == count && !cutsWords ? enough : tooNarrow) = middle;
        }
        // The last try may have been too narrow.
        Break(size, narrow, enough);
    }

    // From the first shown row to the last.
    Vector2 ShownSize() const {
        Vector2 size;
        for (std::size_t i = 0; i < shown; ++i) {
            size.x = std::max(size.x, rows[i].width);
            // No spacing behind the last shown row, or the text would sit off its anchor.
            size.y += rows[i].height + (rows[i].endsParagraph && i + 1 < shown ? settings.paragraphSpacing : 0);
        }
        return size;
    }

    // How much of the free room is left of the text, and above it.
    Vector2 Anchor() const {
        // MiddleRight is 5: 5 % 3 = 2 gives 1 across, 5 / 3 = 1 gives 0.5 down.
        const auto anchor = static_cast<int>(settings.alignment);
        return {static_cast<float>(anchor % 3) / 2, static_cast<float>(anchor / 3) / 2};
    }

    void Finish() {
        // A text that may be cut and doesn't wrap shows one row. The flag makes Break() heed the
        // width, so that the first row ends within the box; the other rows only hold the rest.
        if (settings.cutBelow && !settings.wrap && box.x > 0 && fullWidth > box.x + size * 1e-3f) {
            cutsBeside = true;
            Break(size, narrow);
        }
        shown = cutsBeside ? 1 : rows.size();
        if (!cutsBeside && settings.cutBelow && box.y > 0) {
            float used = 0;
            const auto fits = [&](const Row& row) { return (used += row.height) <= box.y + size * 1e-3f; };
            shown = static_cast<std::size_t>(std::ranges::find_if_not(rows, fits) - rows.begin());
            // The first row shows even in a box too low for it; an empty text still shows none.
            shown = std::max(shown, std::min<std::size_t>(rows.size(), 1));
        }
        for (std::size_t i = 0; i < shown; ++i) {
            const std::size_t first = rows[i].begin;
            // An empty row at the end of the text starts behind the last character and so gets the
            // length of the source.
            lines.push_back({first < text.characters.size() ? text.characters[first].source : length, rows[i].width});
        }
        measured.reserve(text.characters.size());
        for (std::size_t i = 0; i < text.characters.size(); ++i) {
            measured.push_back({text.characters[i].source, Advance(i)});
        }
    }
};

TextLayout::TextLayout(std::string_view text, const TextSettings& settings, Vector2 box)
    : _state(std::make_unique<State>(text, settings, box)) {
    // Balance() needs the rows and the size of the step before, and Finish() appends to its lists,
    // so it runs once and last.
    _state->ChooseSize();
    _state->Balance();
    _state->Finish();
}

TextLayout::~TextLayout() = default;
TextLayout& TextLayout::operator=(TextLayout&&) noexcept = default;

Vector2 TextLayout::PreferredSize() const { return {_state->fullWidth, _state->height}; }
float TextLayout::UsedSize() const { return _state->size; }
std::span<const TextLine> TextLayout::Lines() const { return _state->lines; }
std::span<const TextGlyph> TextLayout::Glyphs() const { return _state->measured; }

// Adds up advances and starts over at each chance to break, so "to the end" gives its widest word.
// A blank is added but not measured, as it may hang over.
float TextLayout::MinimumWidth() const {
    const auto& characters = _state->text.characters;
    if (!_state->settings.wrap) return _state->fullWidth;
    float widest = 0, part = 0;
    for (std::size_t i = 0; i < characters.size(); ++i) {
        if (i > 0 && MayBreakBetween(characters[i - 1], characters[i])) part = 0;
        if (characters[i].code == '\n') part = 0;
        part += _state->measured[i].advance;
        if (!IsBlank(characters[i])) widest = std::max(widest, part - _state->settings.characterSpacing);
    }
    return widest;
}

// The y axis points up, so the room below is what the anchor doesn't leave above: a text of 40 in
// a height of 100, in the middle, starts 30 above the bottom. A text larger than the rectangle
// gets negative room and sticks out.
Rect TextLayout::Bounds(const Rect& rect) const {
    const Vector2 size = _state->ShownSize(), free = rect.Size() - size, anchor = _state->Anchor();
    return {rect.x + free.x * anchor.x, rect.y + free.y * (1 - anchor.y), size.x, size.y};
}

// Puts the triangles of characters together.
class TextLayout::Builder {
public:
    Builder(const State& state, Font& font, Fonts& fonts, float pixelsPerUnit)
        : _state(state), _settings(state.settings), _font(font), _fonts(fonts), _pixelsPerUnit(pixelsPerUnit) {}

    // To whole pixels and a quarter: the edges of glyphs then round alike wherever the rectangle begins.
    float Snap(float value) const { return (std::floor(value * _pixelsPerUnit + 0.5f) + 0.25f) / _pixelsPerUnit; }

    // Only the place of the quad is snapped; the pen goes on unrounded in Build(), so roundings
    // don't add up along a row.
    void Add(std::size_t character, float pen, float baseline) {
        if (!_state.glyphs[character].isVisible) return;
        const RichCharacter& c = _state.text.characters[character];
        if (c.icon >= 0) {
            AddIcon(static_cast<std::uint32_t>(c.icon), _state.SizeOf(c), Snap(pen), baseline);
        } else {
            AddGlyph(_state.glyphs[character].id, c, Snap(pen), baseline);
        }
    }

    std::vector<TextPiece> Take() {
        std::vector<TextPiece> pieces;
        // Outlines first: otherwise the outline of a letter could cover the face of its neighbour.
        _outlines.MoveTo(pieces);
        _faces.MoveTo(pieces);
        return pieces;
    }

private:
    void AddIcon(std::uint32_t number, float size, float x, float baseline) {
        const Sprite* sprite = _fonts.Icons()[number].sprite.Get();
        if (!sprite || !sprite->texture) return;
        const float pixels = size * _pixelsPerUnit;
        const auto& icon = _fonts.Pages().FindIcon(number, *sprite, pixels);
        if (!icon.page) return;
        // Pixel by pixel, unless the picture is too small.
        const float unit = std::abs(icon.box.height - pixels) <= 0.5f ? 1 / _pixelsPerUnit : size / icon.box.height;
        const float middleOfCapitals = baseline + size * 0.36f;
        const Rect place{x, Snap(middleOfCapitals - size / 2), icon.box.width * unit * _state.narrow,
                         icon.box.height * unit};
        _faces.Of(icon.page).AddRect(place, icon.uv, Color{1, 1, 1, _settings.color.a});
    }

    void AddGlyph(std::uint32_t glyph, const RichCharacter& c, float x, float baseline) {
        Color color = _settings.color;
        // A tag replaces the colour, but its alpha is multiplied, so a fading text fades as a
        // whole.
        if (const auto& own = _state.text.styles[c.style].color) color = {own->r, own->g, own->b, own->a * color.a};

        // Pictures are no larger than kLargest. If that were 100, a glyph of 200 pixels would use
        // a picture of 100, with each of its pixels covering two on the screen.
        const float pixels = _state.SizeOf(c) * _pixelsPerUnit, drawn = std::min(pixels, GlyphPages::kLargest);
        const float unit = pixels / drawn / _pixelsPerUnit;  // of a picture's pixel
        const auto place = [&](const Rect& box) {
            return Rect{x + box.x * unit * _state.narrow, baseline + box.y * unit, box.width * unit * _state.narrow,
                        box.height * unit};
        };
        if (_settings.outlineWidth > 0) {
            const auto& grown = _fonts.Pages().Find(_font, glyph, drawn, _settings.outlineWidth / unit);
            Color around = _settings.outlineColor;
            around.a *= color.a;
            if (grown.page) _outlines.Of(grown.page).AddRect(place(grown.box), grown.uv, around);
        }
        const auto& face = _fonts.Pages().Find(_font, glyph, drawn, 0);
        if (!face.page) return;
        const Rect at = place(face.box);
        const Vector2 p = at.Min(), q = at.Max(), s = face.uv.Min(), t = face.uv.Max();
        const auto& corners = _settings.corners;
        _faces.Of(face.page).AddQuad({p, color * corners[0], s}, {Vector2{p.x, q.y}, color * corners[1], {s.x, t.y}},
                                     {q, color * corners[2], t}, {Vector2{q.x, p.y}, color * corners[3], {t.x, s.y}});
    }

    const State& _state;
    const TextSettings& _settings;
    Font& _font;
    Fonts& _fonts;
    float _pixelsPerUnit;
    PieceList _outlines, _faces;
};

std::vector<TextPiece> TextLayout::Build(const Rect& rect, float pixelsPerUnit) const {
    const State& state = *_state;
    Font* font = state.settings.font.Get();
    if (!font || pixelsPerUnit <= 0) return {};
    Builder builder(state, *font, App::Current().Part<Fonts>(), pixelsPerUnit);
    const Vector2 anchor = state.Anchor();
    float top = rect.y + rect.height - (rect.height - state.ShownSize().y) * anchor.y;
    for (std::size_t r = 0; r < state.shown; ++r) {
        const Row& row = state.rows[r];
        const float spacing = row.height - row.size * state.lineHeight;  // half above, half below
        const float baseline = builder.Snap(top - spacing / 2 - row.size * font->Ascent());
        float pen = rect.x + (rect.width - row.width) * anchor.x;
        for (std::size_t i = row.begin; i < row.end; ++i) {
            builder.Add(i, pen, baseline);
            pen += state.measured[i].advance;
        }
        // The same sums as in ShownSize(), or the rows would drift from Bounds().
        top -= row.height + (row.endsParagraph ? state.settings.paragraphSpacing : 0);
    }
    return builder.Take();
}

}  // namespace Engine
