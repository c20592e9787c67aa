#pragma once

#include "account/kit/InformationView.h"
#include "account/kit/LoginModel.h"
#include "account/kit/PopupView.h"
#include "account/kit/ProfileModel.h"
#include "account/kit/SimpleView.h"
#include "account/kit/SocialLogin.h"
#include "net/nimbra/INimbraUser.h"

namespace Engine {
class Http;
}

namespace Tavrin::TavrinPass {

// The account's own page. From there its social id and its password are changed, and the player logs out.
class InformationPresenter : private KitPresenter {
public:
    struct Params {
        IInformationView &EmailView, &SocialView;  // of accounts with an address, and of others
        ISimpleView& LoadingView;
        Gyre::Intent PasswordEditIntent, SidEditIntent;
        Nimbra::INimbraUser& NimbraUser;
        ILoginModel& LoginModel;
        IProfileModel& ProfileModel;
        IPopupView& PopupView;
        ILogOutPopupView& LogOutPopupView;
        Engine::Http& Http;
    };
    explicit InformationPresenter(Params params);

    Tessel::Routine Run(Tessel::IReturn<Gyre::Intent>& ret);

    // By which a social network's token is tied to an account.
    using BindAccount = std::function<Tessel::MonadPtr<Tessel::None>(std::string serviceToken)>;
    // Ties the account to a social network too, and shows the page anew. No button does it, since there is no network.
    Tessel::Routine BindSocialAccount(ISocialLogin& socialLogin, BindAccount bindAccount);

private:
    Tessel::Routine ShowProfile();
    Tessel::Routine FindTwitterPicture();
    Tessel::Routine LogOut();

    const Params _params;
    IInformationView& _view;
    bool _hasUpdate = false;  // the picture's own address is known
};

}  // namespace Tavrin::TavrinPass
