#pragma once

#include "ui/shell/SendWithRetry.h"

namespace Tavrin::Nimbra {
class INimbraUser;
}

namespace Tavrin::Omber::GUI {

class ISidPanelView;

// Shows the player his own social id. An account without one has nothing to show.
class SidPanelPresenter {
public:
    // Both outlive it.
    SidPanelPresenter(Nimbra::INimbraUser& nimbraUser, ISidPanelView& view, SendPolicy sending = {})
        : _nimbraUser(nimbraUser), _view(view), _sending(std::move(sending)) {}

    Tessel::Routine Run();

private:
    Nimbra::INimbraUser& _nimbraUser;
    ISidPanelView& _view;
    const SendPolicy _sending;
};

}  // namespace Tavrin::Omber::GUI
