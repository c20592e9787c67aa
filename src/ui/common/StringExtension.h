#pragma once

#include <string>
#include <string_view>

// What players type. Names and messages are measured in columns: two for a character of Chinese or Japanese, also for
// full-width letters, one for any other. What another player wrote is shown by a text whose "rich" is off.
namespace StringExtension {

int GetHalfWidthCharCount(std::string_view text);
// The longest beginning of at most so many columns.
std::string Truncate(std::string_view text, int maxLength);
// Without emoji and other characters beyond the basic plane, with all that is combined with them.
std::string RemoveUTF16SurrogatePairs(std::string_view text);

}  // namespace StringExtension
