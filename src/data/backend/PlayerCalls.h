/*
 * Pairs the player's own requests, from login to registering a device, with their answers. The
 * route in a request fixes the path and the answer type, and for Login also a second type for what
 * comes beside the answer. Fields ties members to the string keys used on the wire. Parameters or
 * totals that several types need come from a base, such as ItemDeal or GemTotals, whose Fields is
 * then inherited.
 */
#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "data/backend/Call.h"
#include "data/backend/PlayerTotals.h"
#include "data/player/HeroEntity.h"
#include "data/player/Party.h"
#include "data/player/PlayerState.h"
#include "data/player/UnixTimeToDateTimeConverter.h"
#include "engine/core/Clock.h"

namespace Tavrin::Omber::Backend {

// What comes with the player's state at login.
struct LoginMeta {
    // T2 - T1 is the time the server spent on the request. If the client waited 300 ticks and T2 -
    // T1 is 100, the way there and back took 200.
    Engine::Ticks T1 = 0;  // the server's clock when the request arrived
    Engine::Ticks T2 = 0;  // and when the answer left
    bool FirstLogin = false;

    void Fields(Engine::FieldVisitor& v) {
        v({"t1", UnixTimeToDateTimeConverter()}, T1);
        v({"t2", UnixTimeToDateTimeConverter()}, T2);
        v("firstLogin", FirstLogin);
    }
};

struct Login {
    // The answer itself is the PlayerState; LoginMeta is read beside it and isn't part of that
    // state.
    static constexpr Route<PlayerState, LoginMeta> route = {"/p/login"};
};

struct RankUpHeroResult {
    int Coin = 0;
    std::shared_ptr<const HeroEntity> Hero;
    // Each of these three lists may be missing. No value means that nothing was said about it,
    // which differs from an empty list.
    std::optional<std::vector<ItemEntity>> Items;
    std::optional<std::vector<Party>> Parties;
    std::optional<std::vector<std::string>> AvatarIds;

    void Fields(Engine::FieldVisitor& v) {
        v("coin", Coin);
        v("hero", Hero);
        v("items", Items);
        v("parties", Parties);
        v("avatarIds", AvatarIds);
    }
};

struct RankUpHero {
    static constexpr Route<RankUpHeroResult> route = {"/p/hero/rankup"};
    // requestId starts empty and nothing here fills it in; LevelUpHero tells what a repeated one
    // means.
    std::string heroId, requestId = {};
    void Fields(Engine::FieldVisitor& v) {
        v("heroId", heroId);
        v("requestId", requestId);
    }
};

struct LevelUpHeroResult {
    int Soul = 0;
    int UsedSoul = 0;
    // Null until an answer has been read, and const, so a change to the hero needs a copy.
    std::shared_ptr<const HeroEntity> Hero;

    void Fields(Engine::FieldVisitor& v) {
        v("soul", Soul);
        v("usedSoul", UsedSoul);
        v("hero", Hero);
    }
};

// Souls for experience.
struct LevelUpHero {
    static constexpr Route<LevelUpHeroResult> route = {"/p/hero/levelup"};
    std::string heroId;
    int exp = 0;
    std::string requestId = {};  // asked for again under the same name, it was done already
    void Fields(Engine::FieldVisitor& v) {
        v("heroId", heroId);
        v("exp", exp);
        v("requestId", requestId);
    }
};

struct SummonHeroResult {
    std::optional<ItemEntity> Item;  // what was spent, as it is after the summon
    std::shared_ptr<const HeroEntity> Hero;

