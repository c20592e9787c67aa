#pragma once

#include <functional>
#include <memory>
#include <string>

#include "async/executors/Executor.h"
#include "async/monads/Monad.h"
#include "engine/core/Referable.h"
#include "net/nimbra/INimbraClient.h"
#include "ui/shell/ILoadingOverlayView.h"
#include "ui/shell/IWarningView.h"

namespace Engine {
class App;
}

namespace Tavrin::Omber {

// Makes everybody a guest. What opens his account again lies on this device, protected; see SecretStore.
class GuestLogin final {
public:
    GuestLogin(Engine::App& app, Engine::Ref<GUI::IWarningView> warning, Engine::Ref<GUI::ILoadingOverlayView> overlay);

    // Calls back with a code that opens his account. It tells him itself what goes wrong, and never calls back then.
    using Callback = std::function<void(const std::string& code)>;
    void LogIn(std::shared_ptr<Nimbra::INimbraClient> accounts, Callback callback);

    // Once a frame.
    void Update(float deltaTime) { _executor.Resume(deltaTime); }

private:
    Tessel::Routine Login(Callback callback);
    Tessel::Routine FindCode(std::string& code);
    Tessel::MonadPtr<std::string> Register();
    void Keep(const std::string& code);
    Tessel::MonadPtr<Nimbra::LoginResult> LogInAnew(std::string& code);

    Engine::App& _app;
    Engine::Ref<GUI::IWarningView> _warning;
    Engine::Ref<GUI::ILoadingOverlayView> _overlay;
    std::shared_ptr<Nimbra::INimbraClient> _accounts;
    std::string _codeFile;
    std::string _unknown;  // the code that the accounts have just refused
    Tessel::Executor _executor;
};

}  // namespace Tavrin::Omber
