#pragma once

#include "engine/core/Signal.h"

namespace Tavrin::Omber::GUI {

// The publisher's own button, which floats over the menu, and through which a player may log out.
class IPublisherFloat {
public:
    virtual ~IPublisherFloat() = default;
    virtual void showFloat() = 0;
    virtual void hideFloat() = 0;

    Engine::Signal<> userLogout;
};

}  // namespace Tavrin::Omber::GUI
