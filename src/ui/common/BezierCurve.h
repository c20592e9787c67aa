#pragma once

#include <cstdint>
#include <vector>

#include "engine/math/Curve.h"
#include "engine/math/Quaternion.h"

class BezierCurve;

// A point of a curve with a handle on either side, and the cubic piece from here to the next point.
class BezierPoint {
public:
    // What the second handle does when the first one is moved.
    enum class HandleStyle : std::int32_t { Connected = 0, Broken = 1, None = 2 };

    HandleStyle handleStyle{};
    float lengthToNext = 0;
    float tOnCurve = 0;             // where on the whole curve it lies, 0 to 1
    float tTanIn = 0, tTanOut = 0;  // slopes of the time curve here

    void Fields(Engine::FieldVisitor& v) {
        v({"handleStyle", 1}, handleStyle);
        v({"localPos", 2}, _localPos);
        v({"inHandle", 3}, _inHandle);
        v({"outHandle", 4}, _outHandle);
        v({"lengthToNext", 5}, lengthToNext);
        v({"tOnCurve", 6}, tOnCurve);
        v({"tTanIn", 7}, tTanIn);
        v({"tTanOut", 8}, tTanOut);
    }

    // In the curve's space; handles count from the point. Changing one reshapes the pieces on both sides.
    const Engine::Vector3& LocalPosition() const { return _localPos; }
    const Engine::Vector3& Handle1() const { return _inHandle; }
    const Engine::Vector3& Handle2() const { return _outHandle; }

    // Of the time curve. Only its slopes can be set.
    Engine::CurveKey KeyFrameWrapper() const { return {tOnCurve, tOnCurve, tTanIn, tTanOut}; }
    void SetKeyFrameWrapper(const Engine::CurveKey& key) {
        tTanIn = key.inTangent;
        tTanOut = key.outTangent;
    }

    // Of the piece that begins here, from 0 to 1; in the curve's space.
    Engine::Vector3 Interpolate(float t) const { return ((_c1 * t + _c2) * t + _c3) * t + _c4; }
    // A tenth of the slope.
    Engine::Vector3 InterpolateTangent(float t) const { return ((3 * t * _c1 + 2 * _c2) * t + _c3) * 0.1f; }
    void PreCalculateCoefficients(const BezierPoint& next);

private:
    friend class BezierCurve;

    Engine::Vector3 _localPos, _inHandle, _outHandle;
    Engine::Vector3 _c1, _c2, _c3, _c4;
};
const Engine::EnumTable& NamesOf(BezierPoint::HandleStyle);

// A smooth way through points with handles, placed as a whole. After reading or building one, refresh its points.
class BezierCurve {
public:
    static constexpr int MAX_ITERATION = 8;
    static constexpr float MIN_LENGTH = 0.1f;

    bool dirty = true;  // its points wait for RefreshPoints()
    Engine::Vector3 Pos;
    Engine::Quaternion Rotation;
    Engine::Vector3 Scale{1, 1, 1};

    // Straight along x, from zero to one.
    static BezierCurve UnitCurve();
    // The same in an arc, as high as this.
    static BezierCurve Arc(float height);

    void Fields(Engine::FieldVisitor& v) { v({"points", 1}, _points); }

    int PointCount() const { return static_cast<int>(_points.size()); }
    const BezierPoint& operator[](int index) const { return _points[static_cast<std::size_t>(index)]; }
    BezierPoint& operator[](int index) { return _points[static_cast<std::size_t>(index)]; }

    // From the curve's space to the world and back.
    Engine::Vector3 TransformPoint(const Engine::Vector3& v) const { return TransformVector(v) + Pos; }
    Engine::Vector3 InverseTransformPoint(const Engine::Vector3& v) const {
        return Rotation.Inverse() * Unscaled(v - Pos);
    }
    Engine::Vector3 TransformVector(const Engine::Vector3& v) const { return Rotation * v * Scale; }
    Engine::Vector3 InverseTransformVector(const Engine::Vector3& v) const { return Rotation.Inverse() * Unscaled(v); }

    // Works out every piece anew; the last point leads to the first one.
    void RefreshPoints();

    Engine::Vector3 Position(int index) const { return TransformPoint((*this)[index]._localPos); }
    void SetPosition(int index, const Engine::Vector3& world);
    void SetLocalPosition(int index, const Engine::Vector3& local);
    // The other handle mirrors it while they are connected.
    void SetHandle1(int index, const Engine::Vector3& handle);
    void SetHandle2(int index, const Engine::Vector3& handle);
    // Where the handles end in the world.
    Engine::Vector3 GlobalHandle1(int index) const;
    Engine::Vector3 GlobalHandle2(int index) const;
    void SetGlobalHandle1(int index, const Engine::Vector3& world);
    void SetGlobalHandle2(int index, const Engine::Vector3& world);

    // Before the point that has the index now, or at the end. Position and tangent are the world's.
    BezierPoint& AddPointAt(const Engine::Vector3& position, const Engine::Vector3& tangent, float t, int index);
    void RemovePoint(int index);
    // Of the piece that begins at a point.
    float ApproximateLength(int index) const;

    // In the world; t from 0 to 1 over the whole curve.
    Engine::Vector3 GetPointAtT(float t) const;
    // How the curve's own time runs: one key for each point.
    Engine::Curve GetTimeCurve() const;
    void RefreshTimeCurveTangent(const Engine::Curve& curve);
    // Spread the points' times by the lengths of the pieces, or evenly.
    void RefreshTOnCurveByLength();
    void RefreshTOnCurveByAverage();

private:
    Engine::Vector3 Unscaled(const Engine::Vector3& v) const { return {v.x / Scale.x, v.y / Scale.y, v.z / Scale.z}; }
    void RefreshAround(int index);
    void SetHandle(int index, Engine::Vector3 BezierPoint::* moved, Engine::Vector3 BezierPoint::* other,
                   const Engine::Vector3& handle);

    std::vector<BezierPoint> _points;
};
