#pragma once

#include <functional>
#include <optional>
#include <string>

#include "account/kit/EmailCredentialView.h"
#include "account/kit/SocialCredentialPresenter.h"

namespace Engine {
class Browser;
}

namespace Tavrin::TavrinPass {

// Logs in by an address and its password, or ties the guest who plays to them. Whom the device knows by his address
// comes in without a form.
class EmailCredentialPresenter {
public:
    struct Params {
        IEmailCredentialView& View;
        ISimpleView& LoadingView;
        Gyre::Intent BackIntent, SuccessIntent;
        TavrinPass::NimbraLogin NimbraLogin;
        std::function<Tessel::MonadPtr<Nimbra::AuthResult>(std::string email, std::string password)> EmailAuth;
        ILoginModel& LoginModel;
        IPopupView& PopupView;
        bool IsTransfer = false;  // a guest keeps what he has
        std::string OptInUrl;     // the account service's pages
        Engine::Browser& Browser;
    };
    explicit EmailCredentialPresenter(Params params) : _params(std::move(params)) {}

    Tessel::Routine Run(Tessel::IReturn<Gyre::Intent>& ret);

private:
    Tessel::Routine WaitForInput();
    Tessel::Routine Authorise();
    Tessel::Routine LogIn(std::string authCode);
    Tessel::Routine Transferred(std::string authCode, const Tessel::IMonad<Nimbra::LoginResult>& login);

    const Params _params;
    std::optional<Gyre::Intent> _leaveIntent;  // none: the page goes on
};

}  // namespace Tavrin::TavrinPass
