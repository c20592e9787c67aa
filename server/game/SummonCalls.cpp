// Packs and rolls.

#include "data/backend/SummonCalls.h"
#include "server/game/Calls.h"

namespace StandIn {

using namespace Tavrin::Omber;
using namespace Tavrin::Omber::Backend;

namespace {

constexpr const char* kFirstPack = "1";
constexpr const char* kFirstRollFlag = "tutorialSummon";

GashaponPackInfo InfoOf(const Visit& visit, const PackPlan& plan) {
    const auto rolls = visit.player.rolls.find(plan.id);
    const QuestEntity* key = visit.state.MyQuests.Find(plan.after);
    const Season::Times times = plan.season.At(visit.now);
    GashaponPackInfo info;
    info.Id = plan.id;
    info.Order = plan.order;
    info.Type = plan.type;
    info.RollCount = rolls == visit.player.rolls.end() ? 0 : rolls->second;
    info.MaxLimit = plan.limit;
    info.IsLock = !plan.after.empty() && (!key || key->WinCount == 0);
    info.Banner = plan.banner;
    info.Background = plan.background;
    info.BeginTime = times.begin;
    info.EndTime = times.end;
    return info;
}

// One roll. Somebody new comes himself; somebody known comes in a higher rank, or leaves keepsakes.
void Roll(Visit& visit, const PackPlan& plan, RollGashaponResult& result) {
    const GameData& data = visit.world.data;
    const PackPlan::Odds& odds = Pick(visit.Dice(), plan.odds);
    std::vector<std::string> heroes = odds.heroes;
    if (heroes.empty()) {
        for (const auto& [id, hero] : data.Heroes) {
            if (hero.Enable && !hero.Empty && hero.InitRank <= odds.rank) heroes.push_back(id);
        }
    }
    const std::string id = heroes.at(static_cast<std::size_t>(visit.Dice().Range(0, static_cast<int>(heroes.size()))));
    const int rank = std::max(odds.rank, data.Heroes.At(id).InitRank);

    GashaponOutcome outcome{GashaponEffect::AddItem, data.HeroIdToItemId.At(id), visit.KeepsakesFor(rank), id, rank};
    int keepsakes = outcome.ItemCount;
    const auto* known = visit.state.MyHeroes.Find(id);
    if (!known) {
        outcome.Effect = GashaponEffect::NewHero;
        visit.Keep(visit.NewHero(id, rank));
        keepsakes = 0;
    } else if ((*known)->Rank < rank) {
        outcome.Effect = GashaponEffect::UpgradeHero;
        HeroEntity hero = **known;
        keepsakes = hero.Rank < 2 ? 0 : visit.KeepsakesFor(hero.Rank);  // for what he was
        visit.SetRank(hero, rank, 0);
        visit.Keep(hero);
    }
    if (keepsakes > 0) visit.Give({{outcome.ItemId, keepsakes}});
    visit.Count("heroesCalled");
    result.Outcomes.push_back(outcome);
}

void RollTimes(Visit& visit, const PackPlan& plan, int times, RollGashaponResult& result) {
    for (int i = 0; i < times; ++i) Roll(visit, plan, result);
}

// The present state of all that the rolls have touched.
void FillChanged(const Visit& visit, RollGashaponResult& result) {
    ItemPack items;
    HeroPack heroes;
    for (const GashaponOutcome& outcome : result.Outcomes) {
        heroes.Set(outcome.HeroId, visit.state.MyHeroes.At(outcome.HeroId));
        if (const ItemEntity* owned = visit.state.OwnedItems.Find(outcome.ItemId)) items.Set(outcome.ItemId, *owned);
    }
    result.Heroes.emplace();
    for (const auto& [id, hero] : heroes) result.Heroes->push_back(hero);
    result.Items.emplace();
    for (const auto& [id, item] : items) result.Items->push_back(item);
    visit.FillGems(result);
    result.Parties = visit.state.Parties;
    result.AvatarIds = visit.state.AvatarIds;
}

const PackPlan& PlanOf(const Visit& visit, const std::string& id) {
    const auto plan = std::ranges::find(visit.world.packs, id, &PackPlan::id);
    if (plan == visit.world.packs.end()) throw Refusal("INVALID_ARGUMENT", "there is no pack " + id);
    return *plan;
}

// Players read the price in their tables: whoever has older ones than the server may have read another.
void CheckPriceIsKnown(const Visit& visit) {
    const std::string& known = visit.revision;
    if (!known.empty() && known != std::to_string(visit.world.data.RevisionID)) throw Refusal("PRICE_CHANGED");
}

RollGashaponResult Paid(Visit& visit, const PackPlan& plan, int times) {
    const GashaponPackInfo info = InfoOf(visit, plan);
    if (info.IsLock || !plan.season.At(visit.now).Has(visit.now)) throw Refusal("GASHAPON_PACK_LOCKED");
    if (plan.limit > 0 && info.RollCount + times > plan.limit) throw Refusal("ROLL_LIMITED");
    visit.Pay(StoreCurrency::Gem, visit.world.data.Constants.GemForGashapon() * times);

    RollGashaponResult result;
    RollTimes(visit, plan, times, result);
    int& rolls = visit.player.rolls[plan.id];
    rolls += times;
    result.IsReachMaxLimit = plan.limit > 0 && rolls >= plan.limit;
    return result;
}

}  // namespace

void AddSummonCalls(Calls& calls) {
    calls.On([](Visit& visit, const GetGashaponPacks&) {
        GetGashaponPacksResult result;
        for (const PackPlan& plan : visit.world.packs) {
            if (plan.season.At(visit.now).Has(visit.now)) result.GashaponPacks.push_back(InfoOf(visit, plan));
        }
        return result;
    });

    // Asked for again, a roll isn't paid for twice.
    calls.On([](Visit& visit, const RollGashapon& wish) {
        auto result = visit.Once<RollGashaponResult>("roll", wish.requestId, [&] {
            CheckPriceIsKnown(visit);
            return Paid(visit, PlanOf(visit, wish.packId), wish.isBigPack ? 10 : 1);
        });
        FillChanged(visit, result);
        return result;
    });

    // The first roll is a gift. Asked for again, it brings the same heroes.
    calls.On([](Visit& visit, const TutorialSummon&) {
        TutorialSummonResult result = visit.Once<TutorialSummonResult>(kFirstRollFlag, [&] {
            TutorialSummonResult first;
            RollTimes(visit, PlanOf(visit, kFirstPack), 1, first);
            visit.state.TutorialFlags.push_back(kFirstRollFlag);
            return first;
        });
        FillChanged(visit, result);
        result.TutorialFlags = visit.state.TutorialFlags;
        return result;
    });
}

}  // namespace StandIn
