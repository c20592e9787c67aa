/*
 * Evaluates a chain of cubic pieces between points that carry two handles each. Positions and
 * handles are turned into coefficients, and reading a point on the curve uses the coefficients
 * alone, so they have to be refreshed after points are added or written directly. The setters here
 * refresh the pieces they touch. Separately, each point's time on the curve decides which piece a
 * given t falls into.
 */
#include "ui/common/BezierCurve.h"

#include <algorithm>

#include "engine/data/EnumNames.h"

using Engine::Vector3;

ENUM_NAMES(BezierPoint::HandleStyle, Name, Connected, Broken, None)

void BezierPoint::PreCalculateCoefficients(const BezierPoint& next) {
    const Vector3 p0 = _localPos, p1 = _localPos + _outHandle, p2 = next._localPos + next._inHandle,
                  p3 = next._localPos;
    // Expands the Bezier form into powers of t, which Interpolate then evaluates. With x at 0, 1,
    // 2 and 3 for p0 to p3, the terms are 0, 0, 3 and 0, so x is 3t.
    _c1 = p3 - 3 * p2 + 3 * p1 - p0;
    _c2 = 3 * p2 - 6 * p1 + 3 * p0;
    _c3 = 3 * p1 - 3 * p0;
    _c4 = p0;
}

BezierCurve BezierCurve::UnitCurve() {
    BezierCurve curve;
    const Vector3 tangent(0.1f, 0, 0);
    curve.AddPointAt({}, tangent, 0, 0);
    curve.AddPointAt({1, 0, 0}, tangent, 1, 1);
    curve.RefreshPoints();
    return curve;
}

BezierCurve BezierCurve::Arc(float height) {
    BezierCurve curve = UnitCurve();
    if (height == 0) return curve;
    // The middle of a cubic piece takes three eighths from each inner control point, and both lie
    // at 4/3 of the height: for height 3 they are at 4, and 4 * 6/8 gives 3 again. The second
    // point's inner handle is the negated fall, which points up.
    const Vector3 rise(0.25f, height * 4 / 3), fall(0.25f, -height * 4 / 3);
    curve._points[0]._outHandle = rise;
    curve._points[0]._inHandle = -rise;
    curve._points[1]._outHandle = fall;
    curve._points[1]._inHandle = -fall;
    curve.RefreshPoints();
    return curve;
}

void BezierCurve::RefreshPoints() {
    for (std::size_t i = 0; i < _points.size(); ++i) {
        _points[i].PreCalculateCoefficients(_points[(i + 1) % _points.size()]);
    }
    dirty = false;
}

void BezierCurve::RefreshAround(int index) {
    const int count = PointCount();
    // A point shapes the piece that ends at it and the one that starts there. Adding count before
    // the modulo keeps index 0 from going negative: of 4 points, its predecessor is 3.
    _points[(index + count - 1) % count].PreCalculateCoefficients(_points[index]);
    _points[index].PreCalculateCoefficients(_points[(index + 1) % count]);
}

void BezierCurve::SetPosition(int index, const Vector3& world) {
    SetLocalPosition(index, InverseTransformPoint(world));
}

void BezierCurve::SetLocalPosition(int index, const Vector3& local) {
    _points[index]._localPos = local;
    RefreshAround(index);
}

void BezierCurve::SetHandle(int index, Vector3 BezierPoint::* moved, Vector3 BezierPoint::* other,
                            const Vector3& handle) {
    BezierPoint& point = _points[index];
    // An unchanged handle ends here, so the style and the opposite handle stay as they are.
    if (point.*moved == handle) return;
    point.*moved = handle;
    if (point.handleStyle == BezierPoint::HandleStyle::Connected) point.*other = -handle;
    // Moving one handle of a None point makes it Broken, and the other handle keeps its value.
    if (point.handleStyle == BezierPoint::HandleStyle::None) point.handleStyle = BezierPoint::HandleStyle::Broken;
    RefreshAround(index);
}
void BezierCurve::SetHandle1(int index, const Vector3& handle) {
    SetHandle(index, &BezierPoint::_inHandle, &BezierPoint::_outHandle, handle);
}
void BezierCurve::SetHandle2(int index, const Vector3& handle) {
    SetHandle(index, &BezierPoint::_outHandle, &BezierPoint::_inHandle, handle);
}

