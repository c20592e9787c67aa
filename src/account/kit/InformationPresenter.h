#pragma once

#include "account/kit/InformationView.h"
#include "account/kit/LoginModel.h"
#include "account/kit/PopupView.h"
#include "account/kit/ProfileModel.h"
#include "account/kit/SimpleView.h"
#include "async/intents/Intent.h"
#include "ui/shell/PageQueue.h"

namespace Engine {
class Http;
}

namespace Tavrin::TavrinPass {

// The account's own page. From there its social id and its password are changed, and the player logs out.
class InformationPresenter {
public:
    struct Params {
        IInformationView &EmailView, &SocialView;  // of accounts with an address, and of others
        ISimpleView& LoadingView;
        Gyre::Intent PasswordEditIntent, SidEditIntent;
        ILoginModel& LoginModel;
        IProfileModel& ProfileModel;
        ILogOutPopupView& LogOutPopupView;
        Engine::Http& Http;
    };
    explicit InformationPresenter(Params params);

    Tessel::Routine Run(Tessel::IReturn<Gyre::Intent>& ret);

private:
    void Choose(Engine::Signal<>& event, const Gyre::Intent& next);
    Tessel::Routine ShowProfile();
    Tessel::Routine FindTwitterPicture();
    Tessel::Routine LogOut();

    const Params _params;
    IInformationView& _view;
    bool _hasUpdate = false;  // the picture's own address is known
    Omber::GUI::PageQueue _cmdQueue;
    Gyre::Intent _next;  // once the page closes
    Engine::Connections _connections;
};

}  // namespace Tavrin::TavrinPass
