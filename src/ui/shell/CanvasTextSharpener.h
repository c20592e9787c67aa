#pragma once

#include "engine/ui/Canvas.h"

namespace Tavrin::Omber::GUI {

// Lets a canvas find its size on the screen, and then stand in the world.
class CanvasTextSharpener : public Engine::Component {
public:
    void OnUpdate() override {
        if (_waits-- > 0) return;
        if (auto* canvas = Get<Engine::Canvas>()) canvas->SetMode(Engine::CanvasMode::World);
        SetEnabled(false);
    }

private:
    int _waits = 1;  // frames
};

}  // namespace Tavrin::Omber::GUI
