#include "ui/shell/TipPresenter.h"

#include <algorithm>

#include "data/player/IPlayer.h"
#include "data/player/LevelSelectInfo.h"
#include "data/player/LocalStorage.h"
#include "data/player/ResonateModel.h"

namespace Tavrin::Omber::GUI {

bool TipPresenter::CheckStoreTipStatus() const { return !_sources.storeLocalStorage.HasReadAllStores(); }
bool TipPresenter::CheckSummonTipStatus() const { return !_sources.summonStorage.HasReadSummonPage(); }
bool TipPresenter::CheckGuildTipStatus() const { return !_sources.guildStorage.HasReadGuild(); }

bool TipPresenter::CheckCharacterTipStatus() const {
    return std::ranges::any_of(_sources.player.MyHeroes(),
                               [&](const auto& hero) { return HasResonateTip(hero.first); });
}

bool TipPresenter::CheckChapterTipStatus(ChapterCategory category) const {
    const auto chapters = _sources.levelSelectInfo.GetTipChapters();
    const auto* const unseen = chapters.Find(category);
    return unseen && !unseen->empty();
}

bool TipPresenter::HasResonateTip(const std::string& heroId) const {
    const IResonateModel& known = _sources.resonateModel;
    return CanRankUp(heroId) &&
           (!known.ContainsInResonateReadList(heroId) || known.ContainsInLastNotRankUpList(heroId));
}

bool TipPresenter::CanRankUp(const std::string& heroId) const {
    static constexpr int kRankOfSubranks = 5;  // from here on there are steps within the rank

    const IPlayer& player = _sources.player;
    const auto* const owned = player.MyHeroes().Find(heroId);
    const HeroData* const hero = _sources.heroTable.Find(heroId);
    if (!owned || !hero) return false;

    const int rank = (*owned)->Rank, subrank = (*owned)->Subrank;
    const int rankCount = static_cast<int>(hero->Ranks.size());
    if (rank > rankCount) return false;
    const auto* const steps = hero->Ranks.Find(std::min(rank + 1, rankCount));
    if (!steps) return false;
    const int stepCount = static_cast<int>(steps->size());
    if (rank == rankCount && stepCount == subrank + 1) return false;

    const auto* const step = steps->Find(rank < kRankOfSubranks ? 0 : std::min(subrank + 1, stepCount - 1));
    if (!step || player.Coin() < step->Coin) return false;
    return std::ranges::all_of(step->RankUpItems,
                               [&](const auto& item) { return player.HasItem(item.first, item.second); });
}

}  // namespace Tavrin::Omber::GUI