    void Fields(Engine::FieldVisitor& v) {
        v("item", Item);
        v("hero", Hero);
    }
};

// Keepsakes call whom they remind of.
struct SummonHero {
    static constexpr Route<SummonHeroResult> route = {"/p/hero/summon"};
    std::string itemId;
    void Fields(Engine::FieldVisitor& v) { v("itemId", itemId); }
};

// Only gives GemTotals a name of its own, so that the answer can be told from RevivePlayerResult
// by type; Fields is inherited.
struct GetInventoryResult : GemTotals {};

struct GetInventory {
    static constexpr Route<GetInventoryResult> route = {"/p/inventory"};
};

struct RevivePlayerResult : GemTotals {};

struct RevivePlayer {
    static constexpr Route<RevivePlayerResult> route = {"/p/revive"};
    // Counts only the earlier ones: the first revival sends 0, the third sends 2.
    int reviveCount = 0;  // how often somebody got up before, in this quest
    void Fields(Engine::FieldVisitor& v) { v("reviveCount", reviveCount); }
};

// Things that the player gives away, and how many of each.
struct ItemDeal {
    // An id can stand here only once, so counts have to be added up. For 2 and then 3 of one item,
    // items[id] += n gives 5, while a second insert would leave 2.
    std::map<std::string, int> items;
    std::string requestId = {};
    void Fields(Engine::FieldVisitor& v) {
        v("items", items);
        v("requestId", requestId);
    }
};

struct SellItemResult {
    int Coin = 0;
    std::optional<ItemPack> Items;

    void Fields(Engine::FieldVisitor& v) {
        v("coin", Coin);
        v("items", Items);
    }
};

// Adds only the route. The items, the requestId and Fields come from ItemDeal, so a change there
// also changes ExchangeItem.
struct SellItem : ItemDeal {
    static constexpr Route<SellItemResult> route = {"/p/item/sell"};
};

struct ExchangeItemResult {
    int Coin = 0;
    int Ring = 0;
    int Soul = 0;
    std::optional<ItemPack> Items;

    void Fields(Engine::FieldVisitor& v) {
        v("coin", Coin);
        v("ring", Ring);
        v("soul", Soul);
        v("items", Items);
    }
};

struct ExchangeItem : ItemDeal {
    static constexpr Route<ExchangeItemResult> route = {"/p/item/exchange"};
};

struct SavePartiesResult {
    std::optional<std::vector<Party>> Parties;

    void Fields(Engine::FieldVisitor& v) { v("parties", Parties); }
};

struct SaveParties {
    static constexpr Route<SavePartiesResult> route = {"/p/parties"};
    // Sent by number, in ascending order and with one party for each, but the answer is a plain
    // vector without these numbers.
    std::map<int, Party> parties;
    void Fields(Engine::FieldVisitor& v) { v("parties", parties); }
};

struct UpdatePlayerInfoResult {
    std::string Name;
    std::string AvatarId;

    void Fields(Engine::FieldVisitor& v) {
        v("name", Name);
        v("avatarId", AvatarId);
    }
};

struct UpdatePlayerInfo {
    static constexpr Route<UpdatePlayerInfoResult> route = {"/p/info"};
    std::string name, avatarId;  // an empty one stays as it is
    void Fields(Engine::FieldVisitor& v) {
        v("name", name);
        v("avatarId", avatarId);
    }
};

struct CreatePlayer {
    // Shares its answer type with UpdatePlayerInfo, so a field added to that answer concerns both
    // calls.
    static constexpr Route<UpdatePlayerInfoResult> route = {"/p/create"};
    std::string name, uuid;
    void Fields(Engine::FieldVisitor& v) {
        v("name", name);
        v("uuid", uuid);
    }
};

struct SetTutorialCompletedResult {
    std::optional<std::vector<std::string>> TutorialFlags;

    void Fields(Engine::FieldVisitor& v) { v("tutorialFlags", TutorialFlags); }
};

struct SetTutorialCompleted {
    static constexpr Route<SetTutorialCompletedResult> route = {"/p/tutorial"};
    std::string flag;
    // The default switches the flag off, in spite of the struct's name; pass true to mark it as
    // completed.
    bool isOn = false;
    void Fields(Engine::FieldVisitor& v) {
        v("flag", flag);
        v("isOn", isOn);
    }
};

struct RegisterDeviceIdResultData {
    // Empty on purpose of shape: the answer has no fields, yet can be visited like any other.
    void Fields(Engine::FieldVisitor&) {}
};

struct RegisterDeviceId {
    static constexpr Route<RegisterDeviceIdResultData> route = {"/p/devices"};
    std::string deviceId;
    void Fields(Engine::FieldVisitor& v) { v("deviceId", deviceId); }
};

}  // namespace Tavrin::Omber::Backend
