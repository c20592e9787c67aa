/*
 * Works out what an action has changed by subtracting the player's present state from what the
 * server has answered. Totals and item counts go through Delta and the overloads of Deltas;
 * amounts that are differences already, such as DeltaItems or the reward of a quest, are taken as
 * they are. The constructors only read the player, so they have to run before the answer is
 * accepted into his state: afterwards the same subtraction would give 0.
 */
#include "data/analytics/EventRecords.h"

namespace Tavrin::Omber::Analytics {
namespace {

using Items = std::vector<ItemEntity>;

// The answered count is a new total: 7 where the player holds 5 gives 2, and 3 gives -2.
ItemEntity Delta(const IPlayer& player, const ItemEntity& item) {
    return {item.ItemId, item.ItemCount - player.GetItemCount(item.ItemId)};
}

// No list gives no deltas. Items whose count is unchanged stay in, with 0.
Items Deltas(const IPlayer& player, const std::optional<Items>& items) {
    Items deltas;
    for (const ItemEntity& item : items.value_or(Items())) deltas.push_back(Delta(player, item));
    return deltas;
}

// Leaves the counts alone. A pack that already holds differences must come through here and not
// through Deltas, which would subtract the player's counts from them.
Items ValuesOf(const ItemPack& pack) {
    Items items;
    for (const auto& [id, item] : pack) items.push_back(item);
    return items;
}

Items Deltas(const IPlayer& player, const std::optional<ItemPack>& pack) {
    return pack ? Deltas(player, ValuesOf(*pack)) : Items();
}

// Filled by position, so the order has to be that of CurrencyDelta's fields: they are all int, and
// a swapped pair would still compile.
CurrencyDelta Deltas(const IPlayer& player, const Backend::PlayerTotals& totals) {
    return {totals.Gem - player.Gem(), totals.Ring - player.Ring(), totals.Coin - player.Coin(),
            totals.Soul - player.Soul(), totals.Medal - player.Medal()};
}

// Expects newItems to be differences already; only currencies and experience are subtracted here.
// The old level is the player's, the new one the answer's.
RewardEventData Reward(const IPlayer& player, const Backend::PlayerTotals& totals, Items newItems) {
    return {std::move(newItems), Deltas(player, totals), totals.Exp - player.Exp(), player.Level(), totals.Level};
}

// QuestError has no word of its own and comes out as "other".
std::string_view MapToString(LeaveQuestResult result) {
    switch (result) {
        case LeaveQuestResult::QuestSuccess: return "success";
        case LeaveQuestResult::QuestFail: return "fail";
        case LeaveQuestResult::QuestQuit: return "quit";
        case LeaveQuestResult::None: return "none";
        default: return "other";
    }
}

}  // namespace

InAppPurchaseEventProperty::InAppPurchaseEventProperty(std::string transactionId, std::string productId,
                                                       std::string currency, double value, int deltaGem)
    : TransactionId(std::move(transactionId)),
      ProductId(std::move(productId)),
      Currency(std::move(currency)),
      Value(value),
      InGameCurrencyDelta{.GemDelta = deltaGem} {}

BuyItemEventProperty::BuyItemEventProperty(const IPlayer& player, std::string storeType,
                                           const Backend::BuyItemData& result, int shelfNo)
    : CurrencyDelta(Deltas(player, result)),
      ShelfNo(shelfNo),
      NewItems(Deltas(player, result.Items)),
      StoreType(std::move(storeType)) {
    // An item that stays at 5 has a delta of 0 and is dropped. The other records keep such items.
    std::erase_if(NewItems, [](const ItemEntity& item) { return item.ItemCount == 0; });
}

// The ids are the caller's, while the heroes come from the team in the answer.
EnterQuestEventProperty::EnterQuestEventProperty(const IPlayer&, const Backend::EnterQuestResult& result,
                                                 std::string questId, std::vector<std::string> heroIds)
    : QuestId(std::move(questId)), HeroIds(std::move(heroIds)) {
    for (const auto& place : result.Team) UpdatedHeroes.push_back(place->Hero);
}

// The answer's reward already says what was gained, so only the old level and the old heroes are
// asked of the player: 50 coins in the reward are a CoinDelta of 50. Gems and medals are reported
// as 0.
LeaveQuestEventProperty::LeaveQuestEventProperty(const IPlayer& player, std::string recordId,
                                                 const QuestStatistic& questStats, const Backend::LeaveQuestData& data,
                                                 const Backend::LeaveQuestMeta& meta)
    : QuestId(data.QuestId),
      RecordId(std::move(recordId)),
      Result(meta.Result),
      Action(MapToString(meta.Result)),
      Reward{.NewItems = data.Reward.DropItems,
             .CurrencyDelta = {0, data.Reward.Ring, data.Reward.Coin, data.Reward.Soul, 0},
             .ExpDelta = data.Reward.ExpPlayer,
             .OldLevel = player.Level(),
             .NewLevel = data.Level},
      UpdatedHeroes(data.Heroes.value_or(std::vector<std::shared_ptr<const HeroEntity>>())),
      OldHeroes(player.MyHeroes()),
      ExpHero(data.Reward.ExpHero),
      QuestStats(questStats) {}

LevelUpHeroEventProperty::LevelUpHeroEventProperty(const IPlayer& player, const Backend::LevelUpHeroResult& result,
                                                   const std::string& heroId)
    : CurrencyDelta{.SoulDelta = result.Soul - player.Soul()}, OldHeroLevel(0), UpdatedHero(result.Hero) {
    // Find gives a pointer to the pack's own pointer, hence the two steps to Level. Null leaves
    // the 0 set above.
    if (const auto* hero = player.MyHeroes().Find(heroId)) OldHeroLevel = (*hero)->Level;
}

// The answer holds totals: 700 coins where the player has 1000 give a CoinDelta of -300, and items
// used up are negative in the same way.
RankUpHeroEventProperty::RankUpHeroEventProperty(const IPlayer& player, const Backend::RankUpHeroResult& result,
                                                 std::string heroId)
    : HeroId(std::move(heroId)),
      CurrencyDelta{.CoinDelta = result.Coin - player.Coin()},
      UpdatedHero(result.Hero),
      UpdatedItems(Deltas(player, result.Items)) {}

// The function needs its namespace here, since the member Reward hides it. DeltaItems holds
// differences, so ValuesOf is enough.
ReadMailEventProperty::ReadMailEventProperty(const IPlayer& player, const Backend::ReadMailResult& result)
    : Reward(Analytics::Reward(player, result, ValuesOf(result.DeltaItems))) {}

RollGashaponEventProperty::RollGashaponEventProperty(const IPlayer& player, const Backend::RollGashaponResult& result,
                                                     std::string packId, bool isBigPack)
    : PackId(std::move(packId)),
      IsBigPack(isBigPack),
      Outcomes(result.Outcomes),
      CurrencyDelta{.GemDelta = result.Gem - player.Gem()} {
    // Without heroes in the answer NewHeroes stays empty; a null among them is passed over.
    if (!result.Heroes) return;
    for (const auto& hero : *result.Heroes) {
        if (hero) NewHeroes.Set(hero->HeroId, hero);
    }
}

// An answer without an item leaves a default ItemEntity, so ItemId is the field that names the
// item in either case.
SummonHeroEventProperty::SummonHeroEventProperty(const IPlayer& player, const Backend::SummonHeroResult& result,
                                                 std::string itemId)
    : ItemId(std::move(itemId)),
      UpdatedItem(result.Item ? Delta(player, *result.Item) : ItemEntity()),
      UpdatedHero(result.Hero) {}

CreateGuildEventProperty::CreateGuildEventProperty(const IPlayer& player, const Backend::CreateGuildResult& result)
    : GuildId(result.GuildId.value_or("")),
      CurrencyDelta{.RingDelta = result.Ring - player.Ring(), .CoinDelta = result.Coin - player.Coin()} {}

// Needs no player, because the answer names the amounts given: a DonateCoin of 100 is reported as
// 100, not as the -100 that a difference of totals would show.
DonateGuildEventProperty::DonateGuildEventProperty(std::string guildId, const Backend::DonateGuildResult& result)
    : GuildId(std::move(guildId)),
      CurrencyDelta{.RingDelta = result.DonateRing, .CoinDelta = result.DonateCoin},
      Prestige(result.Prestige) {}

ExchangeItemEventProperty::ExchangeItemEventProperty(const IPlayer& player, const Backend::ExchangeItemResult& result)
    : NewItems(Deltas(player, result.Items)),
      CurrencyDelta{.RingDelta = result.Ring - player.Ring(),
                    .CoinDelta = result.Coin - player.Coin(),
                    .SoulDelta = result.Soul - player.Soul()} {}

// Selling 3 of 5 puts an item with -3 into NewItems, next to the coins gained.
ExchangeItemEventProperty::ExchangeItemEventProperty(const IPlayer& player, const Backend::SellItemResult& result)
    : NewItems(Deltas(player, result.Items)), CurrencyDelta{.CoinDelta = result.Coin - player.Coin()} {}

CollectMissionRewardEventProperty::CollectMissionRewardEventProperty(const IPlayer& player, std::string missionId,
                                                                     const Backend::GetMissionRewardResult& result)
    : MissionId(std::move(missionId)), Reward(Analytics::Reward(player, result, ValuesOf(result.DeltaItems))) {}

// Items holds counts after the reward, unlike the DeltaItems of a mission, so it passes through
// Deltas before Reward takes it.
CollectPointEventRewardEventProperty::CollectPointEventRewardEventProperty(
    const IPlayer& player, std::string pointEventId, const Backend::GetPointEventRewardResult& result)
    : PointEventId(std::move(pointEventId)), Reward(Analytics::Reward(player, result, Deltas(player, result.Items))) {}

RefreshStoreEventProperty::RefreshStoreEventProperty(const IPlayer& player, const Backend::RefreshStoreData& result)
    : CurrencyDelta{.GemDelta = result.Gem - player.Gem(), .CoinDelta = result.Coin - player.Coin()} {}

RevivePlayerEventProperty::RevivePlayerEventProperty(const IPlayer& player, const Backend::RevivePlayerResult& result)
    : CurrencyDelta{.GemDelta = result.Gem - player.Gem()} {}

QuitGuildEventProperty::QuitGuildEventProperty(const Backend::QuitGuildResult& result)
    : GuildId(result.GuildId.value_or("")), Prestige(result.Prestige) {}

}  // namespace Tavrin::Omber::Analytics
