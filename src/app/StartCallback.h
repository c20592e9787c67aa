#pragma once

#include <functional>

#include "engine/scene/Component.h"

namespace Tavrin::Omber {

// Does something once, at the start of the next frame, and goes.
class StartCallback : public Engine::Component {
public:
    static void Make(std::function<void()> action);

    void OnStart() override;

private:
    std::function<void()> _action;
};

}  // namespace Tavrin::Omber
