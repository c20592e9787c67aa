#pragma once

#include <string>
#include <string_view>

#include "data/player/BattleTeamData.h"
#include "engine/data/OrderedMap.h"

namespace Engine {
class Json;
class Random;
}  // namespace Engine

namespace Tavrin::Omber::Quest {

struct WaveParameter {
    int weight = 1;
    int level = 0;  // added to the levels of its enemies

    void Fields(Engine::FieldVisitor& v) {
        v("weight", weight);
        v("level", level);
    }
};

// The enemies of which a battle meets one set, by chance.
class Wave {
public:
    struct Pick {
        std::string EnemySetName;
        int Level = 0;
    };

    Engine::OrderedMap<std::string, WaveParameter> weightedEnemySet;

    Wave() = default;
    explicit Wave(const BattleWave& battleWave) {
        weightedEnemySet.Add(battleWave.EnemySetName, {.weight = 1, .level = battleWave.EnemySetLevel});
    }

    // {"wolves": {"weight": 3, "level": 5}, "foxes": {}}
    struct Serializer {
        static Engine::Json Write(const Wave& wave);
        static Wave Read(const Engine::Json& sets);
    };

    // As often as its weight says. Where nobody has any, everybody is as likely.
    Pick GetRandomEnemySetName(Engine::Random& random) const;
};

// The waves of a level, by their names.
class WaveSet {
public:
    Engine::OrderedMap<std::string, Wave> waves;

    WaveSet() = default;
    explicit WaveSet(const Engine::OrderedMap<std::string, BattleWave>& battleWaves) {
        for (const auto& [name, wave] : battleWaves) waves.Add(name, Wave(wave));
    }

    const Wave* GetEnemyGroup(std::string_view name) const { return waves.Find(name); }
};

}  // namespace Tavrin::Omber::Quest
