#pragma once

#include "account/kit/PopupView.h"
#include "account/kit/ProfileModel.h"
#include "account/kit/SidView.h"
#include "account/kit/SimpleView.h"
#include "net/nimbra/INimbraUser.h"

namespace Tavrin::TavrinPass {

// Lets the player choose his social id, once and for all.
class SidPresenter : private KitPresenter {
public:
    struct Params {
        ISidView& View;
        ISimpleView& LoadingView;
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
};

}  // namespace Tavrin::TavrinPass
