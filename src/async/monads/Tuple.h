#pragma once

#include <sstream>
#include <string>
#include <tuple>

namespace Tavrin::Tessel {

// Several values at once: `const auto& [user, mail] = both->Result();`
template <class... T>
using Tuple = std::tuple<T...>;

// "(1, x)"
template <class... T>
    requires(sizeof...(T) > 0)
std::string ToString(const Tuple<T...>& tuple) {
    std::ostringstream text;
    const char* separator = "(";
    const auto write = [&](const auto& item) {
        text << separator << item;
        separator = ", ";
    };
    std::apply([&](const auto&... item) { (write(item), ...); }, tuple);
    text << ")";
    return text.str();
}

}  // namespace Tavrin::Tessel
