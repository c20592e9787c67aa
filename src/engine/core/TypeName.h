#pragma once

#include <string_view>

namespace Engine {

// The short name of a type, for messages: "Vector2" for Engine::Vector2.
template <class T>
constexpr std::string_view ShortTypeName() {
    std::string_view text = __PRETTY_FUNCTION__;
    text.remove_prefix(text.find("T = ") + 4);
    text = text.substr(0, text.rfind(']'));
    const auto arguments = text.find('<');
    const auto scope = text.substr(0, arguments).rfind("::");
    return scope == std::string_view::npos ? text : text.substr(scope + 2);
}

}  // namespace Engine
