#pragma once

#include "engine/scene/Component.h"

namespace Engine {
class CanvasScaler;
}

namespace Tavrin::Omber {

// Fits a canvas to the screen: a wider one keeps the whole height of the design, a narrower one its whole width.
class CustomCanvasScaler : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void OnStart() override;

private:
    Engine::Ref<Engine::CanvasScaler> _canvasScaler;
};

}  // namespace Tavrin::Omber
