#include "sequencer/stage/RoadSpline.h"

#include <algorithm>

#include "engine/anim/Spline.h"

using Engine::Spline;
using Engine::Vector3;

namespace RoadSplineExtensionMethod {

float CalculateTF(const Spline& spline, float x) {
    const float first = spline.Position(0).x, last = spline.Position(1).x;
    const float target = std::min(std::max(x, first), std::max(first, last));
    float parameter = 0.5f, step = 0.5f;
    for (int i = 0; i < 32; ++i) {
        const float here = spline.Position(parameter).x;
        if (Engine::Approximately(here, target)) break;
        step /= 2;
        parameter += target > here ? step : -step;
    }
    return parameter;
}

float CalculateDistance(const Spline& spline, float x) { return spline.DistanceAt(CalculateTF(spline, x)); }
Vector3 CalculatePosition(const Spline& spline, float x) { return spline.Position(CalculateTF(spline, x)); }

Vector3 CalculatePositionWithZ(const Spline& spline, const Vector3& point) {
    const Vector3 ground = CalculatePosition(spline, point.x);
    return {ground.x, ground.y, point.z};
}

}  // namespace RoadSplineExtensionMethod
