#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// Numbers as pages show them.
namespace UICustomFormatText {

// 9,999, then 10k, 123.5k, 1.5M.
std::string BigNumber(std::int64_t number);
// +3, -1, +0.
std::string WithSign(int number);
// At most so many digits: with 3 of them, 1234 is the greater symbol and 999.
std::string ShowWhithinDigit(int positiveInteger, int digit, std::string_view greaterSymbol,
                             std::string_view normalSymbol);

}  // namespace UICustomFormatText
