#pragma once

#include <string>

#include "data/player/UnixTimeToDateTimeConverter.h"
#include "engine/core/Clock.h"
#include "engine/data/OrderedMap.h"

namespace Tavrin::Omber {

// What the player has bought for money.
struct PurchaseStats {
    Engine::Ticks PremiumExpiry = 0;
    Engine::OrderedMap<std::string, int> PackageCount;  // by product

    void Fields(Engine::FieldVisitor& v) {
        v({"premiumExpiry", UnixTimeToDateTimeConverter()}, PremiumExpiry);
        v("packageCount", PackageCount);
    }
};

}  // namespace Tavrin::Omber
