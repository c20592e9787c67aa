/*
 * Tells where a ray or a point meets an area on a scene object, and what room that area takes up
 * in the world. Hit asks whether the collider is running and leaves the geometry to Meet: the
 * solid box clips the ray in its own space, the flat areas follow it to the plane of the object
 * and count crossings of an outline. Shapes are stored in the object's own space and taken through
 * the transform at each question, so a moved object needs no update here.
 */
#include "engine/scene/Collider.h"

#include "engine/scene/IBounded.h"
#include "engine/scene/Transform.h"

namespace Engine {

std::optional<float> Collider::Hit(const Vector3& origin, const Vector3& direction) const {
    return IsActiveAndEnabled() ? Meet(origin, direction) : std::nullopt;
}

// ---- BoxCollider ---------------------------------------------------------------------------------------------------

void BoxCollider::Fields(FieldVisitor& v) {
    v("centre", _centre);
    v("size", _size);
}

void BoxCollider::OnCreate() {
    // A size that data or code has set stays; only an all-zero one is fitted.
    if (_size != Vector3()) return;
    std::optional<Box3> seen;
    for (const IBounded* bounded : Object().GetAllInChildren<IBounded>(true)) {
        const Box3 box = bounded->Bounds();
        // A renderer with nothing to show would still pull the box towards its centre.
        if (box.extents == Vector3()) continue;
        if (seen) {
            seen->Grow(box);
        } else {
            seen = box;
        }
    }
    // The collected bounds are in the world, the members in the object's own space. With nothing
    // to fit, a unit box round the stored centre is taken.
    const Box3 own = seen ? Mapped(Transform().WorldToLocal(), *seen) : Box3::FromSize(_centre, {1, 1, 1});
    _centre = own.centre;
    _size = own.Size();
}

Box3 BoxCollider::Bounds() const { return Mapped(Transform().LocalToWorld(), Box3::FromSize(_centre, _size)); }

std::optional<float> BoxCollider::Meet(const Vector3& origin, const Vector3& direction) const {
    const Matrix toLocal = Transform().WorldToLocal();
    // The direction isn't normalised after the mapping, so a distance along it means the same here
    // as in the world, whatever the scale.
    const Vector3 from = toLocal.AffinePoint(origin) - _centre, along = toLocal.Vector(direction);
    if (along == Vector3()) return std::nullopt;
    // The part of the line that lies between each pair of sides.
    float enter = 0, leave = std::numeric_limits<float>::max();
    for (float Vector3::* axis : {&Vector3::x, &Vector3::y, &Vector3::z}) {
        const float half = std::abs(_size.*axis) / 2;
        // Parallel to this pair of sides, so the division below has no answer: the line lies
        // between them all the way or misses.
        if (along.*axis == 0) {
            if (std::abs(from.*axis) > half) return std::nullopt;
            continue;
        }
        const float low = (-half - from.*axis) / (along.*axis), high = (half - from.*axis) / (along.*axis);
        // With half 1, from -3 and along 2, low is 1 and high is 2. As enter starts at 0, a ray
        // that begins inside gives 0, and a box behind it has leave below enter.
        enter = std::max(enter, std::min(low, high));
        leave = std::min(leave, std::max(low, high));
    }
    return enter <= leave ? std::optional(enter) : std::nullopt;
}

// ---- Areas of the plane --------------------------------------------------------------------------------------------

bool Collider2D::Contains(Vector2 point) const { return IsActiveAndEnabled() && Surrounds(point); }

bool Collider2D::Surrounds(Vector2 point) const {
    std::vector<Vector2> corners = Corners();
    for (Vector2& corner : corners) corner = Transform().PointToWorld(corner).XY();
    // A line from the point to the right crosses the outline an odd number of times.
    bool inside = false;
    // The first edge joins the last corner to the first, which closes the outline. Without corners
    // the loop never runs.
    for (std::size_t i = 0, before = corners.size() - 1; i < corners.size(); before = i++) {
        const Vector2 a = corners[i], b = corners[before];
        // One end must lie above the point's height and the other not, so a shared corner isn't
        // counted twice and a level edge never reaches the division. For a (0,0), b (4,4) and the
        // point (1,2) the edge is crossed at x 2, which is to the right.
        if ((a.y > point.y) != (b.y > point.y) && point.x < a.x + (b.x - a.x) * (point.y - a.y) / (b.y - a.y)) {
            inside = !inside;
        }
    }
    return inside;
}

Box3 Collider2D::Bounds() const {
    const std::vector<Vector2> corners = Corners();
    if (corners.empty()) return {Transform().Position(), {}};
    Box3 bounds{Transform().PointToWorld(corners.front()), {}};
    for (const Vector2 corner : corners) bounds.Grow(Transform().PointToWorld(corner));
    return bounds;
}

std::optional<float> Collider2D::Meet(const Vector3& origin, const Vector3& direction) const {
    if (direction.z == 0) return std::nullopt;
    // In steps of the direction: from z -10 with direction z 2 to an object at z 0 it is 5. A
    // negative one lies behind the origin.
    const float distance = (Transform().Position().z - origin.z) / direction.z;
    if (distance < 0 || !Surrounds((origin + direction * distance).XY())) return std::nullopt;
    return distance;
}

void BoxCollider2D::Fields(FieldVisitor& v) {
    v("centre", _centre);
    v("size", _size);
}

std::vector<Vector2> BoxCollider2D::Corners() const {
    const Vector2 half = _size / 2, across{half.x, -half.y};
    // Goes round the box; in another order the edges would cross. Size (2,2) about the origin
    // gives (-1,-1), (-1,1), (1,1), (1,-1).
    return {_centre - half, _centre - across, _centre + half, _centre + across};
}

void PolygonCollider2D::Fields(FieldVisitor& v) { v("points", _points); }

void RegisterColliders(Registry& registry) {
    registry.Add<BoxCollider>();
    registry.Add<BoxCollider2D>();
    registry.Add<PolygonCollider2D>();
}

}  // namespace Engine
