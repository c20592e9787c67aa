#pragma once

#include "account/kit/LoginModel.h"
#include "account/kit/PasswordView.h"
#include "account/kit/PopupView.h"
#include "account/kit/ProfileModel.h"
#include "account/kit/SimpleView.h"
#include "net/nimbra/INimbraClient.h"

namespace Tavrin::TavrinPass {

// Changes the password of a player with an address.
class PasswordPresenter : private KitPresenter {
public:
    struct Params {
        IPasswordView& View;
        ISimpleView& LoadingView;
        Gyre::Intent BackIntent;
        Nimbra::INimbraUser& NimbraUser;
        Nimbra::INimbraClient& Nimbra;
        ILoginModel& LoginModel;
        IProfileModel& ProfileModel;
        IPopupView& PopupView;
    };
    explicit PasswordPresenter(Params params);

    Tessel::Routine Run(Tessel::IReturn<Gyre::Intent>& ret);

private:
    Tessel::Routine Change();

    const Params _params;
};

}  // namespace Tavrin::TavrinPass
