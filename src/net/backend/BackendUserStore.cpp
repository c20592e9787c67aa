#include "data/analytics/EventRecords.h"
#include "engine/crypto/Crypto.h"
#include "engine/crypto/Encoding.h"
#include "net/backend/BackendUser.h"

namespace Tavrin::Omber::Backend {

using Engine::ToJson;

// ---- Stores, summons and items --------------------------------------------------------------------------------------

Answer<GetStoreData> BackendUser::GetStore(const std::string& storeType) {
    return Ask<GetStoreData>(Post("/p/store", {{"storeType", storeType}}), Showing(storeType, Nothing()));
}

Answer<RefreshStoreData> BackendUser::RefreshStore(const std::string& storeType, int coin) {
    return AskOnce<RefreshStoreData>(Post("/p/store/refresh", {{"storeType", storeType}, {"coin", coin}}), storeType,
                                     Showing(storeType, Reported(&IAnalytics::LogRefreshStore)));
}

// Another device may have asked for new goods. Whoever says what he has seen, and for how much, gets nothing else.
Answer<BuyItemData> BackendUser::BuyItem(const std::string& storeType, int shelfNo) {
    Engine::Json::Object wish{{"shelfNo", shelfNo}, {"storeType", storeType}};
    const std::vector<StoreItem>& goods = _goods[storeType];
    if (const auto seen = std::ranges::find(goods, shelfNo, &StoreItem::ShelfNo); seen != goods.end()) {
        wish.push_back({"itemId", seen->ItemId});
        wish.push_back({"price", seen->Price});
    }
    return Ask<BuyItemData>(Post("/p/store/buy", std::move(wish)), Showing(storeType, [=, this](const auto& answer) {
                                _analytics.LogBuyItem({_player, storeType, answer.Data, shelfNo});
                                _player.Accept(answer.Data);
                            }));
}

Answer<GetGashaponPacksResult> BackendUser::GetGashaponPacks() {
    return Ask<GetGashaponPacksResult>(Post("/p/store/gashapons").Unhurried().WithoutRevision());
}

Answer<RollGashaponResult> BackendUser::RollGashapon(const std::string& packId, bool isBigPack) {
    return AskOnce<RollGashaponResult>(Post("/p/store/roll", {{"packId", packId}, {"isBigPack", isBigPack}}),
                                       packId + (isBigPack ? " ten" : " one"),
                                       Reported(&IAnalytics::LogRollGashapon, packId, isBigPack));
}

Answer<GetInventoryResult> BackendUser::GetInventory() {
    return Ask<GetInventoryResult>(Post("/p/inventory"), Accepted());
}

const std::string& BackendUser::NameOf(std::string_view path, const std::string& wish) {
    Deal& deal = _unanswered[path];
    if (deal.wish != wish) deal = {wish, Engine::ToHex(Engine::RandomBytes(12))};
    return deal.name;
}

void BackendUser::Forget(std::string_view path, const std::string& name) {
    const auto known = _unanswered.find(path);
    if (known != _unanswered.end() && known->second.name == name) _unanswered.erase(known);
}

Answer<ExchangeItemResult> BackendUser::ExchangeItem(const std::map<std::string, int>& items) {
    const Engine::Json wish = ToJson(items);
    return AskOnce<ExchangeItemResult>(Post("/p/item/exchange", {{"items", wish}}), wish.ToText(),
                                       Reported(&IAnalytics::LogExchangeItem));
}

Answer<SellItemResult> BackendUser::SellItem(const std::map<std::string, int>& items) {
    const Engine::Json wish = ToJson(items);
    return AskOnce<SellItemResult>(Post("/p/item/sell", {{"items", wish}}), wish.ToText(),
                                   Reported(&IAnalytics::LogSellItem));
}

Answer<IAPListData> BackendUser::GetIAPList() { return Ask<IAPListData>(Post("/iap/list")); }
Answer<IAPBuyData> BackendUser::IAPBuy(const std::string& transaction, const std::string& signature) {
    return Ask<IAPBuyData>(Post("/iap/buy", {{"transaction", transaction}, {"transaction_signature", signature}}),
                           [this](auto& answer) {
                               answer.Data.DeltaGem = answer.Data.Gem - _player.Gem();
                               _player.Accept(answer.Data);
                           });
}

// ---- Mail, missions and events --------------------------------------------------------------------------------------

Answer<GetMailResult> BackendUser::GetMails() { return Ask<GetMailResult>(Post("/p/mails").WithoutRevision()); }
Answer<ReadMailResult, ReadMailMeta> BackendUser::ReadMail(const std::vector<std::string>& mailIds) {
    return Ask<ReadMailResult, ReadMailMeta>(Post("/p/mails/read", {{"readMsgIds", ToJson(mailIds)}}),
                                             Reported(&IAnalytics::LogReadMail));
}

Answer<GetMissionResult> BackendUser::GetMissions() {
    return Ask<GetMissionResult>(Post("/p/missions").WithoutRevision());
}

Answer<GetMissionRewardResult> BackendUser::GetMissionReward(const std::string& category,
                                                             const std::string& missionId) {
    return Ask<GetMissionRewardResult>(Post("/p/mission/reward", {{"category", category}, {"missionId", missionId}}),
                                       [=, this](const auto& answer) {
                                           _analytics.LogCollectMissionReward({_player, missionId, answer.Data});
                                           _player.Accept(answer.Data);
                                       });
}

Answer<GetPointEventStatusResult> BackendUser::GetPointEventStatus(const std::string& rewardGroupId) {
    return Ask<GetPointEventStatusResult>(Post("/p/point_events", {{"rewardGroupId", rewardGroupId}}));
}

Answer<GetPointEventRewardResult> BackendUser::GetPointEventReward(const std::string& pointEventId) {
    return Ask<GetPointEventRewardResult>(
        Post("/p/point_event/reward", {{"pointEventId", pointEventId}}), [=, this](const auto& answer) {
            _analytics.LogCollectPointEventReward({_player, pointEventId, answer.Data});
            _player.Accept(answer.Data);
        });
}

Answer<EventDataList> BackendUser::GetEventList(const std::string& category) {
    return Ask<EventDataList>(Post("/p/events", {{"category", category}}));
}

Answer<BannerDataList> BackendUser::GetBannerList() { return Ask<BannerDataList>(Get("/p/banners")); }
}  // namespace Tavrin::Omber::Backend
