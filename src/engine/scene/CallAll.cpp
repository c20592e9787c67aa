#include "engine/scene/CallAll.h"

#include "engine/core/Log.h"

namespace Engine {

void Guarded(const Component& component, std::string_view name, FunctionRef<void()> call) {
    try {
        call();
    } catch (...) {
        Log::CurrentException(std::string(component.ClassName()) + "::" + std::string(name) + " on " +
                              component.Object().Path());
    }
}

void CallEach(const SceneObject& object, std::string_view name, FunctionRef<void(Component&)> call) {
    const std::vector<Component*>& components = object.Components();
    for (std::size_t i = 0, left = components.size(); left > 0 && i < components.size(); --left) {
        Component* const component = components[i];
        Guarded(*component, name, [&] { call(*component); });
        // If it has destroyed itself, the next one stands in its place.
        if (i < components.size() && components[i] == component) ++i;
    }
}

}  // namespace Engine
