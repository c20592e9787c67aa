#pragma once

#include <optional>

#include "data/player/ItemEntity.h"

namespace Tavrin::Omber::Backend {

// The player's gems after a call.
struct GemTotals {
    int Gem = 0;  // the two below together
    int SystemGem = 0;
    int PurchasedGem = 0;

    void Fields(Engine::FieldVisitor& v) {
        v("gem", Gem);
        v("systemGem", SystemGem);
        v("purchasedGem", PurchasedGem);
    }
};

// What the player has after a call that may change all of it. Of items, only those that it changed.
struct PlayerTotals : GemTotals {
    int Coin = 0;
    int Ring = 0;
    int Soul = 0;
    int Medal = 0;
    int Level = 0;
    int Exp = 0;
    std::optional<ItemPack> Items;

    void Fields(Engine::FieldVisitor& v) {
        v("coin", Coin);
        v("ring", Ring);
        GemTotals::Fields(v);
        v("soul", Soul);
        v("medal", Medal);
        v("level", Level);
        v("exp", Exp);
        v("items", Items);
    }
};

}  // namespace Tavrin::Omber::Backend
