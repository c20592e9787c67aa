#include "data/analytics/EventRecords.h"
#include "engine/crypto/Crypto.h"
#include "engine/crypto/Encoding.h"
#include "net/backend/BackendUser.h"

namespace Tavrin::Omber::Backend {

using Engine::ToJson;

// ---- Stores, summons and items --------------------------------------------------------------------------------------

Answer<GetStoreData> BackendUser::GetStore(const std::string& storeType) {
    return Ask<GetStoreData>(Post("/p/store", {{"storeType", storeType}}));
}

Answer<RefreshStoreData> BackendUser::RefreshStore(const std::string& storeType, int coin) {
    return Ask<RefreshStoreData>(Post("/p/store/refresh", {{"storeType", storeType}, {"coin", coin}}),
                                 Reported(&IAnalytics::LogRefreshStore));
}

Answer<BuyItemData> BackendUser::BuyItem(const std::string& storeType, int shelfNo) {
    return Ask<BuyItemData>(Post("/p/store/buy", {{"shelfNo", shelfNo}, {"storeType", storeType}}),
                            [=, this](const auto& answer) {
                                _analytics.LogBuyItem({_player, storeType, answer.Data, shelfNo});
                                _player.Accept(answer.Data);
                            });
}

Answer<GetGashaponPacksResult> BackendUser::GetGashaponPacks() {
    return Ask<GetGashaponPacksResult>(Post("/p/store/gashapons").Unhurried().WithoutRevision());
}

std::string BackendUser::NameOfDeal(std::string_view path, const std::map<std::string, int>& items) {
    Deal& deal = _unanswered[path];
    if (deal.items != items) deal = {items, Engine::ToHex(Engine::RandomBytes(12))};
    return deal.id;
}

void BackendUser::Settle(std::string_view path, const std::string& deal) {
    const auto known = _unanswered.find(path);
    if (known != _unanswered.end() && known->second.id == deal) _unanswered.erase(known);
}

Answer<RollGashaponResult> BackendUser::RollGashapon(const std::string& packId, bool isBigPack) {
    static constexpr std::string_view kPath = "/p/store/roll";
    const std::string id = NameOfDeal(kPath, {{packId, isBigPack ? 10 : 1}});
    return Ask<RollGashaponResult>(
        Post(kPath, {{"packId", packId}, {"isBigPack", isBigPack}, {"requestId", id}}),
        [this, id, report = Reported(&IAnalytics::LogRollGashapon, packId, isBigPack)](const auto& answer) {
            Settle(kPath, id);
            report(answer);
        });
}

Answer<GetInventoryResult> BackendUser::GetInventory() {
    return Ask<GetInventoryResult>(Post("/p/inventory"), Accepted());
}

template <class T, class Event>
Answer<T> BackendUser::GiveAway(std::string_view path, const std::map<std::string, int>& items,
                                void (IAnalytics::*log)(const Event&)) {
    const std::string id = NameOfDeal(path, items);
    return Ask<T>(Post(path, {{"items", ToJson(items)}, {"requestId", id}}), [this, path, log, id](const auto& answer) {
        Settle(path, id);
        Reported(log)(answer);
    });
}

Answer<ExchangeItemResult> BackendUser::ExchangeItem(const std::map<std::string, int>& items) {
    return GiveAway<ExchangeItemResult>("/p/item/exchange", items, &IAnalytics::LogExchangeItem);
}

Answer<SellItemResult> BackendUser::SellItem(const std::map<std::string, int>& items) {
    return GiveAway<SellItemResult>("/p/item/sell", items, &IAnalytics::LogSellItem);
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
