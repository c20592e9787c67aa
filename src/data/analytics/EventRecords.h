/*
 * Gathers, for each kind of action, the values worth reporting into a record with public fields. A
 * constructor typically takes the player, the server's answer and whatever the caller alone knows,
 * such as an id, and has done all its work when it returns. CurrencyDelta and RewardEventData are
 * the parts that several records share. The records hold their own strings and lists, while heroes
 * are shared with whoever else points to them. A finished record is handed to the matching method
 * of IAnalytics.
 */
#pragma once

// What the game reports of the player's actions. Each record is made while the player's state is still the one from
// before the action, so that it can say what has changed. Making one never fails.

#include <memory>
#include <string>
#include <vector>

#include "data/backend/Call.h"
#include "data/backend/GuildCalls.h"
#include "data/backend/Mail.h"
#include "data/backend/MissionCalls.h"
#include "data/backend/PlayerCalls.h"
#include "data/backend/QuestCalls.h"
#include "data/backend/StoreCalls.h"
#include "data/backend/SummonCalls.h"
#include "data/player/IPlayer.h"

namespace Tavrin::Omber::Analytics {

// Above 0 for what the player gains and below 0 for what he pays, except in
// DonateGuildEventProperty. A currency that a record doesn't set stays 0, so 0 may also mean that
// it wasn't looked at. Some code fills this by position: keep the order of the fields.
struct CurrencyDelta {
    int GemDelta = 0;
    int RingDelta = 0;
    int CoinDelta = 0;
    int SoulDelta = 0;
    int MedalDelta = 0;

    friend bool operator==(const CurrencyDelta&, const CurrencyDelta&) = default;
};

// An aggregate without a constructor, filled by name or by position. Its items are differences, or
// gains as answered, and not new counts.
struct RewardEventData {
    std::vector<ItemEntity> NewItems;
    // The type is written with its namespace because the field has the same name and would
    // otherwise change what the name means within the struct.
    Analytics::CurrencyDelta CurrencyDelta;
    int ExpDelta = 0;
    int OldLevel = 0;
    int NewLevel = 0;
};

// Depends on neither player nor answer: the caller says how many gems the purchase brings, and the
// other currencies stay 0.
struct InAppPurchaseEventProperty {
    InAppPurchaseEventProperty(std::string transactionId, std::string productId, std::string currency, double value,
                               int deltaGem);

    std::string TransactionId;
    std::string ProductId;
    std::string Currency;
    double Value;
    CurrencyDelta InGameCurrencyDelta;
};

struct BuyItemEventProperty {
    BuyItemEventProperty(const IPlayer& player, std::string storeType, const Backend::BuyItemData& result, int shelfNo);

    Analytics::CurrencyDelta CurrencyDelta;
    int ShelfNo;
    std::vector<ItemEntity> NewItems;  // those whose count has changed
    std::string StoreType;
};

struct EnterQuestEventProperty {
    EnterQuestEventProperty(const IPlayer& player, const Backend::EnterQuestResult& result, std::string questId,
                            std::vector<std::string> heroIds);

    std::string QuestId;
    std::vector<std::string> HeroIds;  // empty texts for empty places
    // As the server answered them, in the order of the team's places.
    std::vector<std::shared_ptr<const HeroEntity>> UpdatedHeroes;
};

// Carries the heroes from before and after the quest, so that a reader can compare them without
// the player's state.
struct LeaveQuestEventProperty {
    LeaveQuestEventProperty(const IPlayer& player, std::string recordId, const QuestStatistic& questStats,
                            const Backend::LeaveQuestData& data, const Backend::LeaveQuestMeta& meta);

    std::string QuestId;
    std::string RecordId;
    LeaveQuestResult Result;
    std::string Action;  // the result in a word
    RewardEventData Reward;
    // Empty when the answer names no heroes.
    std::vector<std::shared_ptr<const HeroEntity>> UpdatedHeroes;
    // All heroes of the player before the answer, not only those who took part.
    HeroPack OldHeroes;
    // Taken from the answer's reward, like the experience in Reward.
    int ExpHero;
    QuestStatistic QuestStats;
};

// The new level is in UpdatedHero, so a rise from 4 to 5 shows as 4 here and 5 there.
struct LevelUpHeroEventProperty {
    LevelUpHeroEventProperty(const IPlayer& player, const Backend::LevelUpHeroResult& result,
                             const std::string& heroId);

