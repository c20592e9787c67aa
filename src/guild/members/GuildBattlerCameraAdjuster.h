#pragma once

#include "engine/scene/Component.h"

namespace Engine {
class Camera;
class CanvasScaler;
}  // namespace Engine

namespace Tavrin::Omber::GUI::Guild {

// On a camera that draws the figures of a page's canvas: they fill as much of its picture on every screen.
class GuildBattlerCameraAdjuster final : public Engine::Component {
public:
    void OnStart() override;

private:
    void Adjust();

    Engine::Ref<Engine::Camera> _camera;
    Engine::Ref<Engine::CanvasScaler> _scaler;  // of the canvas around it; may be none
    float _size = 1;                            // the camera's, as designed
};

}  // namespace Tavrin::Omber::GUI::Guild
