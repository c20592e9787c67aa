#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "engine/math/Color.h"

namespace Engine {

struct TextIcon;

// What the tags around a character say.
struct TextStyle {
    std::optional<Color> color;
    std::optional<float> size;
    friend bool operator==(const TextStyle&, const TextStyle&) = default;
};

struct RichCharacter {
    std::size_t source;  // byte offset in the text
    char32_t code;
    std::int16_t icon;    // which of the icons; -1: a letter
    std::uint16_t style;  // 0: no tags
};

// A text without its tags.
struct RichText {
    std::vector<RichCharacter> characters;
    std::vector<TextStyle> styles{{}};
};

// Reads <color=name>, <color=#RRGGBB[AA]>, <size=n>, their ends, and icons as ":name:". All else is plain text, and
// with `rich` off everything is.
RichText ReadRichText(std::string_view text, bool rich, std::span<const TextIcon> icons);

}  // namespace Engine
