#include "guild/members/GuildBattlerCameraAdjuster.h"

#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/ui/Canvas.h"

namespace Tavrin::Omber::GUI::Guild {

void GuildBattlerCameraAdjuster::OnStart() {
    _camera = Get<Engine::Camera>();
    const auto* const canvas = GetInParents<Engine::Canvas>();
    _scaler = canvas ? canvas->Get<Engine::CanvasScaler>() : nullptr;
    if (!_camera || !_scaler) return;
    _size = _camera->halfHeight;
    Part<Engine::Screen>().Changed.Connect(Owned(), [this] { Adjust(); });
    Adjust();
}

// What stands on the canvas grows with it, and so does what the camera sees.
void GuildBattlerCameraAdjuster::Adjust() {
    if (!_camera || !_scaler) return;
    const Engine::Vector2 screen = Part<Engine::Screen>().Size();
    _camera->halfHeight = _size * _scaler->ScaleFor(screen) * _scaler->ReferenceResolution().y / screen.y;
}

}  // namespace Tavrin::Omber::GUI::Guild
