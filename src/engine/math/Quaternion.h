#pragma once

#include "engine/math/Vector.h"

namespace Engine {

// A rotation. Angles are in degrees and turn about z, then x, then y.
struct Quaternion {
    float x = 0, y = 0, z = 0, w = 1;

    static Quaternion Euler(const Vector3& degrees);
    static Quaternion AngleAxis(float degrees, const Vector3& axis);
    // Looks along `forward` with `up` above; the identity for a zero vector.
    static Quaternion LookRotation(const Vector3& forward, const Vector3& up = {0, 1, 0});

    // Each in [0, 360); within 0.001 of a multiple of 90, that multiple.
    Vector3 EulerAngles() const;
    Quaternion Inverse() const { return {-x, -y, -z, w}; }
    Quaternion Normalised() const;

    // First b, then a.
    friend Quaternion operator*(const Quaternion& a, const Quaternion& b);
    friend Vector3 operator*(const Quaternion& q, const Vector3& v);
    friend bool operator==(const Quaternion&, const Quaternion&) = default;
};

Quaternion Slerp(const Quaternion& a, const Quaternion& b, float t);

// Brings an angle into [0, 360).
float WrapAngle(float degrees);

// Column vectors: a point p becomes M · p.
struct Matrix {
    float m[4][4] = {{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}};

    static Matrix Placement(const Vector3& position, const Quaternion& rotation, const Vector3& scale);
    Matrix Inverse() const;

    // Divides by w, so it serves projections too.
    Vector3 Point(const Vector3& p) const;
    // Without the division; right for placements.
    Vector3 AffinePoint(const Vector3& p) const;
    // Rotation and scale, no translation.
    Vector3 Vector(const Vector3& v) const;

    friend Matrix operator*(const Matrix& a, const Matrix& b);
};

}  // namespace Engine
