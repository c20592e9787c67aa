#include "metagame/store/calyx/PlatformStore.h"

#include <algorithm>

#include "async/executors/Defer.h"

namespace Tavrin::Calyx {

using Engine::ErrorPtr;
using Tessel::IReturn;
using Tessel::MonadPtr;
using Tessel::NextFrame;
using Tessel::Routine;
using Tessel::Monad::Do;
using enum PlatformPurchaseFailureReason;

namespace {

ErrorPtr Failure(auto reason) { return std::make_shared<const PlatformPurchaseException>(reason); }

ProductDefinition DefinitionOf(const ProductConfiguration& config) {
    if (config.ProductType < ProductType::CONSUMABLE || config.ProductType > ProductType::SUBSCRIPTION) {
        throw Engine::Exception("Unhandled product type: " + std::to_string(static_cast<int>(config.ProductType)));
    }
    const auto id = [&](const char* store) {
        const auto own = config.StoreSpecificProductId.find(store);
        return own == config.StoreSpecificProductId.end() ? config.ProductId : own->second;
    };
    return {config.ProductId, config.ProductType, {{"GooglePlay", id("android")}, {"AppleAppStore", id("apple")}}};
}

}  // namespace

// What was paid, until somebody has made something of it.
class PlatformStore::Purchase final : public IPurchaseResolver {
public:
    Purchase(std::shared_ptr<PlatformStore> store, PlatformProduct product)
        : _store(std::move(store)), _product(std::move(product)) {}

protected:
    MonadPtr<Tessel::None> ResolveAny(ResolveFunc<Tessel::None> resolve) override {
        return Tessel::Monad::NoneMonad()
            ->Then([product = _product, resolve](Tessel::None) {
                return resolve(PlatformReceiptParser::Parse(product.receipt), product.metadata);
            })
            ->Map([store = _store, product = _product](Tessel::None) {
                if (!store->_controller) throw Engine::Exception("Controller doesn't exist!");
                store->_controller->ConfirmPendingPurchase(product);
                return Tessel::None();
            });
    }

private:
    std::shared_ptr<PlatformStore> _store;
    PlatformProduct _product;
};

// ---- Products ------------------------------------------------------------------------------------------------------

MonadPtr<std::shared_ptr<IStore>> PlatformStore::Configure(std::vector<ProductConfiguration> configs) {
    return Tessel::Monad::NoneMonad()->Then([self = shared_from_this(), configs = std::move(configs)](Tessel::None) {
        std::vector<ProductDefinition> products;
        for (const ProductConfiguration& config : configs) products.push_back(DefinitionOf(config));
        return Do<std::shared_ptr<IStore>>([self, products](IReturn<std::shared_ptr<IStore>>& ret) {
            return self->_controller ? self->Update(products, ret) : self->Initialize(products, ret);
        });
    });
}

Routine PlatformStore::Initialize(std::vector<ProductDefinition> products, IReturn<std::shared_ptr<IStore>>& ret) {
    const auto waiting = std::make_shared<Waiting>();
    _initListeners.push_back(waiting);
    _platform.Initialize(*this, products);
    while (!waiting->isDone) co_yield NextFrame;
    waiting->error ? ret.Fail(waiting->error) : ret.Accept(shared_from_this());
}

Routine PlatformStore::Update(std::vector<ProductDefinition> products, IReturn<std::shared_ptr<IStore>>& ret) {
    const auto waiting = std::make_shared<Waiting>();
    _controller->FetchAdditionalProducts(
        products, [waiting] { waiting->isDone = true; },
        [waiting](InitializationFailureReason reason) {
            waiting->error = Failure(reason);
            waiting->isDone = true;
        });
    while (!waiting->isDone) co_yield NextFrame;
    waiting->error ? ret.Fail(waiting->error) : ret.Accept(shared_from_this());
}

void PlatformStore::TellInitialized(const ErrorPtr& error) {
    for (const auto& waiting : std::exchange(_initListeners, {})) {
        waiting->error = error;
        waiting->isDone = true;
    }
}

void PlatformStore::OnInitialized(IStoreController& controller) {
    _controller = &controller;
    TellInitialized(nullptr);
}
void PlatformStore::OnInitializeFailed(InitializationFailureReason reason) { TellInitialized(Failure(reason)); }

std::optional<std::string> PlatformStore::GetPriceString(const std::string& productId) const {
    const PlatformProduct* const product = _controller ? _controller->WithID(productId) : nullptr;
    return product ? std::optional(product->metadata.LocalizedPriceString) : std::nullopt;
}

// ---- Purchases -----------------------------------------------------------------------------------------------------

MonadPtr<std::shared_ptr<IPurchaseResolver>> PlatformStore::Buy(std::string productId) {
    return Do<std::shared_ptr<IPurchaseResolver>>(
        [self = shared_from_this(), productId](IReturn<std::shared_ptr<IPurchaseResolver>>& ret) {
            return self->Sell(productId, ret);
        });
}

Routine PlatformStore::Sell(std::string productId, IReturn<std::shared_ptr<IPurchaseResolver>>& ret) {
    if (!_controller) {
        ret.Fail(Failure(UNINITIALIZED));
        co_return;
    }
    const PlatformProduct* const product = _controller->WithID(productId);
    if (!product || !product->availableToPurchase) {
        ret.Fail(Failure(UNSUPPORTED_PRODUCT));
        co_return;
    }
    const auto waiting = std::make_shared<Waiting>(Waiting{productId, false, {}, {}});
    _buyers.push_back(waiting);
    // Whoever gives up leaves what was bought among the pending ones.
    const Tessel::Defer leave([this, waiting] { _buyers.remove(waiting); });
    _controller->InitiatePurchase(productId);
    while (!waiting->isDone) co_yield NextFrame;
    if (!waiting->error) {
        ret.Accept(std::make_shared<Purchase>(shared_from_this(), waiting->product));
        co_return;
    }
    const auto& failure = dynamic_cast<const PlatformPurchaseException&>(*waiting->error);
    if (failure.Reason == DUPLICATE_TRANSACTION) _controller->ConfirmPendingPurchase(waiting->product);
    ret.Fail(waiting->error);
}

std::shared_ptr<PlatformStore::Waiting> PlatformStore::TakeBuyer(const std::string& productId) {
    const auto found = std::ranges::find(_buyers, productId, [](const auto& buyer) { return buyer->productId; });
    if (found == _buyers.end()) return nullptr;
    const auto buyer = *found;
    _buyers.erase(found);
    return buyer;
}

void PlatformStore::ProcessPurchase(const PlatformProduct& product) {
    if (const auto buyer = TakeBuyer(product.metadata.ProductId)) {
        buyer->product = product;
        buyer->isDone = true;
        return;
    }
    const auto transaction = [](const PlatformProduct& each) { return each.metadata.TransactionId; };
    if (std::ranges::find(_pendingPurchases, product.metadata.TransactionId, transaction) == _pendingPurchases.end()) {
        _pendingPurchases.push_back(product);
    }
}

void PlatformStore::OnPurchaseFailed(const PlatformProduct& product, PurchaseFailureReason reason) {
    if (const auto buyer = TakeBuyer(product.metadata.ProductId)) {
        buyer->product = product;
        buyer->error = Failure(reason);
        buyer->isDone = true;
    }
}

Resolvers PlatformStore::TakePending(const std::function<bool(const std::string& id)>& isWanted) {
    Resolvers resolvers;
    for (std::size_t i = _pendingPurchases.size(); i-- > 0;) {
        if (!isWanted(_pendingPurchases[i].metadata.ProductId)) continue;
        resolvers.push_back(std::make_shared<Purchase>(shared_from_this(), std::move(_pendingPurchases[i])));
        _pendingPurchases.erase(_pendingPurchases.begin() + static_cast<std::ptrdiff_t>(i));
    }
    return resolvers;
}

Resolvers PlatformStore::GetPendingPurchases() {
    return TakePending([](const std::string&) { return true; });
}
Resolvers PlatformStore::GetPendingPurchases(const std::vector<std::string>& platformProductIds) {
    return TakePending(
        [&](const std::string& id) { return std::ranges::find(platformProductIds, id) != platformProductIds.end(); });
}

}  // namespace Tavrin::Calyx
