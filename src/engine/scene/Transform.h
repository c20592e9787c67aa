#pragma once

#include <array>

#include "engine/math/Quaternion.h"
#include "engine/math/Rect.h"
#include "engine/scene/Component.h"

namespace Engine {

// The place of an object against its parent, and so in the world. Every object has exactly one, as its first component.
class Transform : public Component {
public:
    void Fields(FieldVisitor& v) override;
    void OnFieldsChanged() override;

    const Vector3& LocalPosition() const { return _position; }
    virtual void SetLocalPosition(const Vector3& position);
    const Quaternion& LocalRotation() const { return _rotation; }
    void SetLocalRotation(const Quaternion& rotation);
    // Reads back exactly as it was set, each angle in [0, 360).
    const Vector3& LocalEulerAngles() const;
    void SetLocalEulerAngles(const Vector3& degrees);
    const Vector3& LocalScale() const { return _scale; }
    void SetLocalScale(const Vector3& scale);

    Vector3 Position() const;
    void SetPosition(const Vector3& position);
    Quaternion Rotation() const;
    void SetRotation(const Quaternion& rotation);
    Vector3 EulerAngles() const;
    void SetEulerAngles(const Vector3& degrees);
    // Read only, as the lengths of the world's axes.
    Vector3 Scale() const;
    // Turns about the own axes.
    void Rotate(const Vector3& degrees);

    Vector3 Right() const { return Rotation() * Vector3(1, 0, 0); }
    Vector3 Up() const { return Rotation() * Vector3(0, 1, 0); }
    Vector3 Forward() const { return Rotation() * Vector3(0, 0, 1); }

    const Matrix& LocalToWorld() const;
    Matrix WorldToLocal() const { return LocalToWorld().Inverse(); }
    Vector3 PointToWorld(const Vector3& local) const { return LocalToWorld().AffinePoint(local); }
    Vector3 PointToLocal(const Vector3& world) const { return WorldToLocal().AffinePoint(world); }
    Vector3 VectorToWorld(const Vector3& local) const { return LocalToWorld().Vector(local); }
    Vector3 VectorToLocal(const Vector3& world) const { return WorldToLocal().Vector(world); }
    // Rotation alone.
    Vector3 DirectionToWorld(const Vector3& local) const { return Rotation() * local; }
    Vector3 DirectionToLocal(const Vector3& world) const { return Rotation().Inverse() * world; }

    // Changes whenever the place in the world may have changed.
    std::uint32_t Version() const { return _version; }

protected:
    friend class SceneObject;
    friend class Scenes;

    void Moved();
    Engine::Transform* ParentTransform() const;

    Vector3 _position, _scale{1, 1, 1};
    Quaternion _rotation;
    mutable Vector3 _euler;
    mutable bool _eulerStale = false;

private:
    // Whether no ancestor turns it, so that local angles are the world's.
    bool IsUprightAbove() const;

    mutable Matrix _world;
    mutable bool _stale = true;  // then so is everything below
    std::uint32_t _version = 0;
};

// A place given as a rectangle in the parent's: anchors are shares of the parent's size, offsets are distances from
// them. Sizes that follow from anchors are right at once.
class RectTransform : public Engine::Transform {
public:
    void Fields(FieldVisitor& v) override;
    void OnFieldsChanged() override;
    void SetLocalPosition(const Vector3& position) override;

    Vector2 AnchorMin() const { return _anchorMin; }
    Vector2 AnchorMax() const { return _anchorMax; }
    void SetAnchors(Vector2 min, Vector2 max);
    Vector2 Pivot() const { return _pivot; }
    void SetPivot(Vector2 pivot);
    // The pivot's distance from its place between the anchors.
    Vector2 AnchoredPosition() const { return _anchored; }
    void SetAnchoredPosition(Vector2 position);
    // How much larger the rectangle is than the anchors' distance.
    Vector2 SizeDelta() const { return _sizeDelta; }
    void SetSizeDelta(Vector2 delta);
    // The lower left and upper right corners' distances from their anchors.
    Vector2 OffsetMin() const { return _anchored - _sizeDelta * _pivot; }
    Vector2 OffsetMax() const { return _anchored + _sizeDelta * (Vector2{1, 1} - _pivot); }
    void SetOffsets(Vector2 min, Vector2 max);

    float Width() const { return _size.x; }
    float Height() const { return _size.y; }
    Vector2 Size() const { return _size; }
    // Changes the size along one axis (0: width, 1: height) and keeps the anchors.
    void SetSize(int axis, float value);
    // In own space, around the pivot.
    Engine::Rect Rect() const { return {-_size.x * _pivot.x, -_size.y * _pivot.y, _size.x, _size.y}; }
    // 0 lower left, 1 upper left, 2 upper right, 3 lower right.
    std::array<Vector3, 4> WorldCorners() const;

private:
    friend class SceneObject;
    friend class Scenes;

    // Computes size and position anew from the parent's rectangle, for all below too where the size changed.
    void Arrange();
    Engine::Rect ParentRect() const;
    // Where the pivot stands with an anchored position of zero.
    Vector2 AnchorPoint() const;

    Vector2 _anchorMin{0.5f, 0.5f}, _anchorMax{0.5f, 0.5f}, _pivot{0.5f, 0.5f};
    Vector2 _anchored, _sizeDelta{100, 100}, _size{100, 100};
};

}  // namespace Engine
