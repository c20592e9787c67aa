#include "metagame/store/GemStorePresenter.h"

#include "async/executors/Executor.h"
#include "data/player/LocalStorage.h"
#include "metagame/store/IPublisherPayment.h"
#include "metagame/store/IStoreView.h"

namespace Tavrin::Omber::GUI {

using Engine::ErrorPtr;
using Tessel::IReturn;
using Tessel::Routine;
using Tessel::Monad::Do;

GemStorePresenter::GemStorePresenter(IGemStoreView& view, IFunctionalView& functionalView, const PageServices& services,
                                     std::shared_ptr<BrenvalePurchaser> purchaser)
    : _view(view), _functionalView(functionalView), _services(services), _purchaser(std::move(purchaser)) {
    _view.OnCommodityButton.Connect(_connections, [this](const std::string& id) { OnCommodityButton(id); });
}

Routine GemStorePresenter::Enter(std::string) {
    _services.storage.SetHasReadGemStore(true);
    Tessel::Executor both;
    both.Add(UpdateGemStoreView());
    both.Add(_view.Enter());
    co_yield both.Join();
}

Routine GemStorePresenter::Leave(std::string) { return _view.Leave(); }

void GemStorePresenter::UpdateStoreTip() {
    _services.storage.HasReadGemStore() ? _view.DisableReadGemStoreTip() : _view.EnableReadGemStoreTip();
    ShowStoreTip(_functionalView, _services.storage);
}

Routine GemStorePresenter::UpdateGemStoreView() {
    // Only once: whoever gets no answer can leave.
    co_yield _services.SendOnce([this] { return _purchaser->LoadPackages(); })->Do();
    std::shared_ptr<UpdateGemStoreRequest> request;
    const auto products = _services.Send([&] { return request = _purchaser->GetGemStoreProducts(); });
    co_yield products->Do();
    if (products->Error()) {  // the player has read it
        if (_isEmpty) _view.UpdateGemStore({}, -1);
        if (Net::IsSessionOver(*products->Error())) _queue.Interrupt();
        co_return;
    }
    _isEmpty = false;
    _view.UpdateGemStore(products->Result(), request->PremiumExpiry - _services.user.ServerUtcNow());
    UpdateStoreTip();
}

// ---- Buying --------------------------------------------------------------------------------------------------------

void GemStorePresenter::OnCommodityButton(const std::string& productId) {
    _queue.TryRun([this, productId] { return BuyGem(productId); });
}

Routine GemStorePresenter::BuyGem(std::string productId) {
    const std::string itemPrice = _purchaser->GetPriceString(productId);
    const bool yes =
        co_yield Do<bool>([&](IReturn<bool>& ret) { return _view.DisplayCheckBuyContent(productId, itemPrice, ret); });
    if (!yes) co_return;

    const std::string orderId =
        co_yield Do<std::string>([&](IReturn<std::string>& ret) { return getOrder(productId, ret); });
    if (orderId.empty()) co_return;
    // Once the money is there, this page looks after it, or if it has closed, whoever looks after all that is pending.
    const auto isPaid = [this, here = std::weak_ptr(_here), purchaser = _purchaser, productId, orderId] {
        if (!here.expired() && _queue.IsOpen()) {
            _queue.Enqueue([this, productId, orderId] { return buySuccess(productId, orderId); });
        } else {
            purchaser->Publisher().CheckFailedOrders(purchaser);
        }
    };
    _purchaser->Publisher().doPay(_purchaser->getPirceById(productId), productId, orderId,
                                  _services.user.Player().ObjectId(), isPaid);
    co_yield UpdateGemStoreView();
}

Routine GemStorePresenter::getOrder(std::string productId, IReturn<std::string>& orderId) {
    IPublisherPayment& publisher = _purchaser->Publisher();
    ErrorPtr error;
    {
        const OverlayGuard waiting(_services.sending.overlay);
        if (publisher.mUid().empty()) co_yield publisher.getUserId();
        if (publisher.mUid().empty()) {
            publisher.showMsg("网络错误，请重试");
            error = std::make_shared<Net::RequestException>(Net::RequestError::NetworkError());
        } else {
            const auto order = _purchaser->MakeOrder(productId, _services.user.Player().ObjectId());
            co_yield order->Do();
            error = order->Error();
            if (!error) orderId.Accept(order->Result());
        }
    }
    if (!error) co_return;
    co_yield WarningViewExtension::Show(*_services.sending.warning, error);
    if (Net::IsSessionOver(*error)) _queue.Interrupt();
}

Routine GemStorePresenter::buySuccess(std::string productId, std::string orderId) {
    co_yield _purchaser->Buy(productId, orderId, _services.sending.warning, _services.sending.overlay)->Do();
    co_yield UpdateGemStoreView();
}

}  // namespace Tavrin::Omber::GUI
