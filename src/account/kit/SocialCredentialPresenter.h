#pragma once

#include <functional>

#include "account/kit/LoginModel.h"
#include "account/kit/PopupView.h"
#include "account/kit/SimpleView.h"
#include "account/kit/SocialLogin.h"
#include "async/intents/Intent.h"

namespace Tavrin::TavrinPass {

// By which a service's token lets somebody in, or is tied to the guest who plays.
using NimbraLogin = std::function<Tessel::MonadPtr<Nimbra::LoginResult>(std::string serviceToken)>;

// Logs in through a social network.
class SocialCredentialPresenter {
public:
    struct Params {
        ISimpleView& View;
        TavrinPass::NimbraLogin NimbraLogin;
        ISocialLogin& SocialLogin;
        ILoginModel& LoginModel;
        Gyre::Intent SuccessIntent, FailureIntent;
        IPopupView& PopupView;
        bool IsTransfer = false;  // a guest keeps what he has
    };
    explicit SocialCredentialPresenter(Params params) : _params(std::move(params)) {}

    Tessel::Routine Run(Tessel::IReturn<Gyre::Intent>& ret);

private:
    const Params _params;
};

}  // namespace Tavrin::TavrinPass
