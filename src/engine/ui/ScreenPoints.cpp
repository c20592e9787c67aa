#include "engine/ui/ScreenPoints.h"

#include "engine/render/Camera.h"

namespace Engine {

std::optional<Vector2> PointOnRect(const RectTransform& rect, Vector2 screenPoint, const Camera* camera) {
    const Matrix toLocal = rect.WorldToLocal();
    Vector3 near(screenPoint.x, screenPoint.y, 0), far(screenPoint.x, screenPoint.y, 1);
    if (camera) {
        near = camera->ScreenToWorldPoint({screenPoint.x, screenPoint.y, 1});
        far = camera->ScreenToWorldPoint({screenPoint.x, screenPoint.y, 2});
    }
    const Vector3 a = toLocal.AffinePoint(near), b = toLocal.AffinePoint(far);
    const float depth = b.z - a.z;
    if (!(std::abs(depth) > 1e-9f)) return std::nullopt;
    const Vector3 met = a - (b - a) * (a.z / depth);
    if (!std::isfinite(met.x) || !std::isfinite(met.y)) return std::nullopt;
    return met.XY();
}

Matrix WorldToScreen(const Camera* camera) { return camera ? camera->WorldToScreen() : Matrix(); }

bool IsRectAt(const RectTransform& rect, Vector2 screenPoint, const Matrix& worldToScreen) {
    if (!(rect.Width() > 0 && rect.Height() > 0)) return false;
    // By its corners on the screen; one that is seen from the edge is nowhere.
    std::array<Vector2, 4> corners;
    const auto world = rect.WorldCorners();
    for (std::size_t i = 0; i < 4; ++i) corners[i] = worldToScreen.Point(world[i]).XY();
    bool left = false, right = false;
    for (std::size_t i = 0; i < 4; ++i) {
        const Vector2 side = corners[(i + 1) % 4] - corners[i], to = screenPoint - corners[i];
        const float turn = side.x * to.y - side.y * to.x;
        left |= turn > 0;
        right |= turn < 0;
    }
    return left != right;
}

}  // namespace Engine
