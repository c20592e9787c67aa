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

// The described member at an address below an object: "Frame/Glow:Image.color.a", "Transform.scale.x". None when any
// part of it is missing.
std::optional<MemberPlace> FindMember(SceneObject& root, std::string_view address);

}  // namespace Engine
