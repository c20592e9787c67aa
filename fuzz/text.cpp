/*
 * Lays out the input under settings taken from its first four bytes, then hands the same text to
 * formatting, case folding, the walk over elements and the reading of dates.
 */
#include "engine/testing/TestApp.h"
#include "engine/text/Dates.h"
#include "engine/text/Font.h"
#include "engine/text/Format.h"
#include "engine/text/TextLayout.h"
#include "engine/text/Unicode.h"

using namespace Engine;

// Texts come from players, servers and translators. The first bytes choose how it is set.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    if (size < 4) return 0;
    static TestApp app;
    // A static, so the icon is added only once. It is always true; using it below just ties rich
    // text to the icon being there.
    static const bool prepared = [] {
        app.Part<Fonts>().AddIcon("gem", {});
        return true;
    }();
    const std::string_view text(reinterpret_cast<const char*>(data) + 4, size - 4);

    TextSettings settings;
    // Each bit is one switch: a first byte of 5 turns on rich and bestFit.
    settings.rich = prepared && (data[0] & 1) != 0;
    settings.wrap = (data[0] & 2) != 0;
    settings.bestFit = (data[0] & 4) != 0;
    settings.cutBelow = (data[0] & 8) != 0;
    settings.widthAdjustment = (data[0] & 16) != 0 ? 30 : 0;
    settings.outlineWidth = (data[0] & 32) != 0 ? 2 : 0;
    settings.size = data[1];
    // Widths run from 0 to 1020 in steps of 4, heights from 0 to 255, so empty boxes occur too.
    const Vector2 box{static_cast<float>(data[2]) * 4, static_cast<float>(data[3])};
    const TextLayout layout(text, settings, box);
    layout.Build({0, 0, box.x, box.y}, 0.5f);
    layout.MinimumWidth();
    std::size_t last = 0;
    for (const TextLine& line : layout.Lines()) {
        // Lines may share a beginning, and one may begin right at the end of the text.
        if (line.begin < last || line.begin > text.size()) __builtin_trap();
        last = line.begin;
    }

    Format(text, 1234.5f, text.substr(0, 4), std::int64_t{-7});
    FormatNumber(-0.05, text);
    FoldCase(text);
    std::size_t elements = 0;
    for (TextElements left(text); !left.Ended(); ++elements) left.Next();
    // An element takes at least one code point, so there can't be more elements than code points.
    if (elements > CountCodePoints(text)) __builtin_trap();
    if (const auto date = ParseDate(text); date && DateText(*date) != text) __builtin_trap();
    return 0;
}
