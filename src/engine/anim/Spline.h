#pragma once

#include <vector>

#include "engine/scene/Component.h"

namespace Engine {

// A smooth way through points, measured so that one can walk along it by distance.
class Spline : public Component {
public:
    std::vector<Vector3> points;  // in own space

    void Fields(FieldVisitor& v) override { v("points", points); }
    void OnCreate() override { Refresh(); }
    void OnRestored() override { _reach.clear(); }

    // Measures the way anew, at once. Positions are the world's at that moment.
    void Refresh();
    bool IsInitialised() const { return !_reach.empty(); }
    float Length() const { return _reach.empty() ? 0 : _reach.back(); }

    // By share of the parameter, 0 to 1.
    Vector3 Position(float parameter) const;
    Vector3 Tangent(float parameter) const;
    Vector3 PositionByDistance(float distance) const { return Position(ParameterAt(distance)); }

    // Both clamped to the way.
    float ParameterAt(float distance) const;
    float DistanceAt(float parameter) const;

private:
    std::vector<Vector3> _world;
    std::vector<float> _reach;  // the distance at the end of each chord
};

// Something that stands on a spline.
class SplineWalker : public Component {
public:
    Ref<Spline> spline;
    float initialDistance = 0;

    void Fields(FieldVisitor& v) override {
        v("spline", spline);
        v("initialDistance", initialDistance);
    }
    void OnCreate() override { SetDistance(initialDistance); }

    float Distance() const { return _distance; }
    void SetDistance(float distance);

private:
    float _distance = 0;
};

}  // namespace Engine
