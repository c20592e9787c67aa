#include "engine/core/Suggestion.h"

#include <algorithm>
#include <cctype>
#include <numeric>

namespace Engine {
namespace {

// How many letters have to be put in, left out or changed to come from one name to the other; case doesn't count.
std::size_t Distance(std::string_view a, std::string_view b) {
    const auto isSame = [](char x, char y) {
        return std::tolower(static_cast<unsigned char>(x)) == std::tolower(static_cast<unsigned char>(y));
    };
    std::vector<std::size_t> row(b.size() + 1);
    std::iota(row.begin(), row.end(), 0);
    for (std::size_t i = 0; i < a.size(); ++i) {
        std::size_t diagonal = std::exchange(row[0], i + 1);
        for (std::size_t k = 0; k < b.size(); ++k) {
            const std::size_t changed = diagonal + !isSame(a[i], b[k]);
            diagonal = row[k + 1];
            row[k + 1] = std::min({changed, diagonal + 1, row[k] + 1});
        }
    }
    return row.back();
}

// "pos" for "position".
bool IsShortFor(std::string_view shorter, std::string_view longer) {
    constexpr std::size_t kLeast = 3;
    return shorter.size() >= kLeast && longer.starts_with(shorter);
}

}  // namespace

std::string Suggest(std::string_view name, const std::vector<std::string_view>& known) {
    std::string_view nearest;
    std::size_t best = std::min<std::size_t>(name.size() / 2, 3) + 1;
    for (const std::string_view candidate : known) {
        const bool isSameWord = IsShortFor(name, candidate) || IsShortFor(candidate, name);
        const std::size_t distance = isSameWord ? 1 : Distance(name, candidate);
        if (distance >= best) continue;
        best = distance;
        nearest = candidate;
    }
    return nearest.empty() ? "" : "; did you mean \"" + std::string(nearest) + "\"?";
}

}  // namespace Engine
