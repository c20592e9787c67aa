#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace Engine {

// Texts are UTF-8. These look at them by code points, by UTF-16 units and by what a reader takes for one character.

// The code point at a byte offset, which moves behind it. A malformed byte reads as U+FFFD.
char32_t NextCodePoint(std::string_view text, std::size_t& offset);
void AppendCodePoint(std::string& text, char32_t c);
std::size_t CountCodePoints(std::string_view text);
std::size_t Utf16Length(std::string_view text);

// A text's elements, one after the other: a letter with its accents, a flag, a family of faces.
//
//     for (TextElements left(text); !left.Ended();) Use(left.Next());
class TextElements {
public:
    explicit TextElements(std::string_view text) : _text(text) {}
    bool Ended() const { return _text.empty(); }
    std::string_view Next();

private:
    std::string_view _text;
};

// Emoji and other characters that take two units in UTF-16.
bool BeginsBeyondBasicPlane(std::string_view element);

// For comparing without regard to letter case.
std::string FoldCase(std::string_view text);

// Letters, their marks, digits and connecting punctuation such as "_".
bool IsWordCharacter(char32_t c);
// Decimal digits of any script.
bool IsDigit(char32_t c);

}  // namespace Engine
