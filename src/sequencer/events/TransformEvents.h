#pragma once

// Events that place, turn, roll, shake and stretch the timeline's body.

#include "engine/math/Curve.h"
#include "engine/scene/Component.h"
#include "sequencer/events/ShakeSettings.h"
#include "sequencer/model/Enums.h"
#include "sequencer/model/KTween.h"
#include "sequencer/targets/VirtualTargetAnchor.h"
#include "ui/common/ITransformControl.h"

namespace Kyrra {

// Degrees.
struct EulerAngle {
    float Value = 0;

    static constexpr RecordForm kForm = RecordForm::FirstMember;
    void Fields(FieldVisitor& v) { v({"Value", 1}, Value); }
    friend bool operator==(const EulerAngle&, const EulerAngle&) = default;
};

// Draws the end of its tween anew each time.
class KTransformEvent : public KTweenEvent<KTweenVector3> {
public:
    void OnTrigger() override {
        if (tween) tween->ResetRandom();
    }
};

class KTweenScaleEvent final : public KTransformEvent {
public:
    void Fields(FieldVisitor& v) override {
        KEvent::Fields(v);
        v.Own(120);
        v({"Tween", 1}, tween);
    }
    void SetDefaultValues() override { tween.emplace(); }
    void ApplyProperty(float t) override;
};

class KSetPositionEvent final : public KEvent {
public:
    Vector3 position;  // away from the target
    bool useWorldOffset = false;
    std::int32_t targetIndex = 0;
    bool isRealtime = false;
    std::string partName = VirtualTargetAnchor::IGNORE_PART;
    bool alignToGround = false;

    void Fields(FieldVisitor& v) override {
        KEvent::Fields(v);
        v.Own(25);
        v({"position", 1}, position);
        v({"useWorldOffset", 2}, useWorldOffset);
        v({"targetIndex", 3}, targetIndex);
        v({"isRealtime", 4}, isRealtime);
        v({"partName", 5}, partName);
        v({"alignToGround", 6}, alignToGround);
    }
    void OnTrigger() override;
    void OnReverseTrigger() override;
    int GetMaxLength() const override { return 1; }
};

// Turns the body round to one side or to somebody.
class KRotateEvent final : public KEvent {
public:
    RotateLookAt lookAtTarget{};
    std::int32_t lookAtIndex = 0;

    void Fields(FieldVisitor& v) override {
        KEvent::Fields(v);
        v.Own(24);
        v({"lookAtTarget", 1}, lookAtTarget);
        v({"lookAtIndex", 2}, lookAtIndex);
    }
    void OnTrigger() override;
    void OnReverseTrigger() override;
    int GetMaxLength() const override { return 1; }

private:
    static void LookAt(Transform& owner, const Vector3& point);
};

// Turns the body head over heels about its middle.
class KObjectRollEvent final : public KEvent {
public:
    EulerAngle startAngle, endAngle;
    Curve timeCurve{{0, 0}, {1, 1}};
    bool AffectByMass = true;  // heavy bodies don't roll

    void Fields(FieldVisitor& v) override {
        KEvent::Fields(v);
        v.Own(20);
        v({"startAngle", 1}, startAngle);
        v({"endAngle", 2}, endAngle);
        v({"timeCurve", 3}, timeCurve);
        v({"AffectByMass", 4}, AffectByMass);
    }
    void OnTrigger() override;
    void OnUpdateEvent(int framesSinceTrigger, float timeSinceTrigger) override;
    void OnFinish() override { RollTo(endAngle.Value); }
    void OnReverseTrigger() override { OnTrigger(); }
    void OnReverseFinish() override { OnFinish(); }
    void OnStop() override;

private:
    struct State {
        Vector3 centre;
        Ref<ITransformControl> control;
    };
    void RollTo(float degree);

    RunTime<State> _now;
};

class KObjectShakeEvent final : public KEvent, public ShakeSettings {
public:
    void Fields(FieldVisitor& v) override {
        KEvent::Fields(v);
        v.Own(21);
        ShakeFields(v);
    }
    std::string EventName() const override { return "Object Shake"; }
    void OnTrigger() override;
    void OnUpdateEvent(int framesSinceTrigger, float timeSinceTrigger) override;
    void OnFinish() override { Prepare(); }
    void OnReverseTrigger() override { Prepare(); }
    void OnReverseFinish() override { Prepare(); }
    void OnStop() override;

private:
    struct State {
        Vector2 noiseDirX, noiseDirY;  // drawn once
        Ref<ITransformControl> control;
    };
    void Prepare();

    RunTime<State> _now;
};

// Keeps its body stretched from one anchor to another, wherever they go.
class TransformModifierByTargets : public Component {
public:
    void Initialize(std::shared_ptr<IVirtualTarget> startTarget, std::shared_ptr<IVirtualTarget> endTarget,
                    const VirtualTargetAnchor& startAnchor, const VirtualTargetAnchor& endAnchor,
                    std::string sequenceName);
    void OnLateUpdate() override;

private:
    std::shared_ptr<IVirtualTarget> _startTarget, _endTarget;
    VirtualTargetAnchor _startAnchor, _endAnchor;
    std::string _sequenceName;
};

class KTransformModifierByTargetsEvent final : public KEvent {
public:
    VirtualTargetAnchor startAnchor, endAnchor;

    void Fields(FieldVisitor& v) override {
        KEvent::Fields(v);
        v.Own(16);
        v({"startAnchor", 1}, startAnchor);
        v({"endAnchor", 2}, endAnchor);
    }
    void OnTrigger() override;
    void OnFinish() override;
    void OnReverseTrigger() override { OnFinish(); }
    void OnReverseFinish() override { OnTrigger(); }

private:
    struct State {
        Ref<TransformModifierByTargets> modifier;
    };
    RunTime<State> _now;
};

}  // namespace Kyrra
