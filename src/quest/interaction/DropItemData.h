#pragma once

#include <string>

#include "data/player/DropItemChest.h"

namespace Tavrin::Omber::Quest {

// A chest of the quest as its levels show it.
struct DropItemData {
    int Id = 0;  // its place in the quest's list; told when it is picked up
    DropItemChest::Category Category = DropItemChest::Category::Gold;
    std::string ImageKey;  // of the item that is in it
    int ItemCount = 0;
};

}  // namespace Tavrin::Omber::Quest
