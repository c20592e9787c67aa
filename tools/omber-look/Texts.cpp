/*
 * Checks the labels that are shown and logs a warning for what doesn't fit or can't be drawn.
 * CheckTexts compares the laid out text of each label with its rectangle through Excess, then
 * looks up the character behind each glyph in the label's font. It reads finished layouts, so the
 * language and the page have to be set before.
 */
#include "omber-look/Texts.h"

#include <cmath>
#include <cstdio>
#include <set>

#include "engine/core/Log.h"
#include "engine/scene/Scenes.h"
#include "engine/text/Font.h"
#include "engine/text/Localization.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Label.h"

using namespace Engine;

namespace Look {
namespace {

// A line's foot and head may reach over a tight rectangle without anybody seeing it.
constexpr float kTolerance = 0.15f;  // of the text's size

// By how many pixels a text is wider and higher than its place.
Vector2 Excess(const Label& label) {
    // A negative number means that there is room left.
    const Rect place = label.Rect().Rect(), text = label.Layout().Bounds(place);
    return {text.width - place.width, text.height - place.height};
}

}  // namespace

void CheckTexts() {
    App& app = App::Current();
    const std::string& language = app.Part<Localization>().Language();
    std::set<char32_t> missing;
    for (const Label* label : app.Part<Scenes>().FindAll<Label>()) {
        if (!label->IsActiveAndEnabled() || label->Text().empty()) continue;
        const std::string place = language + ": " + label->Object().Path() + ": \"" + label->Text() + "\" ";
        const Vector2 excess = Excess(*label);
        // A text of size 40 may be 6 pixels too high, but no text may be more than one pixel too
        // wide. A text that is both is only reported as too wide.
        const float allowed = label->Layout().UsedSize() * kTolerance;
        if (excess.x > 1) {
            Log::Warning(place + "is " + std::to_string(std::lround(excess.x)) + " pixels wider than its rectangle");
        } else if (excess.y > allowed) {
            Log::Warning(place + "is " + std::to_string(std::lround(excess.y)) + " pixels higher than its rectangle");
        }
        const AssetRef<Font>& font = label->Settings().font ? label->Settings().font : app.Part<Fonts>().Default();
        for (const TextGlyph& glyph : label->Layout().Glyphs()) {
            std::size_t offset = glyph.source;
            const char32_t c = NextCodePoint(label->Text(), offset);
            // The set is filled only with characters that a font lacks, so each is reported once
            // per check, with the first label that has it.
            if (font->Has(c) || !missing.insert(c).second) continue;
            char number[16];
            std::snprintf(number, sizeof(number), "U+%04X", static_cast<unsigned>(c));
            Log::Warning(place + "has a character that no font has: " + number);
        }
    }
}

}  // namespace Look
