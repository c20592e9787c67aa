// Levels, ranks, keepsakes.

#include "data/backend/PlayerCalls.h"
#include "server/game/Calls.h"

namespace StandIn {

using namespace Tavrin::Omber;
using namespace Tavrin::Omber::Backend;

namespace {

// Asked for again under the same name, it was done already.
void DoOnce(Visit& visit, const std::string& requestId, Engine::FunctionRef<void()> change) {
    visit.Once<bool>("hero", requestId, [&] {
        change();
        return true;
    });
}

}  // namespace

void AddHeroCalls(Calls& calls) {
    calls.On([](Visit& visit, const LevelUpHero& wish) -> LevelUpHeroResult {
        HeroEntity hero = visit.Hero(wish.heroId);
        int used = 0;
        DoOnce(visit, wish.requestId, [&] {
            if (wish.exp < 0 || wish.exp > visit.state.Soul) throw Refusal("INSUFFICIENT_CURRENCY", "souls");
            used = visit.Raise(hero, wish.exp);
            visit.Pay(StoreCurrency::Soul, used);
            visit.Keep(hero);
        });
        return {visit.state.Soul, used, visit.state.MyHeroes.At(wish.heroId)};
    });

    calls.On([](Visit& visit, const RankUpHero& wish) -> RankUpHeroResult {
        const HeroEntity before = visit.Hero(wish.heroId);
        const HeroData& data = visit.world.data.Heroes.At(wish.heroId);
        DoOnce(visit, wish.requestId, [&] {
            HeroEntity hero = before;
            const bool isWhole = hero.Rank < ConstantData::MaxRank;
            if (!isWhole && hero.Subrank >= ConstantData::MaxSubRank) {
                throw Refusal("INVALID_ARGUMENT", "no higher rank");
            }
            visit.Pay(StoreCurrency::Coin, data.GetCoinsForNextRank(hero));
            for (const auto& [item, count] : data.GetItemsForNextRank(hero)) visit.Take(item, count);
            visit.SetRank(hero, isWhole ? hero.Rank + 1 : hero.Rank, isWhole ? 0 : hero.Subrank + 1);
            visit.Count("heroRankUps");
            visit.Keep(hero);
        });
        std::vector<ItemEntity> left;
        for (const std::string& item : visit.world.data.ItemsForRankUp) left.emplace_back(item, visit.Owned(item));
        return {visit.state.Coin, visit.state.MyHeroes.At(wish.heroId), left, visit.state.Parties,
                visit.state.AvatarIds};
    });

    // Whoever asks for a hero that he has already had no answer the first time.
    calls.On([](Visit& visit, const SummonHero& wish) -> SummonHeroResult {
        const std::string& item = wish.itemId;
        const ItemData* keepsake = visit.world.data.Items.Find(item);
        if (!keepsake || keepsake->Category != ItemCategory::Mineral) {
            throw Refusal("INVALID_ARGUMENT", item + " calls nobody");
        }
        const std::string id = std::to_string(keepsake->EffectValue);
        const auto* known = visit.state.MyHeroes.Find(id);
        if (!known) {
            const HeroEntity hero = visit.NewHero(id, 0);
            visit.Take(item, visit.KeepsakesFor(hero.Rank));
            visit.Count("heroesCalled");
            visit.Keep(hero);
            known = visit.state.MyHeroes.Find(id);
        }
        return {ItemEntity(item, visit.Owned(item)), *known};
    });
}

}  // namespace StandIn
