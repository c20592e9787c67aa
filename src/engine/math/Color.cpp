/*
 * Converts colors between floats, bytes and hexadecimal text. Text is parsed into a Color and
 * written from a Color32, so both types share one parser and one formatter.
 */
#include "engine/math/Color.h"

#include <cstdio>

namespace Engine {
namespace {

// Clamped before scaling, so that 2.0 gives 255 and doesn't overflow the byte.
std::uint8_t Channel(float value) { return static_cast<std::uint8_t>(RoundToInt(std::clamp(value, 0.0f, 1.0f) * 255)); }

int HexDigit(char c) {
    if (c >= '0' && c <= '9') return c - '0';
    if (c >= 'a' && c <= 'f') return c - 'a' + 10;
    if (c >= 'A' && c <= 'F') return c - 'A' + 10;
    return -1;
}

}  // namespace

Color32::Color32(const Color& color)
    : r(Channel(color.r)), g(Channel(color.g)), b(Channel(color.b)), a(Channel(color.a)) {}

bool Color::FromText(std::string_view text, Color& color) {
    // With these two lengths the digits after the # come in pairs, so text[i + 1] exists.
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return false;
    float channels[4] = {0, 0, 0, 1};
    for (std::size_t i = 1; i < text.size(); i += 2) {
        const int high = HexDigit(text[i]), low = HexDigit(text[i + 1]);
        if (high < 0 || low < 0) return false;
        // For "#FF8000", i is 1, 3 and 5 and fills channels 0 to 2 with 1, 128/255 and 0; alpha
        // keeps its 1.
        channels[i / 2] = static_cast<float>(high * 16 + low) / 255;
    }
    color = {channels[0], channels[1], channels[2], channels[3]};
    return true;
}

std::string Color::ToText() const {
    const Color32 c(*this);
    char text[10];
    // Alpha is judged after rounding, so 0.999 counts as opaque and is left out.
    if (c.a == 255) {
        std::snprintf(text, sizeof text, "#%02X%02X%02X", c.r, c.g, c.b);
    } else {
        std::snprintf(text, sizeof text, "#%02X%02X%02X%02X", c.r, c.g, c.b, c.a);
    }
    return text;
}

bool Color32::FromText(std::string_view text, Color32& color) {
    Color read;
    if (!Color::FromText(text, read)) return false;
    color = read;
    return true;
}

}  // namespace Engine
