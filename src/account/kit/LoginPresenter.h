#pragma once

#include "account/kit/LoginModel.h"
#include "account/kit/LoginView.h"
#include "account/kit/PopupView.h"
#include "account/kit/SimpleView.h"
#include "net/nimbra/INimbraClient.h"

namespace Tavrin::TavrinPass {

// The account's first page: the player chooses how he comes in. Who comes as a guest is in at once.
class LoginPresenter : private KitPresenter {
public:
    struct Params {
        Engine::AssetRef<Engine::Sprite> GameLogo;
        ILoginView& View;
        ISimpleView& LoadingView;
        Gyre::Intent EmailCredentialIntent, FacebookCredentialIntent, TwitterCredentialIntent;
        Nimbra::INimbraClient& Nimbra;
        Nimbra::INimbraUser* NimbraUser;  // the guest who plays already; may be none
        ILoginModel& LoginModel;
        IPopupView& PopupView;
    };
    explicit LoginPresenter(Params params);

    Tessel::Routine Run(Tessel::IReturn<Gyre::Intent>& ret);

private:
    // For a failure: the page stays, or comes again if the player has left meanwhile.
    Tessel::Routine Fail(std::string content);
    Tessel::Routine ShowGuestSid();
    Tessel::Routine RegisterGuest();

    const Params _params;
};

}  // namespace Tavrin::TavrinPass
