#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/player/UnixTimeToDateTimeConverter.h"
#include "engine/core/Clock.h"
#include "engine/data/Fields.h"

namespace Tavrin::Omber {

enum class StoreCurrency : std::int32_t { Coin = 0, Ring = 1, Gem = 2, Soul = 3 };
const Engine::EnumTable& NamesOf(StoreCurrency);

// A place on a store's shelf.
struct StoreItem {
    int ShelfNo = 0;
    std::string Name;
    std::string ItemId;
    int ItemCount = 0;  // what one purchase gives
    StoreCurrency Currency = StoreCurrency::Coin;
    int Price = 0;
    bool InStock = false;
    bool IsAvailable = false;  // may be bought now

    void Fields(Engine::FieldVisitor& v) {
        v("shelfNo", ShelfNo);
        v("name", Name);
        v("itemId", ItemId);
        v("itemCount", ItemCount);
        v("currency", Currency);
        v("price", Price);
        v("inStock", InStock);
        v("isAvailable", IsAvailable);
    }
};

// What a store offers now.
struct StoreEntity {
    std::vector<StoreItem> Items;
    int RefreshCount = 0;  // in the present period
    Engine::Ticks UpdatedAt = 0;
    Engine::Ticks ExpiredAt = 0;

    void Fields(Engine::FieldVisitor& v) {
        v("items", Items);
        v("refreshCount", RefreshCount);
        v({"updatedAt", UnixTimeToDateTimeConverter()}, UpdatedAt);
        v({"expiredAt", UnixTimeToDateTimeConverter()}, ExpiredAt);
    }
};

}  // namespace Tavrin::Omber
