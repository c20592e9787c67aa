#pragma once

#include <optional>
#include <string_view>

#include "engine/scene/SceneObject.h"

namespace Engine {

struct MemberPlace {
    Component* component;
    void* member;
    const TypeRecord* type;
};

// The object at a path below another, or that one itself for an empty path; see SceneObject::FindChild.
SceneObject* ObjectAt(SceneObject& root, std::string_view path);

// "Frame/Glow:active", with which data switches an object on and off: the object. None for any other address.
SceneObject* FindSwitch(SceneObject& root, std::string_view address);

// The described member at an address below an object: "Frame/Glow:Image.color.a", "Transform.scale.x". None when any
// part of it is missing.
std::optional<MemberPlace> FindMember(SceneObject& root, std::string_view address);

}  // namespace Engine
