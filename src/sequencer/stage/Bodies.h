#pragma once

// What timelines want of the bodies that they act on. For components.

#include <string_view>

namespace Engine {
class Transform;
struct Vector3;
}  // namespace Engine

// The casting battler of a skill.
class ISkillPerformer {
public:
    virtual Engine::Transform& Body() const = 0;
    virtual bool IsEnemy() const = 0;

protected:
    ~ISkillPerformer() = default;
};

// Somebody whom a skill can be aimed at.
class ITargetable {
public:
    virtual Engine::Transform& Body() const = 0;

protected:
    ~ITargetable() = default;
};

// Lifts its own renderers onto a layer, and puts them back.
class IViewObject {
public:
    virtual void FocusTo(int layer) = 0;
    virtual void UnfocusFrom(int layer) = 0;

protected:
    ~IViewObject() = default;
};

// The part of a body that moves when it acts, while its root stands where it stood.
class IAnchoredTransform {
public:
    virtual Engine::Transform* GetActingTransform() const = 0;

protected:
    ~IAnchoredTransform() = default;
};
class IAnchoredMultiTransform : public IAnchoredTransform {
public:
    using IAnchoredTransform::GetActingTransform;
    virtual Engine::Transform* GetActingTransform(std::string_view name) const = 0;

protected:
    ~IAnchoredMultiTransform() = default;
};

// A battler whose animations are chosen by himself, unless a timeline does it.
class IRigStateControl {
public:
    // Requests count: as many releases as stops let him go on.
    virtual void SetRigStateFreeze(bool freeze) = 0;
    virtual void SetRigStateByString(std::string_view state) = 0;
    virtual void ReleaseRigStateFromBT() = 0;

protected:
    ~IRigStateControl() = default;
};

// The shadow on the ground below a body.
class IShadowControl {
public:
    // Factors on its opacity and size, and a shift along the road.
    virtual void SetVariation(float alpha, const Engine::Vector3& scale, float offset) = 0;

protected:
    ~IShadowControl() = default;
};
