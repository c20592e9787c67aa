/*
 * Reads UTF-8 through one decoder, NextCodePoint(), which the counting, splitting and folding
 * calls repeat until the text ends. It moves on by at least one byte, malformed or not, so those
 * loops end. Encoding puts U+FFFD in place of invalid values, just as decoding does for malformed
 * bytes. Categories, folding and element breaks come from the tables of utf8proc.
 */
#include "engine/text/Unicode.h"

#include <utf8proc.h>

#include <algorithm>

namespace Engine {
namespace {

constexpr char32_t kReplacement = 0xFFFD;

const utf8proc_uint8_t* Bytes(std::string_view text) { return reinterpret_cast<const utf8proc_uint8_t*>(text.data()); }

}  // namespace

// The offset must lie inside the text, as its byte is read unchecked. ASCII skips the library.
char32_t NextCodePoint(std::string_view text, std::size_t& offset) {
    const auto first = static_cast<unsigned char>(text[offset]);
    if (first < 0x80) {
        ++offset;
        return first;
    }
    utf8proc_int32_t c = -1;
    const auto rest = text.substr(offset);
    const auto length = utf8proc_iterate(Bytes(rest), static_cast<utf8proc_ssize_t>(rest.size()), &c);
    // An error gives a negative length, which counts as one byte.
    offset += std::max<utf8proc_ssize_t>(length, 1);
    return length > 0 ? static_cast<char32_t>(c) : kReplacement;
}

void AppendCodePoint(std::string& text, char32_t c) {
    utf8proc_uint8_t bytes[4];
    // Surrogates and values above 0x10FFFF aren't valid in UTF-8.
    if (!utf8proc_codepoint_valid(static_cast<utf8proc_int32_t>(c))) c = kReplacement;
    const auto length = utf8proc_encode_char(static_cast<utf8proc_int32_t>(c), bytes);
    text.append(reinterpret_cast<const char*>(bytes), static_cast<std::size_t>(length));
}

std::size_t CountCodePoints(std::string_view text) {
    std::size_t count = 0;
    for (std::size_t at = 0; at < text.size(); ++count) NextCodePoint(text, at);
    return count;
}

std::size_t Utf16Length(std::string_view text) {
    std::size_t length = 0;
    // Above U+FFFF two surrogates are needed: "a😀" gives 3.
    for (std::size_t at = 0; at < text.size();) length += NextCodePoint(text, at) > 0xFFFF ? 2 : 1;
    return length;
}

// Adds code points until a boundary lies before the next one. The state runs through the whole
// element, since the rule for flags looks at more than two neighbours: of four regional indicators
// the first two make one element.
std::string_view TextElements::Next() {
    if (_text.empty()) return {};
    utf8proc_int32_t state = 0;
    std::size_t end = 0;
    char32_t previous = NextCodePoint(_text, end);
    while (end < _text.size()) {
        std::size_t after = end;
        const char32_t c = NextCodePoint(_text, after);
        if (utf8proc_grapheme_break_stateful(static_cast<utf8proc_int32_t>(previous), static_cast<utf8proc_int32_t>(c),
                                             &state)) {
            break;
        }
        previous = c;
        end = after;
    }
    const std::string_view element = _text.substr(0, end);
    _text.remove_prefix(end);
    return element;
}

bool BeginsBeyondBasicPlane(std::string_view element) {
    std::size_t at = 0;
    return !element.empty() && NextCodePoint(element, at) > 0xFFFF;
}

std::string FoldCase(std::string_view text) {
    std::string folded;
    folded.reserve(text.size());
    for (std::size_t at = 0; at < text.size();) {
        const char32_t c = NextCodePoint(text, at);
        // Full folding: "ß" becomes "ss".
        utf8proc_int32_t parts[4];
        int boundary = 0;
        const auto count =
            utf8proc_decompose_char(static_cast<utf8proc_int32_t>(c), parts, 4, UTF8PROC_CASEFOLD, &boundary);
        // A negative count, which is an error, adds nothing.
        for (utf8proc_ssize_t i = 0; i < count; ++i) AppendCodePoint(folded, static_cast<char32_t>(parts[i]));
    }
    return folded;
}

bool IsWordCharacter(char32_t c) {
    switch (utf8proc_category(static_cast<utf8proc_int32_t>(c))) {
        case UTF8PROC_CATEGORY_LU:
        case UTF8PROC_CATEGORY_LL:
        case UTF8PROC_CATEGORY_LT:
        case UTF8PROC_CATEGORY_LM:
        case UTF8PROC_CATEGORY_LO:
        case UTF8PROC_CATEGORY_MN:
        case UTF8PROC_CATEGORY_MC:
        case UTF8PROC_CATEGORY_ND:
        case UTF8PROC_CATEGORY_PC: return true;
        default: return false;
    }
}

// Category ND leaves out signs such as "²" and "½".
bool IsDigit(char32_t c) { return utf8proc_category(static_cast<utf8proc_int32_t>(c)) == UTF8PROC_CATEGORY_ND; }

}  // namespace Engine
