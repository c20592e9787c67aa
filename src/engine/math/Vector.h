#pragma once

#include <algorithm>
#include <cmath>

#include "engine/data/Fields.h"

namespace Engine {

struct Vector2 {
    float x = 0, y = 0;

    static constexpr RecordForm kForm = RecordForm::Positional;
    void Fields(FieldVisitor& v) {
        v({"x", 1}, x);
        v({"y", 2}, y);
    }

    // 0: x, 1: y.
    float& operator[](int axis) { return axis == 0 ? x : y; }
    float operator[](int axis) const { return axis == 0 ? x : y; }
    float Length() const { return std::sqrt(x * x + y * y); }
    friend bool operator==(const Vector2&, const Vector2&) = default;
    friend Vector2 operator+(Vector2 a, Vector2 b) { return {a.x + b.x, a.y + b.y}; }
    friend Vector2 operator-(Vector2 a, Vector2 b) { return {a.x - b.x, a.y - b.y}; }
    friend Vector2 operator-(Vector2 a) { return {-a.x, -a.y}; }
    friend Vector2 operator*(Vector2 a, Vector2 b) { return {a.x * b.x, a.y * b.y}; }
    friend Vector2 operator*(Vector2 a, float f) { return {a.x * f, a.y * f}; }
    friend Vector2 operator*(float f, Vector2 a) { return a * f; }
    friend Vector2 operator/(Vector2 a, float f) { return {a.x / f, a.y / f}; }
    Vector2& operator+=(Vector2 o) { return *this = *this + o; }
};

// x right, y up, z forward.
struct Vector3 {
    float x = 0, y = 0, z = 0;

    Vector3() = default;
    constexpr Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    constexpr Vector3(Vector2 v) : x(v.x), y(v.y) {}

    static constexpr RecordForm kForm = RecordForm::Positional;
    void Fields(FieldVisitor& v) {
        v({"x", 1}, x);
        v({"y", 2}, y);
        v({"z", 3}, z);
    }

    Vector2 XY() const { return {x, y}; }
    float Length() const { return std::sqrt(x * x + y * y + z * z); }
    // Of length one; a vector without length stays zero.
    Vector3 Normalised() const;
    friend bool operator==(const Vector3&, const Vector3&) = default;
    friend Vector3 operator+(const Vector3& a, const Vector3& b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend Vector3 operator-(const Vector3& a, const Vector3& b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend Vector3 operator-(const Vector3& a) { return {-a.x, -a.y, -a.z}; }
    friend Vector3 operator*(const Vector3& a, const Vector3& b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
    friend Vector3 operator*(const Vector3& a, float f) { return {a.x * f, a.y * f, a.z * f}; }
    friend Vector3 operator*(float f, const Vector3& a) { return a * f; }
    friend Vector3 operator/(const Vector3& a, float f) { return {a.x / f, a.y / f, a.z / f}; }
    Vector3& operator+=(const Vector3& o) { return *this = *this + o; }
};

inline float Dot(const Vector3& a, const Vector3& b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
inline Vector3 Cross(const Vector3& a, const Vector3& b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}

inline Vector3 Vector3::Normalised() const {
    const float length = Length();
    return length > 1e-5f ? *this / length : Vector3();
}

struct Vector4 {
    float x = 0, y = 0, z = 0, w = 0;

    static constexpr RecordForm kForm = RecordForm::Positional;
    void Fields(FieldVisitor& v) {
        v({"x", 1}, x);
        v({"y", 2}, y);
        v({"z", 3}, z);
        v({"w", 4}, w);
    }
    friend bool operator==(const Vector4&, const Vector4&) = default;
};

// Clamped to the ends; LerpUnclamped goes on beyond them.
template <class T>
T LerpUnclamped(const T& a, const T& b, float t) {
    return a + (b - a) * t;
}
template <class T>
T Lerp(const T& a, const T& b, float t) {
    return LerpUnclamped(a, b, std::clamp(t, 0.0f, 1.0f));
}

// Halves go to the even neighbour.
int RoundToInt(float value);
// Truncates; what lies outside the range, or is no number, becomes the nearest end or 0.
int ToInt(float value);
int ToInt(double value);
bool Approximately(float a, float b);

}  // namespace Engine
