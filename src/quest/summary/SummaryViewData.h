#pragma once

#include <optional>
#include <string>

#include "data/design/HeroData.h"

namespace Tavrin::Omber {
struct HeroEntity;
}

namespace Tavrin::Omber::QuestSummary {

// What a quest has done for the player. A progress is a level and the part of the way to the next: 2.25.
struct PlayerSummaryViewData {
    using ExpTable = Engine::OrderedMap<int, int>;

    std::string PortraitKey;
    double OldLevelProgress = 0, NewLevelProgress = 0;
    int TotalExp = 0;  // gained

    static PlayerSummaryViewData FromPlayer(std::string portraitKey, const ExpTable& expTable, int oldPlayerLevel,
                                            int oldPlayerExp, int newPlayerLevel, int newPlayerExp);
};

// And for a hero of the team.
struct HeroSummaryViewData {
    double OldLevelProgress = 0, NewLevelProgress = 0;
    std::string SpriteKey, OffsetKey;
    int ExpChange = 0;
    bool IsMyHero = false;

    // None for an empty place, and for a hero whom the tables don't know. A skill set that they don't know leaves him
    // in the clothes of his rank.
    static std::optional<HeroSummaryViewData> FromHeroEntity(const HeroTable& heroTable, const HeroEntity& old,
                                                             const HeroEntity& neo, const std::string& skillSetId,
                                                             bool isMyHero);
};

}  // namespace Tavrin::Omber::QuestSummary
