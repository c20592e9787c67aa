/*
 * Sends what the player does with stores, summons, items, mail, missions and events. Many methods
 * just fill a call for Ask; the others add a step that logs the answer or completes it while the
 * player's old state is still there to compare with. BuyItem also looks into _goods, kept by store
 * type, and chooses its call by what it finds there.
 */
#include "data/analytics/EventRecords.h"
#include "data/backend/EventData.h"
#include "data/backend/Mail.h"
#include "data/backend/MissionCalls.h"
#include "data/backend/PlayerCalls.h"
#include "data/backend/StoreCalls.h"
#include "data/backend/SummonCalls.h"
#include "net/backend/BackendUser.h"

namespace Tavrin::Omber::Backend {

// ---- Stores, summons and items -------------------------------------------------------------------------------------

Answer<GetStoreData> BackendUser::GetStore(const std::string& storeType) {
    return Ask(Backend::GetStore{storeType}, Showing(storeType));
}

Answer<RefreshStoreData> BackendUser::RefreshStore(const std::string& storeType, int coin) {
    // Ask takes a single step, so the logging step goes inside the one that Showing makes.
    return Ask(Backend::RefreshStore{storeType, coin}, Showing(storeType, Reported(&IAnalytics::LogRefreshStore)));
}

// Another device may have asked for new goods. Whoever says what he has seen, and for how much, gets nothing else.
Answer<BuyItemData> BackendUser::BuyItem(const std::string& storeType, int shelfNo) {
    const auto show = Showing(storeType, [=, this](const auto& answer) {
        _analytics.LogBuyItem({_player, storeType, answer.Data, shelfNo});
    });
    // For a store type not seen yet, operator[] adds an empty list, and the search below finds
    // nothing.
    const std::vector<StoreItem>& goods = _goods[storeType];
    // Goes by the shelf's number, not by the place in the list; with two of the same number the
    // first counts.
    const auto seen = std::ranges::find(goods, shelfNo, &StoreItem::ShelfNo);
    if (seen == goods.end()) return Ask(Backend::BuyItem{shelfNo, storeType}, show);
    // If shelf 3 was seen with an item at 200, the call says shelf 3, that item and 200, even if
    // the server has other goods there by now.
    return Ask(BuySeenItem{{shelfNo, storeType}, seen->ItemId, seen->Price}, show);
}

Answer<GetGashaponPacksResult> BackendUser::GetGashaponPacks() { return Ask(Backend::GetGashaponPacks()); }

Answer<RollGashaponResult> BackendUser::RollGashapon(const std::string& packId, bool isBigPack) {
    return Ask(Backend::RollGashapon{packId, isBigPack}, Reported(&IAnalytics::LogRollGashapon, packId, isBigPack));
}

Answer<GetInventoryResult> BackendUser::GetInventory() { return Ask(Backend::GetInventory()); }

Answer<ExchangeItemResult> BackendUser::ExchangeItem(const std::map<std::string, int>& items) {
    return Ask(Backend::ExchangeItem{{items}}, Reported(&IAnalytics::LogExchangeItem));
}

Answer<SellItemResult> BackendUser::SellItem(const std::map<std::string, int>& items) {
    return Ask(Backend::SellItem{{items}}, Reported(&IAnalytics::LogSellItem));
}

Answer<IAPListData> BackendUser::GetIAPList() { return Ask(Backend::GetIAPList()); }

Answer<IAPBuyData> BackendUser::IAPBuy(const std::string& transaction, const std::string& signature) {
    // DeltaGem has to be worked out in the step, before the state takes over the new count: with
    // 120 gems held and 620 in the answer it is 500. Afterwards both sides would be 620 and the
    // difference 0.
    return Ask(Backend::IAPBuy{transaction, signature},
               [this](auto& answer) { answer.Data.DeltaGem = answer.Data.Gem - _player.Gem(); });
}

// ---- Mail, missions and events -------------------------------------------------------------------------------------

Answer<GetMailResult> BackendUser::GetMails() { return Ask(Backend::GetMails()); }

Answer<ReadMailResult, ReadMailMeta> BackendUser::ReadMail(const std::vector<std::string>& mailIds) {
    return Ask(Backend::ReadMail{mailIds}, Reported(&IAnalytics::LogReadMail));
}

Answer<GetMissionResult> BackendUser::GetMissions() { return Ask(Backend::GetMissions()); }

Answer<GetMissionRewardResult> BackendUser::GetMissionReward(const std::string& category,
                                                             const std::string& missionId) {
    // When this logs, _player is still as it was before the reward. The step copies missionId, as
    // the reference may not outlive this method.
    return Ask(Backend::GetMissionReward{category, missionId}, [=, this](const auto& answer) {
        _analytics.LogCollectMissionReward({_player, missionId, answer.Data});
    });
}

Answer<GetPointEventStatusResult> BackendUser::GetPointEventStatus(const std::string& rewardGroupId) {
    return Ask(Backend::GetPointEventStatus{rewardGroupId});
}

Answer<GetPointEventRewardResult> BackendUser::GetPointEventReward(const std::string& pointEventId) {
    return Ask(Backend::GetPointEventReward{pointEventId}, [=, this](const auto& answer) {
        _analytics.LogCollectPointEventReward({_player, pointEventId, answer.Data});
    });
}

Answer<EventDataList> BackendUser::GetEventList(const std::string& category) {
    return Ask(Backend::GetEventList{category});
}

Answer<BannerDataList> BackendUser::GetBannerList() { return Ask(Backend::GetBannerList()); }

}  // namespace Tavrin::Omber::Backend
