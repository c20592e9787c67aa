#pragma once

#include <optional>
#include <string>

#include "data/design/HeroData.h"

namespace Tavrin::Omber {
struct HeroEntity;
}

namespace Tavrin::Omber::GUI {

// What a card shows of a hero.
struct HeroViewData {
    std::string HeroId;
    bool Summoned = false;  // the player has him
    bool HasTip = false;
    BattleModel::StoneType Type = BattleModel::StoneType::None;
    int Level = 0, Rank = 0, Subrank = 0;
    std::string HeroNameKey;
    // Names of pictures: on cards, moving, where it stands, small with the whole body.
    std::string CardKey, RigKey, OffsetKey, ImageKey;
    std::string TotemMidKey, TotemKey;  // the second isn't drawn: nobody shows it
    int SoulStoneCount = 0, SoulStoneRequiredToSummon = 0;

    // Of a hero that somebody lends.
    bool ShowOwnerPlayerInfo = false;
    std::string OwnerPlayerName;
    int OwnerPlayerLevel = 0;

    // None for an empty place. Without a skill set, or with one that the tables don't know, he has that of his rank.
    static std::optional<HeroViewData> FromHeroEntity(const HeroTable& heroTable, const HeroEntity& hero,
                                                      std::string skillSetId);
    // Somebody who can be called, once there are keepsakes enough.
    static HeroViewData FromHeroRow(const HeroData& hero, int soulCount, int soulsRequiredToSummon);
};

}  // namespace Tavrin::Omber::GUI
