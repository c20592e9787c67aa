/*
 * Judges by form alone whether a text can be an e-mail address. It is cut at an '@': the left side
 * must pass as a local part or be quoted, the right side must be a dotted name or four bracketed
 * numbers. Lengths are counted in bytes, while the tests for letters of any script step through
 * whole code points.
 */
#include "account/kit/EmailAddress.h"

#include <algorithm>

#include "engine/text/Unicode.h"

namespace Tavrin::TavrinPass {
namespace {

using Engine::NextCodePoint;

bool IsPlain(char c) { return (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9'); }
bool IsPlainOrHyphen(char c) { return IsPlain(c) || c == '-'; }

// Whether each character is a word's, or one of these.
bool HasOnly(std::string_view text, std::string_view others) {
    for (std::size_t at = 0; at < text.size();) {
        const char32_t c = NextCodePoint(text, at);
        // Without the limit of 128 the cast would cut a wide character down to one byte: U+2021
        // would pass as 0x21, the '!'.
        const bool isOther = c < 128 && others.find(static_cast<char>(c)) != std::string_view::npos;
        if (!isOther && !Engine::IsWordCharacter(c)) return false;
    }
    return true;
}

bool IsLocalPart(std::string_view text) {
    return !text.empty() && IsPlain(text.front()) && IsPlain(text.back()) && !text.contains("..") &&
           HasOnly(text, ".-!#$%&'*+/=?^`{|}~");
}

// "[127.0.0.1]", with digits of any script.
bool IsNumbered(std::string_view text) {
    if (!text.starts_with('[') || !text.ends_with(']')) return false;
    text = text.substr(1, text.size() - 2);
    int digits = 0, parts = 1;
    for (std::size_t at = 0; at < text.size();) {
        const char32_t c = NextCodePoint(text, at);
        if (c == '.' && digits > 0) {
            digits = 0;
            ++parts;
        } else if (!Engine::IsDigit(c) || ++digits > 3) {
            return false;
        }
    }
    return parts == 4 && digits > 0;
}

bool IsDomain(std::string_view text) {
    if (text.starts_with('[')) return IsNumbered(text);
    const std::size_t dot = text.rfind('.');
    if (dot == std::string_view::npos) return false;
    const std::string_view top = text.substr(dot + 1);
    if (top.size() < 2 || top.size() > 24 || !IsPlain(top.front()) || !IsPlain(top.back()) ||
        !std::ranges::all_of(top, IsPlainOrHyphen)) {
        return false;
    }
    // The rest keeps its last dot, so each label has one after it and can be stepped over with it:
    // "mail.wren." gives "mail", then "wren".
    for (std::string_view left = text.substr(0, dot + 1); !left.empty();) {
        const std::string_view label = left.substr(0, left.find('.'));
        if (label.empty() || !IsPlain(label.front()) || !HasOnly(label, "-")) return false;
        left.remove_prefix(label.size() + 1);
    }
    return true;
}

}  // namespace

bool IsEmailAddress(std::string_view text) {
    if (!text.starts_with('"')) {
        const std::size_t at = text.find('@');
        return at != std::string_view::npos && IsLocalPart(text.substr(0, at)) && IsDomain(text.substr(at + 1));
    }
    // The quoted part may hold what looks like its own end.
    for (std::size_t end = text.find("\"@", 2); end != std::string_view::npos; end = text.find("\"@", end + 1)) {
        if (text.substr(0, end).contains('\n')) return false;
        // In "a"@b"@wren.example the first end leaves b"@wren.example, which is no domain; the
        // second leaves wren.example. The search starts at 2, so there is always a character
        // before the end to look at.
        if (text[end - 1] != '\\' && IsDomain(text.substr(end + 2))) return true;
    }
    return false;
}

}  // namespace Tavrin::TavrinPass
