#pragma once

#include "engine/math/Vector.h"
#include "engine/scene/Component.h"

namespace Engine {

class Camera;

enum class PointerKind { Enter, Exit, Down, Up, Click, BeginDrag, Drag, EndDrag };

// What a handler is told of the one pointer.
struct PointerEvent {
    Vector2 position;       // on the screen
    Vector2 pressPosition;  // where the present press began
    Vector2 movement;       // since the event before
    bool isPressed = false, isDragging = false;

    Ref<SceneObject> hovered;    // now under the pointer
    Ref<SceneObject> pressed;    // was hit by the press
    Ref<SceneObject> handler;    // took the press
    Ref<SceneObject> dragged;    // takes the drag
    Ref<SceneObject> selected;   // was the last to take a press
    Ref<Engine::Camera> camera;  // through which `hovered` is seen; none for what lies on the screen itself
    Ref<Engine::Camera> pressCamera;
};

// Handlers of the pointer, each for one kind of event. An event goes to the object that was hit, or to its nearest
// ancestor with a handler for the kind: there to all such components in their order.

class IPointerEnterHandler {
public:
    virtual ~IPointerEnterHandler() = default;
    virtual void OnPointerEnter(PointerEvent& event) = 0;
};

class IPointerExitHandler {
public:
    virtual ~IPointerExitHandler() = default;
    virtual void OnPointerExit(PointerEvent& event) = 0;
};

class IPointerDownHandler {
public:
    virtual ~IPointerDownHandler() = default;
    virtual void OnPointerDown(PointerEvent& event) = 0;
};

class IPointerUpHandler {
public:
    virtual ~IPointerUpHandler() = default;
    virtual void OnPointerUp(PointerEvent& event) = 0;
};

class IPointerClickHandler {
public:
    virtual ~IPointerClickHandler() = default;
    virtual void OnPointerClick(PointerEvent& event) = 0;
};

class IDragHandler {
public:
    virtual ~IDragHandler() = default;
    // The pointer went down where a drag would come here.
    virtual void OnDragPossible(PointerEvent&) {}
    virtual void OnDrag(PointerEvent& event) = 0;
};

// These two come to the object that takes the drag.
class IBeginDragHandler {
public:
    virtual ~IBeginDragHandler() = default;
    virtual void OnBeginDrag(PointerEvent& event) = 0;
};

class IEndDragHandler {
public:
    virtual ~IEndDragHandler() = default;
    virtual void OnEndDrag(PointerEvent& event) = 0;
};

// A component that decides at run time which kinds it handles.
class IPointerHandler {
public:
    virtual ~IPointerHandler() = default;
    virtual bool Handles(PointerKind kind) const = 0;
    virtual void OnPointerEvent(PointerKind kind, PointerEvent& event) = 0;
};

// The selected object is where the last press went. A field that is being edited ends that when it is deselected.
class ISelectionHandler {
public:
    virtual ~ISelectionHandler() = default;
    virtual void OnDeselected() = 0;
};

// What happens on a collider, told to the components of its object.
class IColliderHandler {
public:
    virtual ~IColliderHandler() = default;
    virtual void OnColliderPressed() {}
    virtual void OnColliderEntered() {}
    // In every frame in which the pointer is over it.
    virtual void OnColliderOver() {}
    virtual void OnColliderLeft() {}
    // To the object where the press began, wherever the pointer is.
    virtual void OnColliderReleased() {}
};

// Callbacks for kinds of events, changed at run time. Without any, it takes every kind and does nothing: the objects
// above it get none.
class EventTrigger : public Component, public IPointerHandler {
public:
    using Callback = std::function<void(PointerEvent&)>;

    void Add(PointerKind kind, Callback callback) { _entries.push_back({kind, std::move(callback)}); }
    void Clear() { _entries.clear(); }

    bool Handles(PointerKind kind) const override;
    void OnPointerEvent(PointerKind kind, PointerEvent& event) override;

private:
    struct Entry {
        PointerKind kind;
        Callback callback;
    };
    std::vector<Entry> _entries;
};

// Whether an object has a handler for a kind, on a component that is switched on.
bool HandlesPointer(const SceneObject& object, PointerKind kind);
// The object itself or its nearest ancestor with one; none when there is none.
SceneObject* PointerHandlerOf(SceneObject* object, PointerKind kind);
// Whether the object or one above it has any handler, also for colliders. What nobody listens to hides nothing.
bool HearsPointer(const SceneObject* object);
// Calls all handlers of the kind on an object.
void SendPointer(SceneObject* object, PointerKind kind, PointerEvent& event);

}  // namespace Engine
