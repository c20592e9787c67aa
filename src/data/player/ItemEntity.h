#pragma once

#include <string>

#include "engine/data/OrderedMap.h"

namespace Tavrin::Omber {

// So many of an item: held, granted or required.
struct ItemEntity {
    std::string ItemId;
    int ItemCount = 0;

    ItemEntity() = default;
    ItemEntity(std::string id, int count) : ItemId(std::move(id)), ItemCount(count) {}

    void Fields(Engine::FieldVisitor& v) {
        v("id", ItemId);
        v("count", ItemCount);
    }
    friend bool operator==(const ItemEntity&, const ItemEntity&) = default;
};

// By item id.
using ItemPack = Engine::OrderedMap<std::string, ItemEntity>;

}  // namespace Tavrin::Omber
