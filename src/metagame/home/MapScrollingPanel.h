#pragma once

#include "engine/scene/Component.h"

namespace Engine {
class BoxCollider2D;
}

namespace Tavrin::Omber::GUI {

// What is moved by hand, in units of the world.
class IDraggedMap {
public:
    virtual ~IDraggedMap() = default;
    virtual void DragDirection(Engine::Vector2 way) = 0;
    // Let go at a speed per second.
    virtual void SwipeDirection(Engine::Vector2 way, float speed) = 0;
};

// The area on which a map is dragged: its object's collider.
class MapScrollingPanel final : public Engine::Component {
public:
    void OnCreate() override;
    void OnUpdate() override;

    void SetMap(IDraggedMap& map) { _map = &map; }

private:
    Engine::Ref<Engine::BoxCollider2D> _collider;
    Engine::Ref<IDraggedMap> _map;
    bool _isDragging = false;
    Engine::Vector2 _lastPosition;
};

}  // namespace Tavrin::Omber::GUI
