/*
 * Pairs the requests to the store and for purchases with their answers. Each request names its
 * path and answer type in a static route and lists its parameters, if it has some, in Fields. A
 * shelf is first read with GetStore, and may then be refreshed or bought from; those two answers
 * bring the store again along with the player's new totals, so the old copy can be replaced
 * without another request.
 */
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "data/backend/Call.h"
#include "data/backend/PlayerTotals.h"
#include "data/player/HeroEntity.h"
#include "data/player/PurchaseStats.h"
#include "data/player/StoreEntity.h"

namespace Tavrin::Omber::Backend {

struct GetStoreData {
    StoreEntity Store;

    void Fields(Engine::FieldVisitor& v) { v("store", Store); }
};

struct GetStore {
    static constexpr Route<GetStoreData> route = {"/p/store"};
    std::string storeType;
    void Fields(Engine::FieldVisitor& v) { v("storeType", storeType); }
};

struct RefreshStoreData : GemTotals {
    int Coin = 0;
    StoreEntity Store;

    void Fields(Engine::FieldVisitor& v) {
        v("coin", Coin);
        // Fields is not virtual, so without this call the gems would be left out.
        GemTotals::Fields(v);
        v("store", Store);
    }
};

// New goods.
struct RefreshStore {
    static constexpr Route<RefreshStoreData> route = {"/p/store/refresh"};
    std::string storeType;
    int coin = 0;
    std::string requestId = {};
    void Fields(Engine::FieldVisitor& v) {
        v("storeType", storeType);
        v("coin", coin);
        v("requestId", requestId);
    }
};

struct BuyItemData : PlayerTotals {
    int Currency = 0;
    std::optional<HeroPack> Heroes;
    ItemPack DeltaItems;  // what was bought
    StoreEntity Store;
    bool IsTreasure = false;
    std::optional<std::vector<std::string>> AvatarIds;

    void Fields(Engine::FieldVisitor& v) {
        PlayerTotals::Fields(v);
        v("currency", Currency);
        v("heroes", Heroes);
        v("deltaItems", DeltaItems);
        v("store", Store);
        v("isTreasure", IsTreasure);
        v("avatarIds", AvatarIds);
    }
};

struct BuyItem {
    static constexpr Route<BuyItemData> route = {"/p/store/buy"};
    // Together with storeType this is all that tells what is bought: a place on a shelf, not an
    // item. If the goods have changed since they were shown, the same number may mean something
    // else.
    int shelfNo = 0;
    std::string storeType;
    void Fields(Engine::FieldVisitor& v) {
        v("shelfNo", shelfNo);
        v("storeType", storeType);
    }
};

// The same from somebody who says what he has seen there, and for how much: he gets nothing else.
struct BuySeenItem : BuyItem {
    // Optional, so that an unstated price differs from a price of 0. The route is inherited from
    // BuyItem, so this goes to the same path and gets the same type of answer.
    std::optional<std::string> itemId;
    std::optional<int> price;
    void Fields(Engine::FieldVisitor& v) {
        // Puts shelfNo and storeType before the two keys below.
        BuyItem::Fields(v);
        v("itemId", itemId);
        v("price", price);
    }
};

struct IAPListData {
    Omber::PurchaseStats PurchaseStats;

    void Fields(Engine::FieldVisitor& v) { v("purchaseStats", PurchaseStats); }
};

// Has nothing to send, and so no Fields at all.
struct GetIAPList {
    static constexpr Route<IAPListData> route = {"/iap/list"};
};

struct IAPBuyData : GemTotals {
    Omber::PurchaseStats PurchaseStats;
    int DeltaGem = 0;  // reckoned by the client

    void Fields(Engine::FieldVisitor& v) {
        GemTotals::Fields(v);
        v("purchaseStats", PurchaseStats);
    }
};

struct IAPBuy {
    static constexpr Route<IAPBuyData> route = {"/iap/buy", kAlone};
    // A signature holds only for the exact text it was made from, so the transaction must be
    // passed on unchanged, without parsing it and writing it anew.
    std::string transaction, transaction_signature;  // as the account service has written them
    void Fields(Engine::FieldVisitor& v) {
        v("transaction", transaction);
        v("transaction_signature", transaction_signature);
    }
};

}  // namespace Tavrin::Omber::Backend
