#include "publisher/SDKMain.h"

#include <optional>

#include "engine/core/Log.h"
#include "metagame/store/BrenvalePurchaser.h"
#include "metagame/store/PublisherOrders.h"
#include "net/nimbra/INimbraClient.h"

namespace Tavrin::Omber {

using Engine::ErrorPtr;
namespace Log = Engine::Log;
using Tessel::Routine;

namespace {

struct LoginData {
    std::string token;
    void Fields(Engine::FieldVisitor& v) { v(Engine::Key("token").Required(), token); }
};
struct UserData {
    std::string id;
    void Fields(Engine::FieldVisitor& v) { v(Engine::Key("id").Required(), id); }
};

}  // namespace

SDKMain::SDKMain(Parts parts)
    : _parts(std::move(parts)), _orders(_parts.preferences), _zentoPurchase(_parts.http, *this) {}

void SDKMain::doInit() {
    Log::Debug("doInit android calling....");
    _parts.activity.Call("doInit", {"main"});
}

// ---- Who plays -----------------------------------------------------------------------------------------------------

void SDKMain::SetAccounts(std::shared_ptr<Nimbra::INimbraClient> accounts, std::string webSite) {
    _webSite = std::move(webSite);
    _hostThirdpf = accounts->GetParams().HostURL;
    if (_hostThirdpf.ends_with('/')) _hostThirdpf.pop_back();
    _accounts = std::move(accounts);
    Log::Debug("thirdpf: " + _hostThirdpf);
}

void SDKMain::doLogin(std::function<void()> callback) {
    _loginSucc = std::move(callback);
    Log::Debug("SDKMain doLogin calling...");
    Log::Debug("doLogin android calling....");
    _parts.activity.Call("doLogin", {"msg"});
}

void SDKMain::onSDKMainLoginSuccess(std::string code) {
    Log::Debug("a login code has come");
    _executor.Add(getId(std::move(code)));
}

Routine SDKMain::getId(std::string code) {
    const auto login = Net::Request<PublisherAnswer<LoginData>>::Make(
                           _parts.http, Engine::Uri(_hostThirdpf + "/client/login"), Engine::HttpMethod::Post)
                           ->AddField("appid", std::string(pfID))
                           ->AddField("channel", std::string(channel))
                           ->AddField("code", std::move(code))
                           ->WithTimeout()
                           ->Map([](const PublisherAnswer<LoginData>& answer) {
                               Log::Debug("getId: " + answer.Errno);
                               if (answer.Errno != "200") throw Engine::Exception("login failed .");
                               return answer.data.token;
                           });
    const Common::BackGuard back(_parts.backButton, [] {});
    std::optional<GUI::OverlayGuard> waiting(_parts.overlay);
    co_yield login->Do();
    if (const ErrorPtr error = login->Error()) {
        waiting.reset();
        Log::Warning("login failed ." + (error->Code().empty() ? "" : " " + error->Code()));
        LoginFailed.Raise(error);
        co_return;
    }
    _token = login->Result();
    _uid.clear();  // somebody else may have been here
    co_yield getUserId();
    waiting.reset();
    if (const auto callback = std::exchange(_loginSucc, nullptr)) callback();
    setToken();
}

Routine SDKMain::getUserId() {
    if (_token.empty()) co_return;
    const auto user =
        Net::Request<PublisherAnswer<UserData>>::Make(
            _parts.http,
            Engine::Uri(_parts.host_account + "/oauth/user/me?access_token=" + Engine::Uri::Encode(_token)),
            Engine::HttpMethod::Get)
            ->WithTimeout();
    co_yield user->Do();
    if (user->Error()) {
        Log::Warning("getUserId: " + (user->Error()->Code().empty() ? "no user" : user->Error()->Code()));
        co_return;
    }
    Log::Debug("getUserId: done");
    _uid = user->Result().data.id;
}

void SDKMain::setToken() { _parts.activity.Call("setToken", {_token}); }

void SDKMain::backToLogin(const std::string&) {
    if (!userLogout.HasHandlers()) return;
    userLogout.Raise();
    _token.clear();
}

// ---- Who pays ------------------------------------------------------------------------------------------------------

void SDKMain::doPay(const std::string& price, const std::string& productId, const std::string& orderId,
                    const std::string& gameUid, std::function<void()> callback) {
    Log::Debug("sdkmain doPay calling.....price: " + price + ", productId: " + productId + ", " + orderId);
    _payAction = std::move(callback);
    _parts.activity.Call(
        "doPay", {price, productId, orderId, gameUid, _hostThirdpf + "/notify/channel/" + std::string(channel)});
}

// Takes the callback at once: another payment may begin before this one is looked after.
void SDKMain::onSDKMainPaySuccess() {
    Log::Debug("onPaySuccess calling....");
    _executor.Add(startCheck(std::exchange(_payAction, nullptr)));
}

Routine SDKMain::startCheck(std::function<void()> payAction) {
    co_yield Tessel::Coroutine::Sleep(_parts.paySeconds);
    Log::Debug("onPaySuccess payAction  calling....");
    if (payAction) payAction();
}

void SDKMain::saveOrders(const std::string& productId, const std::string& orderId) { _orders.Add(productId, orderId); }

void SDKMain::CheckFailedOrders(std::shared_ptr<GUI::BrenvalePurchaser> purchaser) {
    _executor.Add(checkFailedOrder(std::move(purchaser)));
}

Routine SDKMain::checkFailedOrder(std::shared_ptr<GUI::BrenvalePurchaser> purchaser) {
    const std::vector<PendingOrders::Order> orders = _orders.All();
    if (!orders.empty()) Log::Debug("pending orders: " + std::to_string(orders.size()));
    for (const PendingOrders::Order& order : orders) {
        co_yield purchaser->Buy(order.productId, order.orderId, {})->Do();
    }
}

// ---- Windows -------------------------------------------------------------------------------------------------------

void SDKMain::showMsg(const std::string& text) {
    Log::Debug("showMsg android calling....");
    _parts.activity.Call("showMsg", {text});
}
void SDKMain::showFloat() { _parts.activity.Call("showFloat", {"msg"}); }
void SDKMain::hideFloat() { _parts.activity.Call("hideFloat", {"msg"}); }

}  // namespace Tavrin::Omber