    Analytics::CurrencyDelta CurrencyDelta;
    int OldHeroLevel;  // 0 for a hero that the player didn't own
    std::shared_ptr<const HeroEntity> UpdatedHero;
};

// Reads the player's state and the answer's meta part only. Nothing is subtracted, since a login
// has no earlier state to compare with.
struct LoginEventProperty {
    LoginEventProperty(const PlayerState& playerState, const Backend::LoginMeta& meta)
        : Prestige(playerState.Prestige), FirstLogin(meta.FirstLogin) {}

    int Prestige;
    bool FirstLogin;
};

struct RankUpHeroEventProperty {
    RankUpHeroEventProperty(const IPlayer& player, const Backend::RankUpHeroResult& result, std::string heroId);

    std::string HeroId;
    Analytics::CurrencyDelta CurrencyDelta;
    std::shared_ptr<const HeroEntity> UpdatedHero;
    // Differences, in spite of the name: below 0 for what the rise in rank has used up.
    std::vector<ItemEntity> UpdatedItems;
};

struct ReadMailEventProperty {
    ReadMailEventProperty(const IPlayer& player, const Backend::ReadMailResult& result);

    RewardEventData Reward;
};

struct RollGashaponEventProperty {
    RollGashaponEventProperty(const IPlayer& player, const Backend::RollGashaponResult& result, std::string packId,
                              bool isBigPack);

    std::string PackId;
    bool IsBigPack;
    // Everything that was drawn, as answered; NewHeroes holds only the heroes that the answer
    // brings, by id.
    std::vector<Backend::GashaponOutcome> Outcomes;
    HeroPack NewHeroes;
    Analytics::CurrencyDelta CurrencyDelta;
};

struct SummonHeroEventProperty {
    SummonHeroEventProperty(const IPlayer& player, const Backend::SummonHeroResult& result, std::string itemId);

    std::string ItemId;
    // Its count is a difference too: -1 when one of the items was used.
    ItemEntity UpdatedItem;
    std::shared_ptr<const HeroEntity> UpdatedHero;
};

// Has no constructor, so the caller fills in both fields. Level has no default and must be given.
struct LevelUpGuildEventProperty {
    std::string GuildId;
    int Level;
};

struct CreateGuildEventProperty {
    CreateGuildEventProperty(const IPlayer& player, const Backend::CreateGuildResult& result);

    // Empty if the answer has no guild id.
    std::string GuildId;
    Analytics::CurrencyDelta CurrencyDelta;
};

struct DonateGuildEventProperty {
    DonateGuildEventProperty(std::string guildId, const Backend::DonateGuildResult& result);

    std::string GuildId;
    Analytics::CurrencyDelta CurrencyDelta;  // what was given
    int Prestige;
};

// An exchange, or a sale.
struct ExchangeItemEventProperty {
    // The two answers differ in what they total: an exchange sets rings, coins and souls, a sale
    // only coins. Both make the same record, so the method that logs it has to tell them apart.
    ExchangeItemEventProperty(const IPlayer& player, const Backend::ExchangeItemResult& result);
    ExchangeItemEventProperty(const IPlayer& player, const Backend::SellItemResult& result);

    std::vector<ItemEntity> NewItems;
    Analytics::CurrencyDelta CurrencyDelta;
};

struct CollectMissionRewardEventProperty {
    CollectMissionRewardEventProperty(const IPlayer& player, std::string missionId,
                                      const Backend::GetMissionRewardResult& result);

    std::string MissionId;
    RewardEventData Reward;
};

// Same shape as the record of a mission; the constructors differ in how they come by the items.
struct CollectPointEventRewardEventProperty {
    CollectPointEventRewardEventProperty(const IPlayer& player, std::string pointEventId,
                                         const Backend::GetPointEventRewardResult& result);

    std::string PointEventId;
    RewardEventData Reward;
};

struct RefreshStoreEventProperty {
    RefreshStoreEventProperty(const IPlayer& player, const Backend::RefreshStoreData& result);

    // Only gems and coins are set here.
    Analytics::CurrencyDelta CurrencyDelta;
};

struct RevivePlayerEventProperty {
    RevivePlayerEventProperty(const IPlayer& player, const Backend::RevivePlayerResult& result);

    Analytics::CurrencyDelta CurrencyDelta;
};

struct QuitGuildEventProperty {
    explicit QuitGuildEventProperty(const Backend::QuitGuildResult& result);

    std::string GuildId;
    // The prestige after leaving, as answered, not the loss.
    int Prestige;
};

}  // namespace Tavrin::Omber::Analytics
