#include "engine/math/Rect.h"

#include "engine/math/Quaternion.h"

namespace Engine {
namespace {

Vector3 Lowest(const Vector3& a, const Vector3& b) {
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::min(a.z, b.z)};
}
Vector3 Highest(const Vector3& a, const Vector3& b) {
    return {std::max(a.x, b.x), std::max(a.y, b.y), std::max(a.z, b.z)};
}

}  // namespace

void Box3::SetMinMax(const Vector3& min, const Vector3& max) {
    extents = (max - min) * 0.5f;
    centre = min + extents;
}

void Box3::Grow(const Vector3& point) { SetMinMax(Lowest(Min(), point), Highest(Max(), point)); }
void Box3::Grow(const Box3& box) { SetMinMax(Lowest(Min(), box.Min()), Highest(Max(), box.Max())); }

bool Box3::Contains(const Vector3& point) const {
    const Vector3 min = Min(), max = Max();
    return point.x >= min.x && point.x <= max.x && point.y >= min.y && point.y <= max.y && point.z >= min.z &&
           point.z <= max.z;
}

Box3 Mapped(const Matrix& by, const Box3& box) {
    const auto reach = [&](int row) {
        return std::abs(by.m[row][0]) * box.extents.x + std::abs(by.m[row][1]) * box.extents.y +
               std::abs(by.m[row][2]) * box.extents.z;
    };
    return {by.AffinePoint(box.centre), {reach(0), reach(1), reach(2)}};
}

}  // namespace Engine
