#pragma once

#include <cstdint>
#include <span>
#include <string>

#include "engine/core/Clock.h"

namespace Engine {
class Random;
}

namespace CommonUtility {

// An index, by its share of all weights; the last one if there are none.
int WeightedRandom(std::span<const int> weights, Engine::Random& random);

// Between both, from the shared source.
float SystemRandomRange(float min, float max);

// "1.50 KB", in powers of 1024.
std::string FormatSize(std::uint64_t bytes);

// Whether the two moments lie on different dates.
bool IsDifferentDay(Engine::Ticks a, Engine::Ticks b);

// What `select` makes of the value under a key, or the given default.
template <class Map, class Key, class T, class Select>
T TryGetValue(const Map& map, const Key& key, T otherwise, Select select) {
    const auto found = map.find(key);
    return found == map.end() ? otherwise : static_cast<T>(select(found->second));
}

}  // namespace CommonUtility

// Switches of developers; none of them is on in this build.
namespace DebugManager {

inline constexpr bool IsDebugUiAvailable = false;
inline constexpr bool IsDebuggingTutorial = false;

}  // namespace DebugManager
