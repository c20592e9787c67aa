#include <limits>
#include <numbers>

#include "engine/math/Quaternion.h"

namespace Engine {
namespace {

constexpr float kRadians = std::numbers::pi_v<float> / 180;

template <class T>
int Truncated(T value) {
    constexpr int kLowest = std::numeric_limits<int>::min(), kHighest = std::numeric_limits<int>::max();
    if (std::isnan(value)) return 0;
    if (value <= static_cast<T>(kLowest)) return kLowest;
    if (value >= static_cast<T>(kHighest)) return kHighest;
    return static_cast<int>(value);
}

float SnapAngle(float degrees) {
    const float right = std::round(degrees / 90) * 90;
    return WrapAngle(std::abs(degrees - right) < 0.001f ? right : degrees);
}

}  // namespace

int RoundToInt(float value) { return Truncated(std::nearbyint(value)); }
int ToInt(float value) { return Truncated(value); }
int ToInt(double value) { return Truncated(value); }

bool Approximately(float a, float b) { return std::abs(a - b) < 1e-6f * std::max({1.0f, std::abs(a), std::abs(b)}); }

float WrapAngle(float degrees) {
    const float rest = std::fmod(degrees, 360.0f);
    if (rest > 0) return rest;
    return rest < 0 && rest + 360 < 360 ? rest + 360 : 0;
}

Quaternion Quaternion::Euler(const Vector3& degrees) {
    return AngleAxis(degrees.y, {0, 1, 0}) * AngleAxis(degrees.x, {1, 0, 0}) * AngleAxis(degrees.z, {0, 0, 1});
}

Quaternion Quaternion::AngleAxis(float degrees, const Vector3& axis) {
    const Vector3 unit = axis.Normalised();
    const float half = degrees * kRadians / 2, sine = std::sin(half);
    return {unit.x * sine, unit.y * sine, unit.z * sine, std::cos(half)};
}

Quaternion Quaternion::LookRotation(const Vector3& forward, const Vector3& up) {
    const Vector3 f = forward.Normalised();
    if (f == Vector3()) return {};
    Vector3 r = Cross(up, f).Normalised();
    if (r == Vector3()) r = Cross(std::abs(f.y) > 0.9f ? Vector3(0, 0, -f.y) : Vector3(0, 1, 0), f).Normalised();
    const Vector3 u = Cross(f, r);
    // From the matrix whose columns are r, u and f; the largest component first, so that nothing is divided by zero.
    const float trace = r.x + u.y + f.z;
    if (trace > 0) {
        const float s = std::sqrt(trace + 1) * 2;
        return {(u.z - f.y) / s, (f.x - r.z) / s, (r.y - u.x) / s, s / 4};
    }
    if (r.x > u.y && r.x > f.z) {
        const float s = std::sqrt(1 + r.x - u.y - f.z) * 2;
        return {s / 4, (u.x + r.y) / s, (f.x + r.z) / s, (u.z - f.y) / s};
    }
    if (u.y > f.z) {
        const float s = std::sqrt(1 + u.y - r.x - f.z) * 2;
        return {(u.x + r.y) / s, s / 4, (f.y + u.z) / s, (f.x - r.z) / s};
    }
    const float s = std::sqrt(1 + f.z - r.x - u.y) * 2;
    return {(f.x + r.z) / s, (f.y + u.z) / s, s / 4, (r.y - u.x) / s};
}

Vector3 Quaternion::EulerAngles() const {
    // In double precision: looking almost straight up or down, the other two angles follow from tiny numbers.
    const double a = x, b = y, c = z, d = w;
    const double sine = 2 * (d * a - b * c), depth = d * d + c * c - a * a - b * b, side = 2 * (a * c + d * b);
    const auto angle = [](double opposite, double adjacent) {
        return SnapAngle(static_cast<float>(std::atan2(opposite, adjacent) * 180 / std::numbers::pi));
    };
    const float pitch = angle(sine, std::hypot(side, depth));
    // Straight up or down, z turns about the same line as y.
    if (pitch == 90 || pitch == 270) return {pitch, angle(2 * (d * b - a * c), d * d + a * a - b * b - c * c), 0};
    return {pitch, angle(side, depth), angle(2 * (a * b + d * c), d * d + b * b - a * a - c * c)};
}

Quaternion Quaternion::Normalised() const {
    const float length = std::sqrt(x * x + y * y + z * z + w * w);
    return length > 0 ? Quaternion{x / length, y / length, z / length, w / length} : Quaternion{};
}

Quaternion operator*(const Quaternion& a, const Quaternion& b) {
    return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y - a.x * b.z + a.y * b.w + a.z * b.x,
            a.w * b.z + a.x * b.y - a.y * b.x + a.z * b.w, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
}

Vector3 operator*(const Quaternion& q, const Vector3& v) {
    const Vector3 axis(q.x, q.y, q.z);
    const Vector3 t = 2 * Cross(axis, v);
    return v + q.w * t + Cross(axis, t);
}

Quaternion Slerp(const Quaternion& a, const Quaternion& b, float t) {
    t = std::clamp(t, 0.0f, 1.0f);
    float cosine = a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
    const float sign = cosine < 0 ? -1.0f : 1.0f;  // the shorter way round
    cosine *= sign;
    float from = 1 - t, to = t;
    if (cosine < 0.9995f) {
        const float angle = std::acos(cosine), sine = std::sin(angle);
        from = std::sin((1 - t) * angle) / sine;
        to = std::sin(t * angle) / sine;
    }
    to *= sign;
    return Quaternion{a.x * from + b.x * to, a.y * from + b.y * to, a.z * from + b.z * to, a.w * from + b.w * to}
        .Normalised();
}

Matrix Matrix::Placement(const Vector3& position, const Quaternion& q, const Vector3& scale) {
    const float xx = q.x * q.x, yy = q.y * q.y, zz = q.z * q.z;
    const float xy = q.x * q.y, xz = q.x * q.z, yz = q.y * q.z, wx = q.w * q.x, wy = q.w * q.y, wz = q.w * q.z;
    return {{{(1 - 2 * (yy + zz)) * scale.x, 2 * (xy - wz) * scale.y, 2 * (xz + wy) * scale.z, position.x},
             {2 * (xy + wz) * scale.x, (1 - 2 * (xx + zz)) * scale.y, 2 * (yz - wx) * scale.z, position.y},
             {2 * (xz - wy) * scale.x, 2 * (yz + wx) * scale.y, (1 - 2 * (xx + yy)) * scale.z, position.z},
             {0, 0, 0, 1}}};
}

Matrix Matrix::Inverse() const {
    // Gauss-Jordan with pivots. A matrix without inverse (a scale of zero) gives zeros.
    double a[4][8];
    for (int i = 0; i < 4; ++i) {
        for (int j = 0; j < 4; ++j) {
            a[i][j] = m[i][j];
            a[i][j + 4] = i == j;
        }
    }
    for (int column = 0; column < 4; ++column) {
        int pivot = column;
        for (int i = column + 1; i < 4; ++i) {
            if (std::abs(a[i][column]) > std::abs(a[pivot][column])) pivot = i;
        }
        if (std::abs(a[pivot][column]) < 1e-30) return {{{}, {}, {}, {0, 0, 0, 1}}};
        std::swap(a[pivot], a[column]);
        const double divisor = a[column][column];
        for (double& value : a[column]) value /= divisor;
        for (int i = 0; i < 4; ++i) {
            if (i == column) continue;
            const double factor = a[i][column];
            for (int j = 0; j < 8; ++j) a[i][j] -= factor * a[column][j];
        }
    }
    Matrix inverse;
    for (int i = 0; i < 4; ++i) {
        for (int j = 0; j < 4; ++j) inverse.m[i][j] = static_cast<float>(a[i][j + 4]);
    }
    return inverse;
}

Vector3 Matrix::Point(const Vector3& p) const {
    const Vector3 result = AffinePoint(p);
    const float w = m[3][0] * p.x + m[3][1] * p.y + m[3][2] * p.z + m[3][3];
    return w == 1 || w == 0 ? result : result / w;
}

Vector3 Matrix::AffinePoint(const Vector3& p) const { return Vector(p) + Vector3(m[0][3], m[1][3], m[2][3]); }

Vector3 Matrix::Vector(const Vector3& v) const {
    return {m[0][0] * v.x + m[0][1] * v.y + m[0][2] * v.z, m[1][0] * v.x + m[1][1] * v.y + m[1][2] * v.z,
            m[2][0] * v.x + m[2][1] * v.y + m[2][2] * v.z};
}

Matrix operator*(const Matrix& a, const Matrix& b) {
    Matrix product;
    for (int i = 0; i < 4; ++i) {
        for (int j = 0; j < 4; ++j) {
            product.m[i][j] =
                a.m[i][0] * b.m[0][j] + a.m[i][1] * b.m[1][j] + a.m[i][2] * b.m[2][j] + a.m[i][3] * b.m[3][j];
        }
    }
    return product;
}

}  // namespace Engine
