#pragma once

#include <string>

#include "battle/model/core/StoneType.h"

namespace BattleModel {

// The values with which a hero, or an enemy at level 1, enters a battle.
struct BattleHeroData {
    static constexpr const char* NOBODY = "h0000s0";  // an empty place

    std::string AssetId = NOBODY;
    int Atk = 0;
    int Hp = 0;
    int Armor = 0;
    int Revive = 0;
    StoneType Type = StoneType::None;
    bool IsOverrideData = false;  // without it, a hero keeps the authored values

    BattleHeroData() = default;
    BattleHeroData(std::string assetId, int atk, int hp, int armor, int revive, StoneType type)
        : AssetId(std::move(assetId)),
          Atk(atk),
          Hp(hp),
          Armor(armor),
          Revive(revive),
          Type(type),
          IsOverrideData(true) {}

    void Fields(FieldVisitor& v) {
        v("AssetId", AssetId);
        v("Atk", Atk);
        v("Hp", Hp);
        v("Armor", Armor);
        v("Revive", Revive);
        v("Type", Type);
        v("IsOverrideData", IsOverrideData);
    }
};

}  // namespace BattleModel
