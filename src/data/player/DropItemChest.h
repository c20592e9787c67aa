#pragma once

#include <cstdint>
#include <string>

#include "engine/data/Fields.h"

namespace Tavrin::Omber {

// A chest that waits somewhere in a quest.
struct DropItemChest {
    enum class Category : std::int32_t { Gold = 0, Silver = 1 };

    int CategoryValue = 0;
    std::string ItemId;
    int ItemCount = 0;

    Category Type() const { return CategoryValue != 0 ? Category::Silver : Category::Gold; }

    void Fields(Engine::FieldVisitor& v) {
        v("category", CategoryValue);
        v("itemId", ItemId);
        v("itemCount", ItemCount);
    }
};

// Hears of each chest that the player picks up.
class IDropItemPickRecord {
public:
    virtual ~IDropItemPickRecord() = default;
    virtual void PickItem(int dropItemId) = 0;
};

class MockDropItemPickRecord final : public IDropItemPickRecord {
public:
    void PickItem(int) override {}
};

}  // namespace Tavrin::Omber
