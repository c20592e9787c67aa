#include "ui/shell/UICustomFormatText.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/text/Format.h"

namespace UICustomFormatText {

std::string BigNumber(std::int64_t number) {
    struct Row {
        std::int64_t below;
        double unit;
        std::string_view pattern;
    };
    constexpr Row kRows[] = {
        {10'000, 1, "#,0"},          {100'000, 1e3, "0.##k"},  {1'000'000, 1e3, "0.#k"},
        {100'000'000, 1e6, "0.##M"}, {INT64_MAX, 1e6, "0.#M"},
    };
    const Row& row =
        *std::ranges::find_if(kRows, [&](const Row& r) { return number < r.below || r.below == INT64_MAX; });
    return Engine::FormatNumber(static_cast<double>(number) / row.unit, row.pattern);
}

std::string WithSign(int number) { return (number < 0 ? "" : "+") + std::to_string(number); }

std::string ShowWhithinDigit(int positiveInteger, int digit, std::string_view greaterSymbol,
                             std::string_view normalSymbol) {
    if (positiveInteger < 0) Engine::Log::Error("integer is not positive");
    std::int64_t limit = 1;
    for (int i = 0; i < std::min(digit, 18); ++i) limit *= 10;
    const bool fits = positiveInteger < limit;
    return std::string(fits ? normalSymbol : greaterSymbol) + std::to_string(fits ? positiveInteger : limit - 1);
}

}  // namespace UICustomFormatText
