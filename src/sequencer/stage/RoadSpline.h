#pragma once

#include "engine/math/Vector.h"

namespace Engine {
class Spline;
}

// A road grows along x: its points can be found by theirs. What lies before or behind it counts as its nearest end.
namespace RoadSplineExtensionMethod {

float CalculateTF(const Engine::Spline& spline, float x);
float CalculateDistance(const Engine::Spline& spline, float x);
Engine::Vector3 CalculatePosition(const Engine::Spline& spline, float x);
// The height of the road below a point.
Engine::Vector3 CalculatePositionWithZ(const Engine::Spline& spline, const Engine::Vector3& point);

}  // namespace RoadSplineExtensionMethod
