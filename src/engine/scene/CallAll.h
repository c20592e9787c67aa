#pragma once

#include <string_view>
#include <utility>

#include "engine/core/FunctionRef.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// Runs something of a component's. An exception ends only this call, and is logged under the component's class and
// path.
void Guarded(const Component& component, std::string_view name, FunctionRef<void()> call);

// Guarded calls on the components that an object has now, in their order; those removed by an earlier call are left
// out.
void CallEach(const SceneObject& object, std::string_view name, FunctionRef<void(Component&)> call);

// Calls a method of an interface on all running components of an object that have it; on none without an object:
//     CallAll<&IDragHandler::OnDragPossible>(object, event);
template <auto Method, class... Arguments>
void CallAll(const SceneObject* object, Arguments&&... arguments) {
    constexpr std::string_view kText = __PRETTY_FUNCTION__, kMethod = kText.substr(kText.find("Method = "));
    constexpr std::string_view kName = kMethod.substr(0, kMethod.find_first_of(",]"));
    const auto call = [&]<class T, class... Parameters>(void (T::*)(Parameters...)) {
        CallEach(*object, kName.substr(kName.rfind(':') + 1), [&](Component& component) {
            T* const listener = component.IsActiveAndEnabled() ? As<T>(&component) : nullptr;
            if (listener) (listener->*Method)(arguments...);
        });
    };
    if (object) call(Method);
}

}  // namespace Engine
