#include "async/util/CommonUtility.h"

#include <limits>
#include <numeric>

#include "engine/core/App.h"
#include "engine/math/Random.h"
#include "engine/text/Format.h"

namespace CommonUtility {

int WeightedRandom(std::span<const int> weights, Engine::Random& random) {
    const std::int64_t sum = std::accumulate(weights.begin(), weights.end(), std::int64_t{0});
    std::int64_t rest = sum <= std::numeric_limits<int>::max()
                            ? random.Range(0, static_cast<int>(sum))
                            : static_cast<std::int64_t>(random.Next() * 0x1p-31 * static_cast<double>(sum));
    for (std::size_t i = 0; i < weights.size(); ++i) {
        if (rest < weights[i]) return static_cast<int>(i);
        rest -= weights[i];
    }
    return static_cast<int>(weights.size()) - 1;
}

float SystemRandomRange(float min, float max) { return Engine::App::Current().Random().Range(min, max); }

std::string FormatSize(std::uint64_t bytes) {
    constexpr const char* kUnits[] = {"B", "KB", "MB", "GB", "TB", "PB", "EB"};
    std::size_t unit = 0;
    double value = static_cast<double>(bytes);
    for (; bytes >= 1024; bytes /= 1024, ++unit) value /= 1024;
    return Engine::Format("{0:0.00} {1}", value, kUnits[unit]);
}

bool IsDifferentDay(Engine::Ticks a, Engine::Ticks b) {
    constexpr Engine::Ticks kDay = 86400 * Engine::kTicksPerSecond;
    return a / kDay != b / kDay;
}

}  // namespace CommonUtility
