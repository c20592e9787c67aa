#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/data/AssetRef.h"

// Who is meant: a battler by its asset id, an actor of the level by its tag, or somebody who is called in later.
struct BattleCharacterName {
    enum class Type : std::int32_t { Asset = 0, Actor = 1, Summon = 2 };

    Type type = Type::Asset;
    std::string name;

    void Fields(Engine::FieldVisitor& v) {
        v("type", type);
        v("name", name);
    }
    friend bool operator==(const BattleCharacterName&, const BattleCharacterName&) = default;
};
const Engine::EnumTable& NamesOf(BattleCharacterName::Type);

// One enemy of a set, as it enters the battle.
struct EnemyCharacterData {
    BattleCharacterName character;
    bool disappearAfterDefeat = false;
    int initialCdBase = 0;
    int level = 0;
    float xOffset = 0, zOffset = 0;
    float initHpRatio = 0, initArmorRatio = 0;

    EnemyCharacterData() = default;
    EnemyCharacterData(std::string name, int initialCdBase, int level, float hpRatio, float armorRatio)
        : character{BattleCharacterName::Type::Asset, std::move(name)},
          initialCdBase(initialCdBase),
          level(level),
          initHpRatio(hpRatio),
          initArmorRatio(armorRatio) {}

    void Fields(Engine::FieldVisitor& v) {
        v("character", character);
        v("disappearAfterDefeat", disappearAfterDefeat);
        v("initialCdBase", initialCdBase);
        v("level", level);
        v("xOffset", xOffset);
        v("zOffset", zOffset);
        v("initHpRatio", initHpRatio);
        v("initArmorRatio", initArmorRatio);
    }
};

// The enemies of one battle.
struct EnemySetModel {
    std::vector<EnemyCharacterData> enemyList;

    void Fields(Engine::FieldVisitor& v) { v("enemyList", enemyList); }
};
class EnemySetAsset final : public Engine::Asset, public EnemySetModel {};

struct EnemySetName {
    std::string name;

    void Fields(Engine::FieldVisitor& v) { v("name", name); }
    friend bool operator==(const EnemySetName&, const EnemySetName&) = default;
};
