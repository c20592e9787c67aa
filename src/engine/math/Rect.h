#pragma once

#include "engine/math/Vector.h"

namespace Engine {

struct Matrix;

// An area of the plane, from its lower left corner.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    static constexpr RecordForm kForm = RecordForm::Positional;
    void Fields(FieldVisitor& v) {
        v("x", x);
        v("y", y);
        v("width", width);
        v("height", height);
    }

    static Rect FromCorners(Vector2 min, Vector2 max) { return {min.x, min.y, max.x - min.x, max.y - min.y}; }
    Vector2 Min() const { return {x, y}; }
    Vector2 Max() const { return {x + width, y + height}; }
    Vector2 Size() const { return {width, height}; }
    Vector2 Centre() const { return {x + width / 2, y + height / 2}; }
    bool Contains(Vector2 p) const { return p.x >= x && p.x < x + width && p.y >= y && p.y < y + height; }
    // Touching is no overlap.
    bool Overlaps(const Rect& o) const {
        return o.x < x + width && x < o.x + o.width && o.y < y + height && y < o.y + o.height;
    }
    friend bool operator==(const Rect&, const Rect&) = default;
};

// A box along the axes: its centre and the half of its size.
struct Box3 {
    Vector3 centre, extents;

    static Box3 FromSize(const Vector3& centre, const Vector3& size) { return {centre, size * 0.5f}; }
    Vector3 Min() const { return centre - extents; }
    Vector3 Max() const { return centre + extents; }
    Vector3 Size() const { return extents * 2; }
    void SetMinMax(const Vector3& min, const Vector3& max);
    void SetMin(const Vector3& min) { SetMinMax(min, Max()); }
    void SetMax(const Vector3& max) { SetMinMax(Min(), max); }
    void Grow(const Vector3& point);
    void Grow(const Box3& box);
    bool Contains(const Vector3& point) const;
    friend bool operator==(const Box3&, const Box3&) = default;
};

// The smallest box along the axes that holds the mapped one.
Box3 Mapped(const Matrix& by, const Box3& box);

}  // namespace Engine
