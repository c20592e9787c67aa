#pragma once

#include <algorithm>
#include <string_view>

namespace Engine {

// A text without the white space around it.
constexpr std::string_view Trimmed(std::string_view text) {
    constexpr std::string_view kSpace = " \t\r\n\v\f";
    const std::size_t begin = std::min(text.find_first_not_of(kSpace), text.size());
    return text.substr(begin, text.find_last_not_of(kSpace) + 1 - begin);
}

}  // namespace Engine
