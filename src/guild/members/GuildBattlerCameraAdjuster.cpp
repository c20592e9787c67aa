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

// The more of the page is seen from top to bottom, the more of the figures' world is.
void GuildBattlerCameraAdjuster::Adjust() {
    if (!_camera || !_scaler) return;
    const Engine::Vector2 screen = Part<Engine::Screen>().Size();
    const float pageHeight = screen.y / _scaler->ScaleFor(screen);
    _camera->halfHeight = _size * pageHeight / _scaler->ReferenceResolution().y;
}

}  // namespace Tavrin::Omber::GUI::Guild