Vector3 BezierCurve::GlobalHandle1(int index) const {
    return TransformPoint((*this)[index]._localPos + (*this)[index]._inHandle);
}
Vector3 BezierCurve::GlobalHandle2(int index) const {
    return TransformPoint((*this)[index]._localPos + (*this)[index]._outHandle);
}
void BezierCurve::SetGlobalHandle1(int index, const Vector3& world) {
    SetHandle1(index, InverseTransformPoint(world) - (*this)[index]._localPos);
}
void BezierCurve::SetGlobalHandle2(int index, const Vector3& world) {
    SetHandle2(index, InverseTransformPoint(world) - (*this)[index]._localPos);
}

BezierPoint& BezierCurve::AddPointAt(const Vector3& position, const Vector3& tangent, float t, int index) {
    index = std::clamp(index, 0, PointCount());
    BezierPoint& point = *_points.emplace(_points.begin() + index);
    point._localPos = InverseTransformPoint(position);
    // Handles are stored as offsets from the point, so the handle's end is converted as a position
    // and the point subtracted, which cancels the curve's translation.
    point._inHandle = InverseTransformPoint(position - tangent) - point._localPos;
    point._outHandle = InverseTransformPoint(position + tangent) - point._localPos;
    point.tOnCurve = t;
    if (index + 1 < PointCount()) point.lengthToNext = ApproximateLength(index);
    if (index > 0) _points[index - 1].lengthToNext = ApproximateLength(index - 1);
    return point;
}

void BezierCurve::RemovePoint(int index) {
    _points.erase(_points.begin() + index);
    if (index > 0 && index < PointCount()) _points[index - 1].lengthToNext = ApproximateLength(index - 1);
}

float BezierCurve::ApproximateLength(int index) const {
    float length = 0;
    Vector3 before = Position(index);
    for (int i = 0; i < 30; ++i) {
        const Vector3 here = TransformPoint(_points[index].Interpolate(static_cast<float>(i) / 30));
        length += (here - before).Length();
        before = here;
    }
    return length;
}

Vector3 BezierCurve::GetPointAtT(float t) const {
    if (_points.empty()) return Pos;
    // A lone point has no piece to search, and the code below reads the point after the one it
    // finds.
    if (t <= 0 || PointCount() == 1) return Position(0);
    if (t >= 1) return Position(PointCount() - 1);
    int low = 0, high = PointCount() - 2;
    // Finds the last piece whose start time is not above t, which needs times in ascending order.
    // With times 0, 0.4 and 1, t = 0.7 picks the second piece, 0.3 / 0.6 = 0.5 of the way through
    // it.
    while (low < high) {
        const int middle = (low + high) / 2;
        if (t >= _points[middle + 1].tOnCurve) {
            low = middle + 1;
        } else {
            high = middle;
        }
    }
    const BezierPoint& point = _points[low];
    // Two points at the same time give a span of 0, and the check below then avoids the division.
    const float span = _points[low + 1].tOnCurve - point.tOnCurve;
    return TransformPoint(point.Interpolate(span > 0 ? (t - point.tOnCurve) / span : 0));
}

Engine::Curve BezierCurve::GetTimeCurve() const {
    std::vector<Engine::CurveKey> keys;
    keys.reserve(_points.size());
    for (const BezierPoint& point : _points) keys.push_back(point.KeyFrameWrapper());
    return Engine::Curve(std::move(keys));
}

void BezierCurve::RefreshTimeCurveTangent(const Engine::Curve& curve) {
    // Keys and points are paired by index; surplus ones on either side are ignored.
    const std::size_t count = std::min(_points.size(), curve.Keys().size());
    for (std::size_t i = 0; i < count; ++i) _points[i].SetKeyFrameWrapper(curve.Keys()[i]);
}

void BezierCurve::RefreshTOnCurveByLength() {
    if (_points.empty()) return;
    float total = 0, sum = 0;
    // The last point's length belongs to the piece back to the first one and is left out. Stored
    // lengths 1 and 3 give the times 0, 0.25 and 1.
    for (std::size_t i = 0; i + 1 < _points.size(); ++i) total += _points[i].lengthToNext;
    for (BezierPoint& point : _points) {
        point.tOnCurve = total > 0 ? sum / total : 0;
        sum += point.lengthToNext;
    }
    // Set outright, so neither rounding nor a total of 0 can leave the end short of 1.
    _points.back().tOnCurve = 1;
}

void BezierCurve::RefreshTOnCurveByAverage() {
    for (std::size_t i = 0; i < _points.size(); ++i) {
        _points[i].tOnCurve = _points.size() > 1 ? static_cast<float>(i) / static_cast<float>(_points.size() - 1) : 0;
    }
}
