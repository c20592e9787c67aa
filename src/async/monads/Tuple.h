/*
 * Gives tuples of results a text form and a hash code. GetHashCode hashes each item and leaves the
 * folding to CombineHashCodes, whose outcome depends on the order of the items.
 */
#pragma once

#include <array>
#include <bit>
#include <cstdint>
#include <functional>
#include <span>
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
    // Starts as the opening bracket and becomes a comma after the first item.
    const char* separator = "(";
    const auto write = [&](const auto& item) {
        text << separator << item;
        separator = ", ";
    };
    std::apply([&](const auto&... item) { (write(item), ...); }, tuple);
    text << ")";
    return text.str();
}

// Halves of two, four or more are combined first.
constexpr std::uint32_t CombineHashCodes(std::span<const std::uint32_t> hashes) {
    // Ends the recursion. An empty span must not be passed; GetHashCode rules it out by requiring
    // at least one item.
    if (hashes.size() == 1) return hashes[0];
    // The greatest power of two below the size, so neither side is empty: 3 splits into 2 and 1, 5
    // into 4 and 1, 8 into 4 and 4.
    const std::size_t half = std::bit_floor(hashes.size() - 1);
    // Multiplication binds before the xor, and overflow wraps. Hashes 1 and 2 give 33 ^ 2 = 35;
    // with a third hash 3 it is 35 * 33 ^ 3 = 1152.
    return CombineHashCodes(hashes.first(half)) * 33 ^ CombineHashCodes(hashes.subspan(half));
}

template <class... T>
    requires(sizeof...(T) > 0 && sizeof...(T) <= 8)
std::uint32_t GetHashCode(const Tuple<T...>& tuple) {
    return std::apply(
        [](const T&... item) {
            return CombineHashCodes(std::array{static_cast<std::uint32_t>(std::hash<T>()(item))...});
        },
        tuple);
}

}  // namespace Tavrin::Tessel
