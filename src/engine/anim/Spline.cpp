/*
 * Lays a curve through points and converts between distance along it and its parameter. Refresh()
 * takes the points into world space and then sums chord lengths into a table; positions and
 * tangents come from those points, distances from the table. Later changes to the points or the
 * transform count only after another Refresh().
 */
#include "engine/anim/Spline.h"

#include <algorithm>

#include "engine/scene/Transform.h"

namespace Engine {
namespace {

// The table has one entry more than this, and entry i belongs to parameter i / kChords.
constexpr int kChords = 512;

// One piece of the way between its inner two points, and its derivative.
Vector3 Between(const Vector3& a, const Vector3& b, const Vector3& c, const Vector3& d, float t) {
    // Gives b at t = 0 and c at t = 1, so neighbouring pieces meet; a and d only bend the way
    // between.
    return 0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * (t * t) + (3 * b - a - 3 * c + d) * (t * t * t));
}
Vector3 Slope(const Vector3& a, const Vector3& b, const Vector3& c, const Vector3& d, float t) {
    return 0.5f * ((c - a) + (2 * a - 5 * b + 4 * c - d) * (2 * t) + (3 * b - a - 3 * c + d) * (3 * t * t));
}

// The ends are continued in a straight line.
template <class Piece>
Vector3 At(const std::vector<Vector3>& points, float parameter, Piece piece) {
    if (points.size() < 2) return points.empty() ? Vector3() : piece(points[0], points[0], points[0], points[0], 0);
    const int last = static_cast<int>(points.size()) - 1;
    const float along = std::clamp(parameter, 0.0f, 1.0f) * static_cast<float>(last);
    // At parameter 1 with four points, along is 3 but i stays 2, so t is 1 and points[i + 1]
    // exists.
    const int i = std::min(ToInt(along), last - 1);
    const Vector3 before = i > 0 ? points[i - 1] : 2 * points[0] - points[1];
    const Vector3 after = i + 2 <= last ? points[i + 2] : 2 * points[last] - points[last - 1];
    return piece(before, points[i], points[i + 1], after, along - static_cast<float>(i));
}

}  // namespace

void Spline::Refresh() {
    _world.clear();
    for (const Vector3& point : points) _world.push_back(Transform().PointToWorld(point));
    // Even without points there is one entry, which marks the spline as initialised with length 0.
    _reach.assign(1, 0);
    if (_world.size() < 2) return;
    Vector3 before = _world.front();
    for (int i = 1; i <= kChords; ++i) {
        const Vector3 next = Position(static_cast<float>(i) / kChords);
        _reach.push_back(_reach.back() + (next - before).Length());
        before = next;
    }
}

Vector3 Spline::Position(float parameter) const { return At(_world, parameter, Between); }
Vector3 Spline::Tangent(float parameter) const { return At(_world, parameter, Slope).Normalised(); }

float Spline::ParameterAt(float distance) const {
    if (_reach.size() < 2) return 0;
    const auto end = std::ranges::lower_bound(_reach, std::clamp(distance, 0.0f, Length()));
    // There is no entry before the first to measure from.
    if (end == _reach.begin()) return 0;
    const float chord = *end - *(end - 1);
    const float share = chord > 0 ? (std::min(distance, Length()) - *(end - 1)) / chord : 0;
    // If entries 3 and 4 are 6 and 8, distance 7 finds entry 4 with share 0.5, giving 3.5 /
    // kChords.
    return (static_cast<float>(end - _reach.begin() - 1) + share) / kChords;
}

float Spline::DistanceAt(float parameter) const {
    if (_reach.size() < 2) return 0;
    const float along = std::clamp(parameter, 0.0f, 1.0f) * kChords;
    const int i = std::min(ToInt(along), kChords - 1);
    return Lerp(_reach[i], _reach[i + 1], along - static_cast<float>(i));
}

void SplineWalker::SetDistance(float distance) {
    // Kept as given, though the position stops at the ends of the way.
    _distance = distance;
    if (!spline) return;
    if (!spline->IsInitialised()) spline->Refresh();  // it may be created after its walkers
    Transform().SetPosition(spline->PositionByDistance(distance));
}

}  // namespace Engine
