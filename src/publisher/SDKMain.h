#pragma once

#include <functional>
#include <string>

#include "async/executors/Executor.h"
#include "engine/core/Error.h"
#include "metagame/store/IPublisherPayment.h"
#include "metagame/store/PendingOrders.h"
#include "publisher/INativeActivity.h"
#include "publisher/IPublisherLogin.h"
#include "publisher/ZentoPurchase.h"
#include "ui/common/IBackButtonRegister.h"
#include "ui/shell/ILoadingOverlayView.h"
#include "ui/shell/IPublisherFloat.h"

namespace Engine {
class Http;
}

namespace Tavrin::Omber {

// The bridge to the publisher: to his windows on this device, and to his services for logins and payments. The entry
// component has the only one, and forwards what the device says. Tokens and codes are never written to the log.
class SDKMain final : public IPublisherLogin, public IPublisherPayment, public GUI::IPublisherFloat {
public:
    struct Parts {
        Engine::Http& http;
        Engine::Preferences& preferences;
        INativeActivity& activity;
        std::string host_account;  // the publisher's service that knows his people
        // While he is asked who has logged in, one lies over the title, and the other does nothing.
        Engine::Ref<GUI::ILoadingOverlayView> overlay = {};
        Common::IBackButtonRegister* backButton = nullptr;
        float paySeconds = 3;  // from a payment to the time when the publisher's services know of it
    };
    // All parts outlive it.
    explicit SDKMain(Parts parts);

    void doInit();
    // Once a frame.
    void Update(float deltaTime) { _executor.Resume(deltaTime); }

    // ---- Who plays
    void SetAccounts(std::shared_ptr<Nimbra::INimbraClient> accounts, std::string webSite) override;
    const std::shared_ptr<Nimbra::INimbraClient>& Accounts() const { return _accounts; }
    const std::string& WebSite() const { return _webSite; }
    void doLogin(std::function<void()> callback) override;
    void onSDKMainLoginSuccess(std::string code);
    Tessel::Routine getUserId() override;
    const std::string& mToken() const override { return _token; }
    const std::string& mUid() const override { return _uid; }
    void backToLogin(const std::string& text) override;
    // A code that the device had was of no use. Whoever hears it tells the player.
    Engine::Signal<const Engine::ErrorPtr&> LoginFailed;

    // ---- Who pays
    const std::string& host_thirdpf() const override { return _hostThirdpf; }
    void doPay(const std::string& price, const std::string& productId, const std::string& orderId,
               const std::string& gameUid, std::function<void()> callback) override;
    void onSDKMainPaySuccess();
    void saveOrders(const std::string& productId, const std::string& orderId) override;
    void CheckFailedOrders(std::shared_ptr<GUI::BrenvalePurchaser> purchaser) override;
    PendingOrders& Orders() override { return _orders; }
    ZentoPurchase& zentoPurchase() { return _zentoPurchase; }

    void showMsg(const std::string& text) override;
    void showFloat() override;
    void hideFloat() override;

private:
    Tessel::Routine getId(std::string code);
    Tessel::Routine startCheck(std::function<void()> payAction);
    Tessel::Routine checkFailedOrder(std::shared_ptr<GUI::BrenvalePurchaser> purchaser);
    void setToken();

    const Parts _parts;
    PendingOrders _orders;
    ZentoPurchase _zentoPurchase;
    std::shared_ptr<Nimbra::INimbraClient> _accounts;
    std::string _webSite, _hostThirdpf, _token, _uid;
    std::function<void()> _loginSucc;  // of the latest login that was asked for
    std::function<void()> _payAction;  // of the latest payment
    Tessel::Executor _executor;
};

}  // namespace Tavrin::Omber
