/*
 * Splits a text into characters and icons, each with the style that its surrounding tags give it.
 * One pass goes through the bytes: at "<" the tag reader may take a tag and change the current
 * style, at ":" an icon may be taken, and everything else is decoded as a code point. A tag or
 * icon that can't be read stays in the text as plain characters.
 */
#include "engine/text/RichText.h"

#include <algorithm>

#include "engine/text/Font.h"
#include "engine/text/Format.h"
#include "engine/text/Unicode.h"

namespace Engine {
namespace {

constexpr struct {
    std::string_view name, value;
} kColors[] = {
    {"aqua", "#00FFFF"},    {"black", "#000000"},  {"blue", "#0000FF"},  {"brown", "#A52A2A"},  {"cyan", "#00FFFF"},
    {"fuchsia", "#FF00FF"}, {"green", "#008000"},  {"grey", "#808080"},  {"lime", "#00FF00"},   {"magenta", "#FF00FF"},
    {"maroon", "#800000"},  {"navy", "#000080"},   {"olive", "#808000"}, {"orange", "#FFA500"}, {"purple", "#800080"},
    {"red", "#FF0000"},     {"silver", "#C0C0C0"}, {"teal", "#008080"},  {"white", "#FFFFFF"},  {"yellow", "#FFFF00"},
};

// No tag or icon is longer, so that a text full of openings is still read in one go.
constexpr std::size_t kLongest = 64;

std::optional<Color> ReadColor(std::string_view text) {
    // A name is replaced by its code, anything else is read as it stands, so both go through the
    // same parser.
    const auto* named = std::ranges::find(kColors, text, [](const auto& entry) { return entry.name; });
    Color color;
    if (!Color::FromText(named == std::end(kColors) ? text : named->value, color)) return std::nullopt;
    return color;
}

// The tags that are open at a place of the text.
class TagReader {
public:
    explicit TagReader(RichText& out) : _out(out) {}

    // The length of the tag that the text begins with; 0 when it begins with none.
    std::size_t Read(std::string_view text) {
        // The limit counts both brackets; a ">" further away is not seen, and the "<" is then
        // shown.
        const auto end = text.substr(0, kLongest).find('>');
        if (end == std::string_view::npos) return 0;
        const std::string_view tag = text.substr(1, end - 1);
        if (tag.starts_with("color=")) {
            const auto color = ReadColor(tag.substr(6));
            if (!color) return 0;
            _colors.push_back(*color);
        } else if (tag.starts_with("size=")) {
            const auto size = ParseNumber<float>(tag.substr(5));
            if (!size || *size <= 0 || *size > kLargest) return 0;
            _sizes.push_back(*size);
        } else if (tag == "/color") {
            // A closing tag with nothing to close is still taken out of the text.
            if (!_colors.empty()) _colors.pop_back();
        } else if (tag == "/size") {
            if (!_sizes.empty()) _sizes.pop_back();
        } else {
            return 0;
        }
        Choose();
        return end + 1;
    }

    std::uint16_t Style() const { return _style; }

private:
    static constexpr float kLargest = 1000;

    void Choose() {
        // Colour and size have a stack each, so tags may cross: after
        // "<color=red><size=2></color>" the size still holds.
        TextStyle style;
        if (!_colors.empty()) style.color = _colors.back();
        if (!_sizes.empty()) style.size = _sizes.back();
        // Equal styles share one entry, so reopening the same tag adds nothing to the list.
        const auto known = std::ranges::find(_out.styles, style);
        const auto index = known - _out.styles.begin();
        // An index must fit into 16 bits. Once the list is full, a new style is passed over and
        // the one before stays in use.
        if (index > UINT16_MAX) return;
        if (known == _out.styles.end()) _out.styles.push_back(style);
        _style = static_cast<std::uint16_t>(index);
    }

    RichText& _out;
    std::vector<Color> _colors;
    std::vector<float> _sizes;
    std::uint16_t _style = 0;
};

// Which icon the text begins with; -1 when it begins with none.
std::int16_t FindIcon(std::string_view text, std::span<const TextIcon> icons) {
    // Searches behind the opening colon, which would otherwise be found as the closing one.
    const auto end = text.substr(0, kLongest).find(':', 1);
    if (end == std::string_view::npos) return -1;
    const auto found = std::ranges::find(icons, text.substr(1, end - 1), &TextIcon::name);
    return static_cast<std::int16_t>(found == icons.end() ? -1 : found - icons.begin());
}

}  // namespace

RichText ReadRichText(std::string_view text, bool rich, std::span<const TextIcon> icons) {
    RichText out;
    // Each character takes at least one byte, so the list never has to grow.
    out.characters.reserve(text.size());
    TagReader tags(out);
    for (std::size_t at = 0; at < text.size();) {
        if (rich && text[at] == '<') {
            if (const auto length = tags.Read(text.substr(at))) {
                at += length;
                continue;
            }
        }
        const std::size_t source = at;
        const std::int16_t icon = rich && text[at] == ':' ? FindIcon(text.substr(at), icons) : std::int16_t{-1};
        char32_t code = 0;
        if (icon >= 0) {
            // The name and its two colons: ":heart:" takes 7 bytes.
            at += icons[icon].name.size() + 2;
        } else {
            code = NextCodePoint(text, at);
            // The position has already moved on, so the character is just left out and "\r\n"
            // becomes a single line break.
            if (code == '\r') continue;
        }
        // The source is the byte where the character stood in the text with its tags: in
        // "a<size=2>b" the b has 9, though it is the second character.
        out.characters.push_back({source, code, icon, tags.Style()});
    }
    return out;
}

}  // namespace Engine
