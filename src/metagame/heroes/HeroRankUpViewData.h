#pragma once

#include <string>
#include <vector>

#include "data/design/GameData.h"

namespace Tavrin::Omber {
class IPlayer;
}

namespace Tavrin::Omber::GUI {

struct HeroInformationViewData;

// A thing that a hero's next step takes.
struct RankUpItemViewData {
    std::string ItemNameKey, ItemDescriptionKey;  // terms
    std::string IconKey;
    int OwnedCount = 0, RequiredCount = 0;
};

// What a hero's next step in rank takes.
struct HeroRankUpViewData {
    std::string HeroId;
    bool IsEditable = false;  // the player's own hero, in a coat that she has
    int PlayerCoin = 0, RequiredCoin = 0;
    std::vector<RankUpItemViewData> RankUpItemData;

    // Of the step after the one that is shown; nothing for somebody else's hero.
    static HeroRankUpViewData Create(const HeroInformationViewData& hero, const IPlayer& player, const GameData& data);

    // Every step takes something.
    bool IsMaxRank() const { return RankUpItemData.empty(); }
    bool HasEnoughRankUpResources() const;
};

// What a step has changed: new minus old.
struct RankUpDifferenceData {
    int oldRank = 0;
    int rankDiff = 0, subrankDiff = 0, atkDiff = 0, hpDiff = 0, reviveDiff = 0;

    static RankUpDifferenceData Between(const HeroInformationViewData& before, const HeroInformationViewData& now);
};

}  // namespace Tavrin::Omber::GUI
