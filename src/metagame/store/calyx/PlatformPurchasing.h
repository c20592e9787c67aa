#pragma once

#include <functional>
#include <string>
#include <vector>

#include "metagame/store/calyx/Products.h"

namespace Tavrin::Calyx {

// A product as a platform is told of it.
struct ProductDefinition {
    std::string id;
    ProductType type = ProductType::CONSUMABLE;
    std::map<std::string, std::string> storeIds = {};  // by the platform's name of the store
};

// The same as the platform knows it.
struct PlatformProduct {
    ProductMeta metadata;
    std::string receipt;
    bool availableToPurchase = true;
};

// The catalogue of a platform that is ready to sell.
class IStoreController {
public:
    virtual ~IStoreController() = default;
    virtual const PlatformProduct* WithID(const std::string& id) const = 0;
    virtual void InitiatePurchase(const std::string& id) = 0;
    // Otherwise it is offered again at the next start.
    virtual void ConfirmPendingPurchase(const PlatformProduct& product) = 0;
    virtual void FetchAdditionalProducts(const std::vector<ProductDefinition>& products, std::function<void()> success,
                                         std::function<void(InitializationFailureReason)> failure) = 0;
};

// Hears from the platform, on the main thread.
class IStoreListener {
public:
    virtual ~IStoreListener() = default;
    virtual void OnInitialized(IStoreController& controller) = 0;
    virtual void OnInitializeFailed(InitializationFailureReason reason) = 0;
    // Something was bought, now or in an earlier run. It stays pending until it is confirmed.
    virtual void ProcessPurchase(const PlatformProduct& product) = 0;
    virtual void OnPurchaseFailed(const PlatformProduct& product, PurchaseFailureReason reason) = 0;
};

// A device's own service for purchases.
class IPlatformPurchasing {
public:
    virtual ~IPlatformPurchasing() = default;
    virtual void Initialize(IStoreListener& listener, const std::vector<ProductDefinition>& products) = 0;
};

}  // namespace Tavrin::Calyx
