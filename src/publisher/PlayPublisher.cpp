#include "publisher/PlayPublisher.h"

#include "account/kit/LoginKit.h"
#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/net/Http.h"
#include "engine/render/PictureLoads.h"
#include "engine/render/Texture.h"
#include "engine/scene/OwnedObject.h"
#include "engine/scene/Templates.h"
#include "metagame/store/calyx/ZentoStore.h"
#include "net/http/Request.h"
#include "publisher/PaymentWindow.h"

namespace Tavrin::Omber {

namespace Log = Engine::Log;
using Tessel::NextFrame;
using Tessel::Routine;

PlayPublisher::PlayPublisher(Engine::App& app, Engine::Ref<GUI::IWarningView> warning,
                             Engine::Ref<GUI::ILoadingOverlayView> overlay, Common::IBackButtonRegister& backButton,
                             Game game)
    : _app(app), _warning(warning), _overlay(overlay), _backButton(backButton), _game(std::move(game)) {}

// There is nothing to prepare, and no button that floats over the menu.
void PlayPublisher::Call(std::string_view method, const std::vector<std::string>& arguments) {
    if (method == "doLogin") {
        if (_login.Empty()) _login.Add(LogIn());
    } else if (method == "setToken") {
        _token = arguments.at(0);
    } else if (method == "doPay") {
        _executor.Add(TakeMoney({arguments.at(0), arguments.at(1), arguments.at(2), arguments.at(3), arguments.at(4)}));
    } else if (method == "showMsg") {
        Log::Information("the publisher says: " + arguments.at(0));
    }
}

void PlayPublisher::Update(float deltaTime) {
    _login.Resume(deltaTime);
    _executor.Resume(deltaTime);
}

// The code for the game is the account's own token, by which the other services find him.
Routine PlayPublisher::LogIn() {
    const Common::BackGuard back(_backButton, [] {});  // nobody leaves the title that lies below
    const auto accounts = _game.accounts();
    TavrinPass::LoginKit kit(_app, *accounts, _game.webSite(),
                             _app.Part<Engine::Assets>().Load<Engine::Sprite>("pictures/logo"), _overlay);
    co_yield kit.Run();
    if (kit.Result()) _game.onLoginSuccess(kit.Result()->AccessToken);
}

Routine PlayPublisher::TakeMoney(Payment payment) {
    const auto source = _app.Part<Engine::Assets>().Load<Engine::Template>("pages/payment");
    while (!_app.Part<Engine::PictureLoads>().AreReady()) co_yield NextFrame;
    const Engine::OwnedObject page(Engine::Instantiate(source));
    const Engine::Ref window(page->Get<PaymentWindow>());
    const Common::BackGuard back(_backButton, [window] { window->Cancel(); });
    window->Show("Metagame/" + payment.productId,
                 Calyx::ZentoStore::PriceText(Calyx::ZentoStore::ReadPrice(payment.price).value_or(0)));

    const PlayMoney& money = _app.Part<PlayMoney>();
    for (;; co_yield NextFrame) {
        if (!window) co_return;
        const std::optional<bool> pays = window->TakeAnswer();
        if (!pays) continue;
        if (*pays && !money.comes) co_return;
        Engine::ErrorPtr error;
        for (int i = 0; i < (*pays ? money.times : 1) && !error; ++i) {
            const GUI::OverlayGuard waiting(_overlay);
            const auto told = Notify(payment, *pays);
            co_yield told->Do();
            error = told->Error();
        }
        if (*pays && error) {
            co_yield GUI::WarningViewExtension::Show(*_warning, error);
            continue;
        }
        if (*pays) _executor.Add(Report(money.after, money.times));
        co_return;
    }
}

Routine PlayPublisher::Report(int after, int times) {
    co_yield Tessel::Coroutine::Sleep(static_cast<float>(after));
    for (int i = 0; i < times; ++i) _game.onPaySuccess();
}

Tessel::MonadPtr<Tessel::None> PlayPublisher::Notify(const Payment& payment, bool isPaid) const {
    return Net::Request<Tessel::None>::Make(_app.Part<Engine::Http>(), Engine::Uri(payment.notifyUrl),
                                            Engine::HttpMethod::Post)
        ->AddField("access_token", _token)
        ->AddField("order", payment.orderId)
        ->AddField("result", isPaid ? "paid" : "cancelled")
        ->AddField("after", std::to_string(_app.Part<PlayMoney>().after))
        ->WithTimeout();
}

}  // namespace Tavrin::Omber
