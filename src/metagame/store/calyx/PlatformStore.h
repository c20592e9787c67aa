#pragma once

#include <list>

#include "metagame/store/calyx/IStore.h"
#include "metagame/store/calyx/PlatformPurchasing.h"

namespace Tavrin::Calyx {

// Sells through the device's own service. The service outlives it, and it outlives its purchases.
class PlatformStore final : public IStore, public IStoreListener, public std::enable_shared_from_this<PlatformStore> {
public:
    explicit PlatformStore(IPlatformPurchasing& platform) : _platform(platform) {}

    // Makes these products known, and answers this store once the platform has them.
    Tessel::MonadPtr<std::shared_ptr<IStore>> Configure(std::vector<ProductConfiguration> configs);

    Tessel::MonadPtr<std::shared_ptr<IPurchaseResolver>> Buy(std::string productId) override;
    Resolvers GetPendingPurchases() override;
    Resolvers GetPendingPurchases(const std::vector<std::string>& platformProductIds) override;
    std::optional<std::string> GetPriceString(const std::string& productId) const override;

    void OnInitialized(IStoreController& controller) override;
    void OnInitializeFailed(InitializationFailureReason reason) override;
    void ProcessPurchase(const PlatformProduct& product) override;
    void OnPurchaseFailed(const PlatformProduct& product, PurchaseFailureReason reason) override;

private:
    class Purchase;
    // Somebody who waits for the platform.
    struct Waiting {
        std::string productId;  // none for those who wait for the beginning
        bool isDone = false;
        Engine::ErrorPtr error;
        PlatformProduct product;
    };

    Tessel::Routine Initialize(std::vector<ProductDefinition> products, Tessel::IReturn<std::shared_ptr<IStore>>& ret);
    Tessel::Routine Update(std::vector<ProductDefinition> products, Tessel::IReturn<std::shared_ptr<IStore>>& ret);
    Tessel::Routine Sell(std::string productId, Tessel::IReturn<std::shared_ptr<IPurchaseResolver>>& ret);
    std::shared_ptr<Waiting> TakeBuyer(const std::string& productId);
    Resolvers TakePending(const std::function<bool(const std::string& id)>& isWanted);
    void TellInitialized(const Engine::ErrorPtr& error);

    IPlatformPurchasing& _platform;
    IStoreController* _controller = nullptr;  // from the beginning on
    std::vector<PlatformProduct> _pendingPurchases;
    std::vector<std::shared_ptr<Waiting>> _initListeners;
    std::list<std::shared_ptr<Waiting>> _buyers;
};

}  // namespace Tavrin::Calyx
