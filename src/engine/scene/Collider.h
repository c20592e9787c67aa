#pragma once

#include <optional>
#include <vector>

#include "engine/math/Rect.h"
#include "engine/scene/Component.h"

namespace Engine {

class Registry;

// An area that the pointer can meet and that others measure. It moves nothing.
class Collider : public Component {
public:
    // In the world, the same whether the collider is on or off.
    virtual Box3 Bounds() const = 0;
    // How many directions away a line from `origin` meets the area; none when it misses, or the collider is off.
    std::optional<float> Hit(const Vector3& origin, const Vector3& direction) const;

protected:
    virtual std::optional<float> Meet(const Vector3& origin, const Vector3& direction) const = 0;
};

// A box in the object's own space. One without size fits the renderers of its object when it is created.
class BoxCollider : public Collider {
public:
    void Fields(FieldVisitor& v) override;
    void OnCreate() override;

    const Vector3& Centre() const { return _centre; }
    void SetCentre(const Vector3& centre) { _centre = centre; }
    const Vector3& Size() const { return _size; }
    void SetSize(const Vector3& size) { _size = size; }

    Box3 Bounds() const override;

protected:
    std::optional<float> Meet(const Vector3& origin, const Vector3& direction) const override;

private:
    Vector3 _centre, _size;
};

// An area of the plane, at the depth of its object.
class Collider2D : public Collider {
public:
    // Whether a point of the world lies in the area; never while the collider is off.
    bool Contains(Vector2 point) const;
    Box3 Bounds() const override;

protected:
    // The corners in the object's own space, in order.
    virtual std::vector<Vector2> Corners() const = 0;
    std::optional<float> Meet(const Vector3& origin, const Vector3& direction) const override;

private:
    bool Surrounds(Vector2 point) const;
};

class BoxCollider2D : public Collider2D {
public:
    void Fields(FieldVisitor& v) override;

    void SetSize(Vector2 size) { _size = size; }

protected:
    std::vector<Vector2> Corners() const override;

private:
    Vector2 _centre, _size{1, 1};
};

class PolygonCollider2D : public Collider2D {
public:
    void Fields(FieldVisitor& v) override;

    void SetPoints(std::vector<Vector2> points) { _points = std::move(points); }

protected:
    std::vector<Vector2> Corners() const override { return _points; }

private:
    std::vector<Vector2> _points;
};

void RegisterColliders(Registry& registry);

}  // namespace Engine
