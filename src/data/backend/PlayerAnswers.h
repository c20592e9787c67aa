/*
 * Holds the answers to what a player does with heroes, items, parties and his own profile. Each
 * type ties its members to string keys in Fields, its own or the one inherited from GemTotals.
 * Lists that may be missing are optional, and heroes are shared pointers to const that start as
 * null.
 */
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "data/backend/PlayerTotals.h"
#include "data/player/HeroEntity.h"
#include "data/player/Party.h"

namespace Tavrin::Omber::Backend {

struct RankUpHeroResult {
    int Coin = 0;
    std::shared_ptr<const HeroEntity> Hero;
    // No value means that no list came, while an empty vector is a list with nothing in it. Only
    // the second may replace what is known.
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

struct LevelUpHeroResult {
    int Soul = 0;
    int UsedSoul = 0;
    std::shared_ptr<const HeroEntity> Hero;

    void Fields(Engine::FieldVisitor& v) {
        v("soul", Soul);
        v("usedSoul", UsedSoul);
        v("hero", Hero);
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

// Adds nothing to GemTotals and inherits its Fields. Being a type of its own, it can still be told
// from RevivePlayerResult in overloads and templates.
struct GetInventoryResult : GemTotals {};
struct RevivePlayerResult : GemTotals {};

struct SellItemResult {
    int Coin = 0;
    // An ItemPack here, but a vector of ItemEntity in RankUpHeroResult, so the two can't be
    // assigned to each other.
    std::optional<ItemPack> Items;

    void Fields(Engine::FieldVisitor& v) {
        v("coin", Coin);
        v("items", Items);
    }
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

struct SavePartiesResult {
    std::optional<std::vector<Party>> Parties;

    void Fields(Engine::FieldVisitor& v) { v("parties", Parties); }
};

struct UpdatePlayerInfoResult {
    std::string Name;
    std::string AvatarId;

    void Fields(Engine::FieldVisitor& v) {
        v("name", Name);
        v("avatarId", AvatarId);
    }
};

struct SetTutorialCompletedResult {
    std::optional<std::vector<std::string>> TutorialFlags;

    void Fields(Engine::FieldVisitor& v) { v("tutorialFlags", TutorialFlags); }
};

struct RegisterDeviceIdResultData {
    // Has nothing to read, but keeps the same signature as the other answers so that it can be
    // visited like them.
    void Fields(Engine::FieldVisitor&) {}
};

}  // namespace Tavrin::Omber::Backend
