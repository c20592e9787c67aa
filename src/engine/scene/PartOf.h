#pragma once

#include <string>
#include <string_view>

#include "engine/core/Error.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// A part that the code of `object` needs at a path below it. Throws when it isn't there.
template <class T>
T& PartOf(const SceneObject& object, std::string_view path) {
    const SceneObject* const child = object.FindChild(path);
    T* const part = child ? child->Get<T>() : nullptr;
    if (part) return *part;
    throw Exception("\"" + object.Name() + "\" has no " + std::string(ShortTypeName<T>()) + " at \"" +
                    std::string(path) + "\"");
}

}  // namespace Engine
