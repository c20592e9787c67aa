/*
 * Holds an object's place relative to its parent and works out the world matrix when asked.
 * Setters change the local values and call Moved(), which marks the object and those below it as
 * stale; LocalToWorld() refreshes them from the top down. RectTransform derives position and size
 * from anchors, pivot and the parent's rectangle in Arrange(), which goes on to the children and
 * then notifies components. Whoever writes through Fields() has to call OnFieldsChanged()
 * afterwards.
 */
#include "engine/scene/Transform.h"

namespace Engine {

// ---- Transform -----------------------------------------------------------------------------------------------------

void Transform::Fields(FieldVisitor& v) {
    LocalEulerAngles();  // brings _euler up to date
    v("pos", _position);
    v("rot", _euler);
    v("scale", _scale);
}

// Setting the angles to themselves derives the rotation from them again and marks the matrix as
// stale.
void Transform::OnFieldsChanged() { SetLocalEulerAngles(_euler); }

void Transform::Moved() {
    // What lies below a stale object is stale already, because LocalToWorld() refreshes parents
    // first. So this can stop here, and several moves without a look at the matrix raise _version
    // once.
    if (_stale) return;
    _stale = true;
    ++_version;
    for (SceneObject* child : Object().Children()) child->Transform().Moved();
}

Engine::Transform* Transform::ParentTransform() const {
    SceneObject* parent = Object().Parent();
    return parent ? &parent->Transform() : nullptr;
}

const Matrix& Transform::LocalToWorld() const {
    if (_stale) {
        _world = Matrix::Placement(_position, _rotation, _scale);
        if (const Engine::Transform* parent = ParentTransform()) _world = parent->LocalToWorld() * _world;
        _stale = false;
    }
    return _world;
}

void Transform::SetLocalPosition(const Vector3& position) {
    _position = position;
    Moved();
}

void Transform::SetLocalRotation(const Quaternion& rotation) {
    _rotation = rotation;
    _eulerStale = true;
    Moved();
}

const Vector3& Transform::LocalEulerAngles() const {
    if (_eulerStale) {
        _euler = _rotation.EulerAngles();
        _eulerStale = false;
    }
    return _euler;
}

void Transform::SetLocalEulerAngles(const Vector3& degrees) {
    // The given angles are kept, since one rotation can be written as several sets of angles and
    // turning it back might give another.
    _euler = {WrapAngle(degrees.x), WrapAngle(degrees.y), WrapAngle(degrees.z)};
    _eulerStale = false;
    _rotation = Quaternion::Euler(_euler);
    Moved();
}

void Transform::SetLocalScale(const Vector3& scale) {
    _scale = scale;
    Moved();
}

Vector3 Transform::Position() const {
    const Engine::Transform* parent = ParentTransform();
    return parent ? parent->PointToWorld(_position) : _position;
}

void Transform::SetPosition(const Vector3& position) {
    const Engine::Transform* parent = ParentTransform();
    SetLocalPosition(parent ? parent->PointToLocal(position) : position);
}

Quaternion Transform::Rotation() const {
    const Engine::Transform* parent = ParentTransform();
    return parent ? parent->Rotation() * _rotation : _rotation;
}

void Transform::SetRotation(const Quaternion& rotation) {
    const Engine::Transform* parent = ParentTransform();
    // World is parent times local, so local is the parent's inverse times world.
    SetLocalRotation(parent ? parent->Rotation().Inverse() * rotation : rotation);
}

bool Transform::IsUprightAbove() const {
    // With no turn above, local angles are world angles, and EulerAngles() can skip the way
    // through a quaternion.
    for (const Engine::Transform* t = ParentTransform(); t; t = t->ParentTransform()) {
        if (t->_rotation != Quaternion()) return false;
    }
    return true;
}

Vector3 Transform::EulerAngles() const { return IsUprightAbove() ? LocalEulerAngles() : Rotation().EulerAngles(); }

void Transform::SetEulerAngles(const Vector3& degrees) {
    if (IsUprightAbove()) {
        SetLocalEulerAngles(degrees);
    } else {
        SetRotation(Quaternion::Euler(degrees));
    }
}

Vector3 Transform::Scale() const {
    const Matrix& world = LocalToWorld();
    // Lengths have no sign: a scale of -2 comes back as 2.
    return {world.Vector({1, 0, 0}).Length(), world.Vector({0, 1, 0}).Length(), world.Vector({0, 0, 1}).Length()};
}

void Transform::Rotate(const Vector3& degrees) { SetLocalRotation(_rotation * Quaternion::Euler(degrees)); }

// ---- RectTransform -------------------------------------------------------------------------------------------------

void RectTransform::Fields(FieldVisitor& v) {
    LocalEulerAngles();  // brings _euler up to date
    v("anchorMin", _anchorMin);
    v("anchorMax", _anchorMax);
    v("pivot", _pivot);
    // This is the place relative to the anchors; x and y of _position follow from it in Arrange().
    v("pos", _anchored);
    v("z", _position.z);
    v("size", _sizeDelta);
    v("rot", _euler);
    v("scale", _scale);
}

void RectTransform::OnFieldsChanged() {
    Transform::OnFieldsChanged();
    Arrange();
}

Engine::Rect RectTransform::ParentRect() const {
    const SceneObject* parent = Object().Parent();
    const RectTransform* rect = parent ? parent->Rect() : nullptr;
    return rect ? rect->Rect() : Engine::Rect{};
}

Vector2 RectTransform::AnchorPoint() const {
    const Engine::Rect parent = ParentRect();
    // With a parent from 0 to 800, anchors at 0 and 1 and a pivot of 0.5, this gives 400.
    return parent.Min() + parent.Size() * (_anchorMin + (_anchorMax - _anchorMin) * _pivot);
}

void RectTransform::Arrange() {
    // In a parent of 800 by 600, anchors (0, 1) and (1, 1) with a delta of (0, 40) give 800 by 40.
    const Vector2 size = (_anchorMax - _anchorMin) * ParentRect().Size() + _sizeDelta;
    const Vector2 place = AnchorPoint() + _anchored;
    const bool resized = size != _size;
    _size = size;
    _position = {place.x, place.y, _position.z};
    Moved();
    // A handler may add or remove children; the next one then stands in the place of one that has gone.
    const auto& children = Object().Children();
    // The count in left allows as many turns as there were children at the start, so handlers that
    // keep adding some can't prolong the loop. The index moves on only if the child still stands
    // in its place.
    for (std::size_t i = 0, left = children.size(); left > 0 && i < children.size(); --left) {
        const SceneObject* child = children[i];
        if (child->Rect()) child->Rect()->Arrange();
        if (i < children.size() && children[i] == child) ++i;
    }
    // The notices come last, so that handlers find the children arranged to the new size.
    if (!resized) return;
    Object().Notify(kHasRectChanged, &Component::OnRectChanged);
    if (SceneObject* parent = Object().Parent()) parent->Notify(kHasChildrenChanged, &Component::OnChildrenChanged);
}

void RectTransform::SetLocalPosition(const Vector3& position) {
    // Arrange() the other way round. Without it the next Arrange() would put the object back.
    _anchored = position.XY() - AnchorPoint();
    _position = position;
    Moved();
}

void RectTransform::SetAnchors(Vector2 min, Vector2 max) {
    if (min == _anchorMin && max == _anchorMax) return;
    _anchorMin = min;
    _anchorMax = max;
    Arrange();
}

void RectTransform::SetPivot(Vector2 pivot) {
    if (pivot == _pivot) return;
    _pivot = pivot;
    Arrange();
}

void RectTransform::SetAnchoredPosition(Vector2 position) {
    if (position == _anchored) return;
    _anchored = position;
    const Vector2 place = AnchorPoint() + _anchored;
    _position = {place.x, place.y, _position.z};
    Moved();
}

void RectTransform::SetSizeDelta(Vector2 delta) {
    if (delta == _sizeDelta) return;
    _sizeDelta = delta;
    Arrange();
}

void RectTransform::SetOffsets(Vector2 min, Vector2 max) {
    if (min == OffsetMin() && max == OffsetMax()) return;
    _sizeDelta = max - min;
    // An inset of 10 on both sides, min 10 and max -10, makes the delta -20. With a pivot of 0.5
    // the position is 10 - 10 = 0.
    _anchored = min + _sizeDelta * _pivot;
    Arrange();
}

void RectTransform::SetSize(int axis, float value) {
    // For a width of 300 where the anchors already span 800, the delta becomes -500.
    const Vector2 inherited = (_anchorMax - _anchorMin) * ParentRect().Size();
    Vector2 delta = _sizeDelta;
    (axis == 0 ? delta.x : delta.y) = value - (axis == 0 ? inherited.x : inherited.y);
    SetSizeDelta(delta);
}

std::array<Vector3, 4> RectTransform::WorldCorners() const {
    const Engine::Rect rect = Rect();
    const Vector2 min = rect.Min(), max = rect.Max();
    // Goes round from the lower left by way of the upper left.
    return {PointToWorld(min), PointToWorld({min.x, max.y}), PointToWorld(max), PointToWorld({max.x, min.y})};
}

}  // namespace Engine
