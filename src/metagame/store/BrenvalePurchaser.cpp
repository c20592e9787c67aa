#include "metagame/store/BrenvalePurchaser.h"

#include <optional>

#include "async/executors/Defer.h"
#include "data/backend/StoreCalls.h"
#include "engine/core/Log.h"
#include "metagame/store/IPublisherPayment.h"
#include "metagame/store/PendingOrders.h"
#include "metagame/store/PublisherOrders.h"
#include "net/http/Request.h"

namespace Tavrin::Omber::GUI {

using Engine::ErrorPtr;
namespace Log = Engine::Log;
using Tessel::IReturn;
using Tessel::MonadPtr;
using Tessel::Routine;

namespace {

// How the publisher's service says that an order will never be paid.
constexpr std::string_view kCancelled = "ORDER_CANCELLED";
// How the game server says that it has credited a transaction before.
constexpr std::string_view kDuplicated = "TRANSACTION_DUPLICATED";

}  // namespace

// ---- The shelves ---------------------------------------------------------------------------------------------------

UpdateGemStoreRequest::UpdateGemStoreRequest(std::shared_ptr<const Calyx::IStore> store,
                                             std::vector<Calyx::ProductConfiguration> configs, Products productTable,
                                             std::shared_ptr<Backend::IBackendUser> backendUser)
    : _store(std::move(store)),
      _configs(std::move(configs)),
      _productTable(std::move(productTable)),
      _backendUser(std::move(backendUser)) {}

Routine UpdateGemStoreRequest::Run() {
    co_yield Tessel::NextFrame;
    const PurchaseStats stats = (co_yield _backendUser->GetIAPList()).Data.PurchaseStats;
    PremiumExpiry = stats.PremiumExpiry;
    std::vector<GemStoreItemViewData> items;
    for (const Calyx::ProductConfiguration& config : _configs) {
        if (config.ProductType != Calyx::ProductType::CONSUMABLE) continue;
        const std::string& id = config.ProductId;
        const GemStoreProductData* const product = _productTable->Find(id);
        if (!product) {
            Log::Warning("the tables know no product " + id);
            continue;
        }
        items.push_back({id, _store->GetPriceString(id).value_or(""), product->IconKey,
                         !stats.PackageCount.Contains(id) && !IsMonthCard(id)});
    }
    Accept(std::move(items));
}

BrenvalePurchaser::BrenvalePurchaser(Engine::Http& http, IPublisherPayment& publisher,
                                     std::shared_ptr<Nimbra::INimbraClient> client,
                                     std::shared_ptr<Nimbra::INimbraUser> nimbraUser,
                                     std::shared_ptr<Backend::IBackendUser> backendUser,
                                     std::shared_ptr<Analytics::IAnalytics> analytics,
                                     UpdateGemStoreRequest::Products productTable)
    : _http(http),
      _publisher(publisher),
      _nimbraClient(std::move(client)),
      _nimbraUser(std::move(nimbraUser)),
      _analytics(std::move(analytics)),
      _backendUser(std::move(backendUser)),
      _productTable(std::move(productTable)) {}

Routine BrenvalePurchaser::Initialize() {
    const auto packages = LoadPackages();
    co_yield packages->Do();
    if (packages->Error()) {
        Log::Warning("nothing is for sale: " + packages->Error()->Text());
        _publisher.backToLogin("");
        co_return;
    }
    co_yield Tessel::NextFrame;
}

MonadPtr<Tessel::None> BrenvalePurchaser::LoadPackages() {
    if (_platformStore) return Tessel::Monad::NoneMonad();
    return _nimbraClient->Packages()->Then([this](const Nimbra::PackageResult& result) {
        for (const Nimbra::Package& package : result.Packages) {
            if (!Calyx::ZentoStore::ReadPrice(package.Metadata)) {
                Log::Warning("the price of " + package.Id + " is no number: " + package.Metadata);
            } else if (_productPrice->emplace(package.Id, package.Metadata).second) {
                _configs.push_back({package.Id, {}, Calyx::ProductType::CONSUMABLE});
            }
        }
        _platformStore = std::make_shared<Calyx::ZentoStore>(_productPrice);
    });
}

std::shared_ptr<UpdateGemStoreRequest> BrenvalePurchaser::GetGemStoreProducts() const {
    return std::make_shared<UpdateGemStoreRequest>(_platformStore, _configs, _productTable, _backendUser);
}

std::string BrenvalePurchaser::GetPriceString(const std::string& productId) const {
    return _platformStore ? _platformStore->GetPriceString(productId).value_or("") : "";
}

std::string BrenvalePurchaser::getPirceById(const std::string& productId) const {
    const auto price = _productPrice->find(productId);
    return price == _productPrice->end() ? "" : price->second;
}

// ---- What is paid --------------------------------------------------------------------------------------------------

MonadPtr<std::string> BrenvalePurchaser::MakeOrder(const std::string& productId, const std::string& gameUid) const {
    return Omber::MakeOrder(_http, _publisher,
                            {.token = _publisher.mToken(),
                             .productId = productId,
                             .amount = getPirceById(productId),
                             .gameUid = gameUid,
                             .extraData = "1"})
        ->Map([&publisher = _publisher, productId](const ThirdPfOrder& order) {
            publisher.saveOrders(productId, order.data.zento_order_idde);
            return order.data.zento_order_idde;
        });
}

MonadPtr<Nimbra::PurchaseResult> BrenvalePurchaser::PurchaseZento(const std::string& product,
                                                                  const std::string& receipt) const {
    return Net::Request<Nimbra::PurchaseResult>::Make(_http, Engine::Uri(_publisher.host_thirdpf() + "/purchase"),
                                                      Engine::HttpMethod::Post)
        // This login's own: the player may have logged out meanwhile, or somebody else in.
        ->AddField("access_token", _nimbraUser->AccessToken())
        ->AddField("store", "zento")
        ->AddField("product", product)
        ->AddField("receipt", receipt)
        ->Alone()
        ->WithTimeout()
        ->Map([](const Nimbra::PurchaseResult& result) {
            if (result.Transaction.id.empty()) throw Engine::Exception("a purchase without a transaction");
            return result;
        });
}

MonadPtr<bool> BrenvalePurchaser::Buy(std::string productId, std::string buyOrderId,
                                      Engine::Ref<IWarningView> warningView, Engine::Ref<ILoadingOverlayView> overlay) {
    return Tessel::Monad::Do<bool>([=, self = shared_from_this()](IReturn<bool>& ret) {
        return self->Redeem(productId, buyOrderId, warningView, overlay, ret);
    });
}

Routine BrenvalePurchaser::Redeem(std::string productId, std::string buyOrderId, Engine::Ref<IWarningView> warningView,
                                  Engine::Ref<ILoadingOverlayView> overlay, IReturn<bool>& isCredited) {
    if (!_redeeming.insert(buyOrderId).second) co_return;
    const Tessel::Defer done([this, buyOrderId] { _redeeming.erase(buyOrderId); });
    const auto settle = [&](bool credited) {
        _publisher.Orders().Settle(buyOrderId);
        isCredited.Accept(credited);
    };
    std::optional<OverlayGuard> waiting(overlay);
    // Whatever the reason is, nobody shall pay again.
    const auto tell = [&] {
        waiting.reset();
        return warningView ? WarningViewExtension::Show(*warningView, "Error/ORDER_NOT_CREDITED") : Routine();
    };

    const auto purchase = PurchaseZento(productId, buyOrderId);
    co_yield purchase->Do();
    if (const ErrorPtr error = purchase->Error()) {
        Log::Information("order " + buyOrderId + " isn't redeemed: " + error->Text());
        if (error->Code() == kCancelled) {
            settle(false);
        } else {
            co_yield tell();
        }
        co_return;
    }
    Log::Debug("order " + buyOrderId + " is redeemed");

    const Nimbra::PurchaseResult& result = purchase->Result();
    const auto credit = _backendUser->IAPBuy(Net::Parser::WriteJSON(result.Transaction), result.TransactionSignature);
    co_yield credit->Do();
    const ErrorPtr error = credit->Error();
    if (!error || error->Code().contains(kDuplicated)) {
        Log::Debug("order " + buyOrderId + " is credited");
        settle(true);
        co_return;
    }
    Log::Warning("order " + buyOrderId + " isn't credited: " + error->Text());
    co_yield tell();
}

}  // namespace Tavrin::Omber::GUI
