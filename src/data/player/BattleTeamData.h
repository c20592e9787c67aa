#pragma once

#include <string>
#include <vector>

#include "battle/model/core/BattleHeroData.h"

namespace Tavrin::Omber {

// The heroes that go into a battle.
struct BattleTeamData {
    std::vector<BattleModel::BattleHeroData> Battlers;
    std::vector<BattleModel::BattleHeroData> Assistants;
};

// One wave of enemies.
struct BattleWave {
    std::string EnemySetName;
    int EnemySetLevel = 0;

    void Fields(Engine::FieldVisitor& v) {
        v("EnemySetName", EnemySetName);
        v("EnemySetLevel", EnemySetLevel);
    }
};

}  // namespace Tavrin::Omber
