#pragma once

#include <string>

#include "async/intents/Block.h"
#include "async/monads/Monad.h"
#include "engine/core/Signal.h"

namespace Tavrin::Omber::GUI {

// A page under one of several tabs.
class ITabPresenter {
public:
    virtual ~ITabPresenter() = default;
    // Comes in after the panel that the tag names, serves the player, and ends by handing over the block that plays its
    // leave.
    virtual Gyre::Routine Run(std::string tag, Tessel::IReturn<Gyre::Block>& ret) = 0;
    // Asks the page to end; the tag names the panel that follows. It may come at any time, also while the page isn't
    // there or still comes in.
    virtual void Interrupt(std::string tag) = 0;
};

// One that does something when its own tab is pressed.
class IPressAgainTabPresenter {
public:
    virtual ~IPressAgainTabPresenter() = default;
    virtual void PressTabAgain() = 0;
};

// A strip of tabs.
class ITabSelector {
public:
    virtual ~ITabSelector() = default;
    // Shows which tab is open.
    virtual void Select(int idx) = 0;

    Engine::Signal<int> OnSelect;  // a press, with the tab's index
};

}  // namespace Tavrin::Omber::GUI
