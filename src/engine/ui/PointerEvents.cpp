#include "engine/ui/PointerEvents.h"

#include "engine/data/EnumNames.h"
#include "engine/scene/CallAll.h"

namespace Engine {
namespace {

// One kind of event: whether a component has its interface, and the call.
struct Route {
    bool (*has)(Component* component);
    void (*send)(Component* component, PointerEvent& event);
};

template <class Interface, void (Interface::*Function)(PointerEvent&)>
constexpr Route RouteTo() {
    return {[](Component* component) { return As<Interface>(component) != nullptr; },
            [](Component* component, PointerEvent& event) {
                if (Interface* handler = As<Interface>(component)) (handler->*Function)(event);
            }};
}

constexpr Route kRoutes[] = {
    RouteTo<IPointerEnterHandler, &IPointerEnterHandler::OnPointerEnter>(),
    RouteTo<IPointerExitHandler, &IPointerExitHandler::OnPointerExit>(),
    RouteTo<IPointerDownHandler, &IPointerDownHandler::OnPointerDown>(),
    RouteTo<IPointerUpHandler, &IPointerUpHandler::OnPointerUp>(),
    RouteTo<IPointerClickHandler, &IPointerClickHandler::OnPointerClick>(),
    RouteTo<IBeginDragHandler, &IBeginDragHandler::OnBeginDrag>(),
    RouteTo<IDragHandler, &IDragHandler::OnDrag>(),
    RouteTo<IEndDragHandler, &IEndDragHandler::OnEndDrag>(),
};

bool Handles(Component* component, PointerKind kind) {
    if (!component->IsActiveAndEnabled()) return false;
    const IPointerHandler* any = As<IPointerHandler>(component);
    return (any && any->Handles(kind)) || kRoutes[static_cast<int>(kind)].has(component);
}

}  // namespace

bool HandlesPointer(const SceneObject& object, PointerKind kind) {
    return std::ranges::any_of(object.Components(), [&](Component* component) { return Handles(component, kind); });
}

SceneObject* PointerHandlerOf(SceneObject* object, PointerKind kind) {
    while (object && !HandlesPointer(*object, kind)) object = object->Parent();
    return object;
}

bool HearsPointer(const SceneObject* object) {
    constexpr int kKinds = std::size(kRoutes);
    const auto hears = [](Component* component) {
        if (component->IsActiveAndEnabled() && As<IColliderHandler>(component)) return true;
        for (int kind = 0; kind < kKinds; ++kind) {
            if (Handles(component, static_cast<PointerKind>(kind))) return true;
        }
        return false;
    };
    while (object && std::ranges::none_of(object->Components(), hears)) object = object->Parent();
    return object != nullptr;
}

void SendPointer(SceneObject* object, PointerKind kind, PointerEvent& event) {
    if (!object) return;
    CallEach(*object, "a pointer handler", [&](Component& component) {
        if (!Handles(&component, kind)) return;
        if (IPointerHandler* any = As<IPointerHandler>(&component)) any->OnPointerEvent(kind, event);
        kRoutes[static_cast<int>(kind)].send(&component, event);
    });
}

bool EventTrigger::Handles(PointerKind kind) const {
    return _entries.empty() || std::ranges::find(_entries, kind, &Entry::kind) != _entries.end();
}

void EventTrigger::OnPointerEvent(PointerKind kind, PointerEvent& event) {
    // A copy: callbacks may change the entries.
    std::vector<Callback> callbacks;
    for (const Entry& entry : _entries) {
        if (entry.kind == kind) callbacks.push_back(entry.callback);
    }
    for (const Callback& callback : callbacks) callback(event);
}

}  // namespace Engine
