#pragma once

#include <array>
#include <optional>

#include "engine/scene/Transform.h"

namespace Engine {

class Camera;

// The point of a rectangle's plane that is seen at a point of the screen, in the rectangle's own space. None when it
// is seen from the edge.
std::optional<Vector2> PointOnRect(const RectTransform& rect, Vector2 screenPoint, const Camera* camera);

// What brings points of the world to the screen.
Matrix WorldToScreen(const Camera* camera);

// Whether a rectangle is seen at a point of the screen.
bool IsRectAt(const RectTransform& rect, Vector2 screenPoint, const Matrix& worldToScreen);

}  // namespace Engine
