#include "quest/road/ShadowOnSpline.h"

#include "engine/anim/Spline.h"
#include "engine/scene/Transform.h"

using namespace Engine;

void ShadowOnSpline::OnCreate() { _splineWalker = GetInParents<SplineWalker>(); }

void ShadowOnSpline::OnUpdate() {
    if (!_splineWalker || !_splineWalker->spline) return;
    const Spline& way = *_splineWalker->spline;
    const Vector3 ahead = way.Tangent(way.ParameterAt(_splineWalker->Distance()));
    Transform().SetRotation(Quaternion::LookRotation(ahead) * Quaternion::Euler({90, 0, 0}));
}
