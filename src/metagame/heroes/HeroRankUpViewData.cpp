#include "metagame/heroes/HeroRankUpViewData.h"

#include <algorithm>

#include "data/player/IPlayer.h"
#include "metagame/heroes/HeroInformationViewData.h"

namespace Tavrin::Omber::GUI {
namespace {

const HeroData::RankData* NextStep(const HeroData& design, const HeroEntity& hero,
                                   const HeroInformationViewData& shown) {
    int rank = hero.Rank, subrank = hero.Subrank;
    if (rank < ConstantData::MaxRank && rank <= shown.Rank) {
        ++rank;
        subrank = 0;
    } else if (subrank < ConstantData::MaxSubRank && subrank <= shown.Subrank) {
        ++subrank;
    } else {
        return nullptr;
    }
    const auto* const steps = design.Ranks.Find(rank);
    return steps ? steps->Find(subrank) : nullptr;
}

}  // namespace

HeroRankUpViewData HeroRankUpViewData::Create(const HeroInformationViewData& hero, const IPlayer& player,
                                              const GameData& data) {
    HeroRankUpViewData next{.HeroId = hero.HeroId, .PlayerCoin = player.Coin()};
    const auto* const owned = player.MyHeroes().Find(hero.HeroId);
    next.IsEditable = !hero.ReadOnlyMode && owned;
    if (!next.IsEditable) return next;
    const HeroData::RankData* const step = NextStep(data.Heroes.At(hero.HeroId), **owned, hero);
    if (!step) return next;
    next.RequiredCoin = step->Coin;
    for (const auto& [id, count] : step->RankUpItems) {
        const ItemData* const item = data.Items.Find(id);
        next.RankUpItemData.push_back({"Item/item_name_" + id, "Item/item_description_" + id,
                                       item ? item->IconKey : std::string(), player.GetItemCount(id), count});
    }
    return next;
}

bool HeroRankUpViewData::HasEnoughRankUpResources() const {
    return !IsMaxRank() && PlayerCoin >= RequiredCoin &&
           std::ranges::all_of(RankUpItemData, [](const auto& item) { return item.OwnedCount >= item.RequiredCount; });
}

RankUpDifferenceData RankUpDifferenceData::Between(const HeroInformationViewData& before,
                                                   const HeroInformationViewData& now) {
    return {.oldRank = before.Rank,
            .rankDiff = now.Rank - before.Rank,
            .subrankDiff = now.Subrank - before.Subrank,
            .atkDiff = now.Atk - before.Atk,
            .hpDiff = now.Hp - before.Hp,
            .reviveDiff = now.Revive - before.Revive};
}

}  // namespace Tavrin::Omber::GUI
