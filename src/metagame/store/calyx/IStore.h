#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "async/monads/Monad.h"
#include "metagame/store/calyx/Products.h"

namespace Tavrin::Calyx {

template <class T>
using ResolveFunc = std::function<Tessel::MonadPtr<T>(const PlatformReceipt& receipt, const ProductMeta& metadata)>;

// A purchase that was paid, and that the platform offers again until somebody has made something of it.
class IPurchaseResolver {
public:
    virtual ~IPurchaseResolver() = default;

    // Confirms the purchase once the job that `resolve` makes has succeeded.
    template <class T>
    Tessel::MonadPtr<T> Resolve(ResolveFunc<T> resolve) {
        const auto result = std::make_shared<T>();
        return ResolveAny([result, resolve = std::move(resolve)](const auto& receipt, const auto& metadata) {
                   return resolve(receipt, metadata)->Map([result](const T& value) {
                       *result = value;
                       return Tessel::None();
                   });
               })
            ->Map([result](Tessel::None) { return *result; });
    }

protected:
    virtual Tessel::MonadPtr<Tessel::None> ResolveAny(ResolveFunc<Tessel::None> resolve) = 0;
};

using Resolvers = std::vector<std::shared_ptr<IPurchaseResolver>>;

// Sells a product through somebody's payment service.
class IStore {
public:
    virtual ~IStore() = default;
    virtual Tessel::MonadPtr<std::shared_ptr<IPurchaseResolver>> Buy(std::string productId) = 0;
    // What was paid and waits to be resolved; each is handed out once.
    virtual Resolvers GetPendingPurchases() = 0;
    virtual Resolvers GetPendingPurchases(const std::vector<std::string>& platformProductIds) = 0;
    // As the player reads it; none for an unknown product.
    virtual std::optional<std::string> GetPriceString(const std::string& productId) const = 0;
};

}  // namespace Tavrin::Calyx
