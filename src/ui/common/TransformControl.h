#pragma once

#include <array>
#include <optional>

#include "engine/scene/Component.h"
#include "ui/common/ITransformControl.h"

// How a body answers to what moves it.
class BaseTransformControl {
public:
    virtual ~BaseTransformControl() = default;
    virtual void Fields(Engine::FieldVisitor&) {}

    // Forced, it lets go of all offsets; else only the first origin counts.
    void SetOriginPosition(const Engine::Vector3& position, bool forceOverride = true);
    virtual void SetControlOffset(PositionControlType type, const Engine::Vector3& offset);
    virtual float GetObjectRollRotation(RollControlType, float degree) const { return degree; }
    const std::optional<Engine::Vector3>& OriginalPosition() const { return _origin; }
    Engine::Vector3 GetFinalPosition() const;

private:
    std::optional<Engine::Vector3> _origin;
    std::array<Engine::Vector3, 5> _offsets;
};
const Engine::KindTable& KindsOf(const BaseTransformControl*);

// A heavy body gives way less when it is hit, and one of 999 or more doesn't roll.
class MassiveObjTransformControl final : public BaseTransformControl {
public:
    int mass = 1;

    void Fields(Engine::FieldVisitor& v) override { v("mass", mass); }
    void SetControlOffset(PositionControlType type, const Engine::Vector3& offset) override;
    float GetObjectRollRotation(RollControlType type, float degree) const override;
};

class TransformControlComponent : public Engine::Component, public ITransformControl {
public:
    Engine::Box<BaseTransformControl> controlImpl;

    void Fields(Engine::FieldVisitor& v) override { v("controlImpl", controlImpl); }

    void SetOriginPosition(const Engine::Vector3& position, bool forceOverride = true) override;
    void SetControlOffset(PositionControlType type, const Engine::Vector3& offset) override;
    void SetControlOffsetByTargetPosition(PositionControlType type, const Engine::Vector3& position) override;
    void SetObjectRoll(RollControlType type, float degree) override;
    Engine::Transform& Body() const override { return Transform(); }

private:
    BaseTransformControl& Impl();
    void Apply();
};

namespace TransformControlExtension {

// The body's own; one is added to a body without.
ITransformControl& GetTransformControl(Engine::SceneObject& object);
ITransformControl& GetTransformControl(const Engine::Transform& body);

}  // namespace TransformControlExtension
