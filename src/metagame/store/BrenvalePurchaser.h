#pragma once

#include <memory>
#include <set>
#include <string>
#include <vector>

#include "data/design/GameData.h"
#include "metagame/store/calyx/ZentoStore.h"
#include "net/backend/IBackendUser.h"
#include "net/nimbra/INimbraClient.h"
#include "ui/shell/ILoadingOverlayView.h"
#include "ui/shell/IWarningView.h"

namespace Engine {
class Http;
}
namespace Tavrin::Omber {
class IPublisherPayment;
namespace Analytics {
class IAnalytics;
}
}  // namespace Tavrin::Omber

namespace Tavrin::Omber::GUI {

// A product on the gem store's shelves.
struct GemStoreItemViewData {
    std::string ItemName;  // the product's id
    std::string Price;     // as the player reads it
    std::string IconKey;
    bool LimitedOfferFlag = false;  // he has never bought it
};

// It brings something each morning, where other products bring all at once.
inline bool IsMonthCard(const std::string& productId) { return productId.contains("month"); }

// What is for sale, with what the player has bought already.
class UpdateGemStoreRequest final : public Tessel::RunningMonad<std::vector<GemStoreItemViewData>> {
public:
    using Products = std::shared_ptr<const GameData::Table<GemStoreProductData>>;

    UpdateGemStoreRequest(std::shared_ptr<const Calyx::IStore> store, std::vector<Calyx::ProductConfiguration> configs,
                          Products productTable, std::shared_ptr<Backend::IBackendUser> backendUser);

    Engine::Ticks PremiumExpiry = 0;

protected:
    Tessel::Routine Run() override;

private:
    std::shared_ptr<const Calyx::IStore> _store;
    std::vector<Calyx::ProductConfiguration> _configs;
    Products _productTable;
    std::shared_ptr<Backend::IBackendUser> _backendUser;
};

// Sells dewdrops for money, for one login. The publisher is paid elsewhere: here an order that was paid becomes what it
// was paid for. It lives in a shared_ptr, since that may go on when the player has left.
class BrenvalePurchaser final : public std::enable_shared_from_this<BrenvalePurchaser> {
public:
    // Those by reference outlive it. The analytics sink is what the user reports to.
    BrenvalePurchaser(Engine::Http& http, IPublisherPayment& publisher, std::shared_ptr<Nimbra::INimbraClient> client,
                      std::shared_ptr<Nimbra::INimbraUser> nimbraUser,
                      std::shared_ptr<Backend::IBackendUser> backendUser,
                      std::shared_ptr<Analytics::IAnalytics> analytics, UpdateGemStoreRequest::Products productTable);

    // For the session's start, which goes on without an answer, too.
    Tessel::Routine Initialize();
    // Asks what is for sale, unless it is known.
    Tessel::MonadPtr<Tessel::None> LoadPackages();
    std::shared_ptr<UpdateGemStoreRequest> GetGemStoreProducts() const;
    std::string GetPriceString(const std::string& productId) const;
    // In hundredths; empty for an unknown product.
    std::string getPirceById(const std::string& productId) const;

    IPublisherPayment& Publisher() const { return _publisher; }

    // Answers the id of a new order. It is pending from here on, and kept on this device.
    Tessel::MonadPtr<std::string> MakeOrder(const std::string& productId, const std::string& gameUid) const;
    // Redeems an order that was paid, and answers whether it is the player's now; false if it was called off. It stays
    // pending until there is an answer. Without a warning view nobody hears of failures; the overlay, if there is one,
    // lies over the page meanwhile.
    Tessel::MonadPtr<bool> Buy(std::string productId, std::string buyOrderId, Engine::Ref<IWarningView> warningView,
                               Engine::Ref<ILoadingOverlayView> overlay = {});

private:
    Tessel::MonadPtr<Nimbra::PurchaseResult> PurchaseZento(const std::string& product,
                                                           const std::string& receipt) const;
    Tessel::Routine Redeem(std::string productId, std::string buyOrderId, Engine::Ref<IWarningView> warningView,
                           Engine::Ref<ILoadingOverlayView> overlay, Tessel::IReturn<bool>& isCredited);

    Engine::Http& _http;
    IPublisherPayment& _publisher;
    const std::shared_ptr<Nimbra::INimbraClient> _nimbraClient;
    const std::shared_ptr<Nimbra::INimbraUser> _nimbraUser;
    const std::shared_ptr<Analytics::IAnalytics> _analytics;
    const std::shared_ptr<Backend::IBackendUser> _backendUser;
    const UpdateGemStoreRequest::Products _productTable;
    const std::shared_ptr<Calyx::ZentoStore::Prices> _productPrice = std::make_shared<Calyx::ZentoStore::Prices>();
    std::shared_ptr<Calyx::IStore> _platformStore;
    std::vector<Calyx::ProductConfiguration> _configs;
    std::set<std::string> _redeeming;  // orders that are on their way
};

}  // namespace Tavrin::Omber::GUI
