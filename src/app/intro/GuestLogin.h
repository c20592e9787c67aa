#pragma once

#include "app/intro/IPublisherLogin.h"
#include "async/executors/Executor.h"
#include "async/monads/Monad.h"
#include "engine/core/Referable.h"
#include "net/nimbra/INimbraClient.h"
#include "ui/shell/ILoadingOverlayView.h"
#include "ui/shell/IPublisherFloat.h"
#include "ui/shell/IWarningView.h"

namespace Engine {
class App;
}

namespace Tavrin::Omber {

// Makes everybody a guest. What opens his account again lies on this device, protected; see SecretStore.
class GuestLogin final : public IPublisherLogin, public GUI::IPublisherFloat {
public:
    GuestLogin(Engine::App& app, Engine::Ref<GUI::IWarningView> warning, Engine::Ref<GUI::ILoadingOverlayView> overlay);

    void SetAccounts(std::shared_ptr<Nimbra::INimbraClient> accounts) override { _accounts = std::move(accounts); }
    void doLogin(std::function<void()> callback) override;
    const std::string& mToken() const override { return _token; }

    void showFloat() override {}  // there is none on this device
    void hideFloat() override {}

    // Once a frame.
    void Update(float deltaTime) { _executor.Resume(deltaTime); }

private:
    Tessel::Routine Login(std::function<void()> callback);
    Tessel::Routine FindCode(std::string& code);
    Tessel::MonadPtr<std::string> Register();
    Tessel::MonadPtr<Nimbra::LoginResult> LogInAnew();

    Engine::App& _app;
    Engine::Ref<GUI::IWarningView> _warning;
    Engine::Ref<GUI::ILoadingOverlayView> _overlay;
    std::shared_ptr<Nimbra::INimbraClient> _accounts;
    std::string _codeFile, _token;
    std::string _unknown;  // the code that the accounts have just refused
    Tessel::Executor _executor;
};

}  // namespace Tavrin::Omber
