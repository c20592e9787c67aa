#include "quest/level/Waves.h"

#include <cstdint>
#include <iterator>

#include "engine/core/Error.h"
#include "engine/data/Json.h"
#include "engine/math/Random.h"

namespace Tavrin::Omber::Quest {

Engine::Json Wave::Serializer::Write(const Wave& wave) { return Engine::ToJson(wave.weightedEnemySet); }

Wave Wave::Serializer::Read(const Engine::Json& sets) {
    Wave wave;
    Engine::FromJson(sets, wave.weightedEnemySet);
    return wave;
}

Wave::Pick Wave::GetRandomEnemySetName(Engine::Random& random) const {
    if (weightedEnemySet.empty()) throw Engine::Exception("a wave has no enemies");
    std::int64_t weightSum = 0;
    for (const auto& [name, parameter] : weightedEnemySet) weightSum += parameter.weight;
    if (weightSum == 0) {
        const auto& [name, parameter] =
            *std::next(weightedEnemySet.begin(), random.Range(0, static_cast<int>(weightedEnemySet.size())));
        return {name, parameter.level};
    }
    const float target = random.Range(0.0f, 1.0f) * static_cast<float>(weightSum);
    float sum = 0;
    const std::pair<const std::string, WaveParameter>* last = nullptr;
    for (const auto& entry : weightedEnemySet) {
        if (entry.second.weight < 0) throw Engine::Exception("[Waves] Random value out of range.");
        if (entry.second.weight == 0) continue;
        last = &entry;
        sum += static_cast<float>(entry.second.weight);
        if (target < sum) break;
    }
    return {last->first, last->second.level};  // also where the chance was exactly 1
}

}  // namespace Tavrin::Omber::Quest
