#include "ui/common/TransformControl.h"

#include <algorithm>

#include "engine/data/EnumNames.h"
#include "engine/scene/Transform.h"

using Engine::Vector3;

ENUM_NAMES(PositionControlType, Name, Shake, ObjectRoll, Move, HitBack, Glide)

const Engine::KindTable& KindsOf(const BaseTransformControl*) {
    static const Engine::KindRow rows[] = {
        Engine::KindOf<BaseTransformControl, BaseTransformControl>("BaseTransformControl"),
        Engine::KindOf<BaseTransformControl, MassiveObjTransformControl>("MassiveObjTransformControl")};
    static const Engine::KindTable table{"BaseTransformControl", {}, rows};
    return table;
}

void BaseTransformControl::SetOriginPosition(const Vector3& position, bool forceOverride) {
    if (forceOverride) _offsets = {};
    if (forceOverride || !_origin) _origin = position;
}

void BaseTransformControl::SetControlOffset(PositionControlType type, const Vector3& offset) {
    const auto index = static_cast<std::size_t>(type);
    if (index < _offsets.size()) _offsets[index] = offset;
}

Vector3 BaseTransformControl::GetFinalPosition() const {
    Vector3 position = _origin.value_or(Vector3());
    for (const Vector3& offset : _offsets) position += offset;
    return position;
}

void MassiveObjTransformControl::SetControlOffset(PositionControlType type, const Vector3& offset) {
    const float weight = type == PositionControlType::HitBack ? std::max(1e-5f, static_cast<float>(mass)) : 1;
    BaseTransformControl::SetControlOffset(type, offset / weight);
}

float MassiveObjTransformControl::GetObjectRollRotation(RollControlType type, float degree) const {
    return type == RollControlType::HitBack && mass >= 999 ? 0 : degree;
}

BaseTransformControl& TransformControlComponent::Impl() {
    if (!controlImpl) controlImpl.Emplace<BaseTransformControl>();
    return *controlImpl;
}

void TransformControlComponent::Apply() { Transform().SetLocalPosition(Impl().GetFinalPosition()); }

void TransformControlComponent::SetOriginPosition(const Vector3& position, bool forceOverride) {
    Impl().SetOriginPosition(position, forceOverride);
    Apply();
}

void TransformControlComponent::SetControlOffset(PositionControlType type, const Vector3& offset) {
    // Who moves before an origin was named begins where he is.
    Impl().SetOriginPosition(Transform().LocalPosition(), false);
    Impl().SetControlOffset(type, offset);
    Apply();
}

void TransformControlComponent::SetControlOffsetByTargetPosition(PositionControlType type, const Vector3& position) {
    SetControlOffset(type, position - Impl().OriginalPosition().value_or(Transform().LocalPosition()));
}

void TransformControlComponent::SetObjectRoll(RollControlType type, float degree) {
    const Vector3 angles = Transform().LocalEulerAngles();
    Transform().SetLocalEulerAngles({angles.x, angles.y, Impl().GetObjectRollRotation(type, degree)});
}

namespace TransformControlExtension {

ITransformControl& GetTransformControl(Engine::SceneObject& object) {
    if (auto* control = object.Get<ITransformControl>()) return *control;
    return *object.AddComponent<TransformControlComponent>();
}
ITransformControl& GetTransformControl(const Engine::Transform& body) { return GetTransformControl(body.Object()); }

}  // namespace TransformControlExtension
