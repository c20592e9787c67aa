#pragma once

#include "account/kit/PopupView.h"
#include "account/kit/ProfileModel.h"
#include "account/kit/SidView.h"
#include "async/intents/Intent.h"
#include "net/nimbra/INimbraUser.h"
#include "ui/shell/PageQueue.h"

namespace Tavrin::TavrinPass {

// Lets the player choose his social id, once and for all.
class SidPresenter {
public:
    struct Params {
        ISidView& View;
        Gyre::Intent BackIntent;
        Nimbra::INimbraUser& NimbraUser;
        ISidPopupView& SidPopupView;
        IProfileModel& ProfileModel;
        IPopupView& PopupView;
    };
    explicit SidPresenter(Params params);

    Tessel::Routine Run(Tessel::IReturn<Gyre::Intent>& ret);

private:
    Tessel::Routine Change();

    const Params _params;
    Omber::GUI::PageQueue _cmdQueue;
    Engine::Connections _connections;
};

}  // namespace Tavrin::TavrinPass
