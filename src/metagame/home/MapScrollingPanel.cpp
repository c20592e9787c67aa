/*
 * Turns pointer input into movement of the map set by SetMap. A press inside the collider starts a
 * drag, each held frame passes on the step since the last one, and the release passes the final
 * step with its speed. Positions are in world units, or in screen units without a main camera.
 */
#include "metagame/home/MapScrollingPanel.h"

#include "async/util/DeltaTimer.h"
#include "engine/render/Camera.h"
#include "engine/scene/Collider.h"
#include "engine/ui/Input.h"

namespace Tavrin::Omber::GUI {
namespace {

Engine::Vector2 InWorld(Engine::Vector2 screenPoint) {
    const Engine::Camera* const camera = Engine::Camera::Main();
    if (!camera) return screenPoint;
    const Engine::Vector3 point = camera->ScreenToWorldPoint({screenPoint.x, screenPoint.y, 0});
    return {point.x, point.y};
}

}  // namespace

void MapScrollingPanel::OnCreate() { _collider = Get<Engine::BoxCollider2D>(); }

void MapScrollingPanel::OnUpdate() {
    const auto& input = Part<Engine::Input>();
    if (!_isDragging && !input.PointerWentDown()) return;
    const Engine::Vector2 position = InWorld(input.PointerPosition());
    if (input.PointerWentDown()) {
        if (!_collider || !_collider->Contains(position)) return;
        // Starts the steps at the press, so the map doesn't jump from where the last drag ended.
        _lastPosition = position;
        _isDragging = true;
    } else if (input.IsPointerHeld()) {
        if (_map) _map->DragDirection(position - _lastPosition);
        _lastPosition = position;
    } else {
        _isDragging = false;
        const Engine::Vector2 way = position - _lastPosition;
        const float delta = DeltaTimer::Timer().DeltaTime();
        // A way of 0.5 in 0.02 seconds gives a speed of 25; a frame without duration gives 0
        // instead of a division by zero.
        if (_map) _map->SwipeDirection(way, delta > 0 ? way.Length() / delta : 0);
    }
}

}  // namespace Tavrin::Omber::GUI
