#pragma once

#include <charconv>
#include <string_view>

namespace StandIn {

// How many a product holds: the number at the end of its name. The month card has none.
inline int DewdropsOf(std::string_view product) {
    const std::string_view number = product.substr(product.rfind('_') + 1);
    int dewdrops = 0;
    std::from_chars(number.data(), number.data() + number.size(), dewdrops);
    return dewdrops;
}

}  // namespace StandIn
