#pragma once

#include <optional>
#include <string_view>

#include "engine/scene/SceneObject.h"

// How tests and scripts point at what is on the screen. What can't be done throws, and says what is there instead.
namespace Engine {

// The object of a path in the loaded scenes: "Home/Rows/Row#2". It may begin at any object; one that is switched on
// comes first.
SceneObject& FindObject(std::string_view path);

// Where the middle of an object is seen.
Vector2 ScreenPointOf(const SceneObject& object);

// The same point, for a finger that means this object and no other.
Vector2 TouchPointOf(const SceneObject& object);

// That point of the object of a path, or none while a finger can't reach it.
std::optional<Vector2> PointInReach(std::string_view path);

// Whether something lies over the middle of an object and keeps touches from it.
bool IsCovered(const SceneObject& object);

}  // namespace Engine
