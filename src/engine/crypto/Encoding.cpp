#include "engine/crypto/Encoding.h"

#include <array>
#include <cstdint>

#include "engine/core/Error.h"

namespace Engine {
namespace {

constexpr std::string_view kStandard = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr std::string_view kUrl = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_";

constexpr std::array<std::int8_t, 256> ValuesOf(std::string_view letters) {
    std::array<std::int8_t, 256> values;
    values.fill(-1);
    for (std::size_t i = 0; i < letters.size(); ++i) {
        values[static_cast<std::uint8_t>(letters[i])] = static_cast<std::int8_t>(i);
    }
    return values;
}

// Three bytes are four letters; what is left over gets as many letters as it needs.
std::string Encode(std::string_view bytes, std::string_view letters) {
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    std::uint32_t bits = 0;
    int count = 0;
    for (const char byte : bytes) {
        bits = bits << 8 | static_cast<std::uint8_t>(byte);
        for (count += 8; count >= 6; count -= 6) text += letters[bits >> (count - 6) & 63];
    }
    if (count > 0) text += letters[bits << (6 - count) & 63];
    return text;
}

std::string Decode(std::string_view text, const std::array<std::int8_t, 256>& values) {
    std::string bytes;
    bytes.reserve(text.size() * 3 / 4);
    std::uint32_t bits = 0;
    int count = 0;
    for (const char letter : text) {
        const int value = values[static_cast<std::uint8_t>(letter)];
        if (value < 0) throw Exception("a character that Base64 doesn't have");
        bits = bits << 6 | static_cast<std::uint32_t>(value);
        count += 6;
        if (count >= 8) bytes += static_cast<char>(bits >> (count -= 8));
    }
    if (count == 6) throw Exception("a Base64 text that was cut off");
    return bytes;
}

std::string_view WithoutPadding(std::string_view text) {
    for (int i = 0; i < 2 && text.ends_with('='); ++i) text.remove_suffix(1);
    return text;
}

}  // namespace

std::string ToBase64(std::string_view bytes) {
    std::string text = Encode(bytes, kStandard);
    text.resize((text.size() + 3) / 4 * 4, '=');
    return text;
}

std::string FromBase64(std::string_view text) {
    static constexpr auto kValues = ValuesOf(kStandard);
    if (text.size() % 4 != 0) throw Exception("a Base64 text that was cut off");
    return Decode(WithoutPadding(text), kValues);
}

std::string ToBase64Url(std::string_view bytes) { return Encode(bytes, kUrl); }

std::string FromBase64Url(std::string_view text) {
    static constexpr auto kValues = ValuesOf(kUrl);
    return Decode(WithoutPadding(text), kValues);
}

std::string ToHex(std::string_view bytes) {
    constexpr std::string_view kDigits = "0123456789abcdef";
    std::string text;
    text.reserve(bytes.size() * 2);
    for (const char byte : bytes) {
        text += kDigits[static_cast<std::uint8_t>(byte) >> 4];
        text += kDigits[static_cast<std::uint8_t>(byte) & 15];
    }
    return text;
}

}  // namespace Engine
