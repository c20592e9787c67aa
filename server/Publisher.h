#pragma once

#include "data/design/GameData.h"
#include "server/Accounts.h"
#include "server/Routes.h"

namespace StandIn {

// The publisher's services: who his people are, and what they order and pay. A real one asks a bank.
void AddPublisher(Routes& routes, Accounts& accounts, Orders& orders,
                  const Tavrin::Omber::GameData::Table<Tavrin::Omber::GemStoreProductData>& products);

}  // namespace StandIn
