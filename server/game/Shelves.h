#pragma once

#include <string>

#include "server/game/Visit.h"

namespace StandIn {

// What a store offers the player now. Refuses a store that he can't enter.
Tavrin::Omber::StoreEntity& ShelfOf(Visit& visit, const std::string& store);

}  // namespace StandIn
