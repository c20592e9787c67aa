#pragma once

#include <functional>
#include <memory>
#include <string>

#include "async/executors/Executor.h"
#include "async/monads/Monad.h"
#include "engine/core/App.h"
#include "net/nimbra/INimbraClient.h"
#include "publisher/INativeActivity.h"
#include "ui/common/IBackButtonRegister.h"
#include "ui/shell/ILoadingOverlayView.h"
#include "ui/shell/IWarningView.h"

namespace Tavrin::Omber {

class PaymentWindow;

// How money behaves. A script may change it: `Part<PlayMoney>()`.
class PlayMoney : public Engine::AppPart {
public:
    explicit PlayMoney(Engine::App&) {}

    bool comes = true;
    int after = 0;  // seconds
    int times = 1;  // that the same order is paid and reported
};

// The publisher's part of this device: who plays is asked by the account's own pages, and everybody pays with play
// money.
class PlayPublisher final : public INativeActivity {
public:
    static constexpr float kPaySeconds = 0.5f;  // play money is there at once: this is for the eye

    // What it asks of the game, and tells it.
    struct Game {
        std::function<std::shared_ptr<Nimbra::INimbraClient>()> accounts;
        std::function<std::string()> webSite;  // of the accounts
        std::function<void(const std::string& code)> onLoginSuccess;
        std::function<void()> onPaySuccess;
    };

    // All outlive it.
    PlayPublisher(Engine::App& app, Engine::Ref<GUI::IWarningView> warning,
                  Engine::Ref<GUI::ILoadingOverlayView> overlay, Common::IBackButtonRegister& backButton, Game game);

    void Call(std::string_view method, const std::vector<std::string>& arguments) override;
    // Once a frame.
    void Update(float deltaTime);

private:
    struct Payment {
        std::string price, productId, orderId, gameUid, notifyUrl;
    };

    Tessel::Routine LogIn();
    Tessel::Routine TakeMoney(Payment payment);
    Tessel::Routine Report(int after, int times);
    Tessel::MonadPtr<Tessel::None> Notify(const Payment& payment, bool isPaid) const;

    Engine::App& _app;
    const Engine::Ref<GUI::IWarningView> _warning;
    const Engine::Ref<GUI::ILoadingOverlayView> _overlay;
    Common::IBackButtonRegister& _backButton;
    const Game _game;
    std::string _token;
    Tessel::Executor _login;  // one at a time
    Tessel::Executor _executor;
};

}  // namespace Tavrin::Omber
