/*
 * Holds what the store, purchases and summons answer, as plain structs that list their members
 * under JSON keys in Fields. Answers that touch the player's gems derive from GemTotals, directly
 * or through PlayerTotals, and pass the same visitor to the base's Fields, so the inherited keys
 * stand beside their own. The inherited numbers are totals after the call, while members with
 * Delta in their name hold only the change.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "data/backend/PlayerTotals.h"
#include "data/player/GashaponPackInfo.h"
#include "data/player/HeroEntity.h"
#include "data/player/Party.h"
#include "data/player/PurchaseStats.h"
#include "data/player/StoreEntity.h"

namespace Tavrin::Omber::Backend {

struct GetStoreData {
    StoreEntity Store;

    void Fields(Engine::FieldVisitor& v) { v("store", Store); }
};

struct RefreshStoreData : GemTotals {
    // GemTotals carries no coins, so they are added here; BuyItemData gets its own from
    // PlayerTotals.
    int Coin = 0;
    StoreEntity Store;

    void Fields(Engine::FieldVisitor& v) {
        v("coin", Coin);
        GemTotals::Fields(v);
        v("store", Store);
    }
};

struct BuyItemData : PlayerTotals {
    int Currency = 0;
    std::optional<HeroPack> Heroes;
    // Differs from the inherited Items, which holds the changed items as they are after the call.
    // With 3 of an item owned and 2 bought, Items says 5 and DeltaItems 2.
    ItemPack DeltaItems;  // what was bought
    StoreEntity Store;
    bool IsTreasure = false;
    // An empty optional can be told from a list without entries.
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

struct IAPListData {
    Omber::PurchaseStats PurchaseStats;

    void Fields(Engine::FieldVisitor& v) { v("purchaseStats", PurchaseStats); }
};

struct IAPBuyData : GemTotals {
    Omber::PurchaseStats PurchaseStats;
    // Left out of Fields, so it is neither read nor written with the answer and stays 0 until the
    // client sets it.
    int DeltaGem = 0;  // reckoned by the client

    void Fields(Engine::FieldVisitor& v) {
        GemTotals::Fields(v);
        v("purchaseStats", PurchaseStats);
    }
};

// ---- Summons -------------------------------------------------------------------------------------------------------

struct GetGashaponPacksResult {
    std::vector<GashaponPackInfo> GashaponPacks;

    void Fields(Engine::FieldVisitor& v) { v("gashaponPacks", GashaponPacks); }
};

// The numbers are spelled out, so the names can be reordered without changing them.
enum class GashaponEffect : std::int32_t { AddItem = 0, NewHero = 1, UpgradeHero = 2 };
const Engine::EnumTable& NamesOf(GashaponEffect);

// One flat struct serves all three effects, and all five keys are visited whatever Effect is. Look
// at Effect first to know whether the item's or the hero's members count.
struct GashaponOutcome {
    GashaponEffect Effect = GashaponEffect::AddItem;
    std::string ItemId;
    int ItemCount = 0;
    std::string HeroId;
    int HeroRank = 0;

    void Fields(Engine::FieldVisitor& v) {
        v("effect", Effect);
        v("itemId", ItemId);
        v("itemCount", ItemCount);
        v("heroId", HeroId);
        v("heroRank", HeroRank);
    }
};

struct RollGashaponResult : GemTotals {
    std::vector<GashaponOutcome> Outcomes;
    // Those that the roll has changed, as they are after it.
    std::optional<std::vector<std::shared_ptr<const HeroEntity>>> Heroes;
    // A list of ItemEntity, not the ItemPack that PlayerTotals uses, so the two can't be handled
    // by the same code unchanged.
    std::optional<std::vector<ItemEntity>> Items;
    std::optional<std::vector<Party>> Parties;
    std::optional<std::vector<std::string>> AvatarIds;
    bool IsReachMaxLimit = false;

    void Fields(Engine::FieldVisitor& v) {
        v("gashaponOutcomes", Outcomes);
        v("updatedHeroes", Heroes);
        v("updatedItems", Items);
        GemTotals::Fields(v);
        v("parties", Parties);
        v("avatarIds", AvatarIds);
        v("isReachMaxLimit", IsReachMaxLimit);
    }
};

struct TutorialSummonResult : RollGashaponResult {
    std::optional<std::vector<std::string>> TutorialFlags;

    void Fields(Engine::FieldVisitor& v) {
        // This in turn calls GemTotals::Fields, so the one call covers both bases.
        RollGashaponResult::Fields(v);
        v("tutorialFlags", TutorialFlags);
    }
};

}  // namespace Tavrin::Omber::Backend
