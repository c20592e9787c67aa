#include "sequencer/events/TransformEvents.h"

#include "async/util/ExtensionMethods.h"
#include "engine/core/Log.h"
#include "engine/math/Noise.h"
#include "engine/scene/Transform.h"
#include "engine/text/Format.h"
#include "sequencer/model/KSequence.h"
#include "sequencer/targets/KAbstractOwnerTimeline.h"
#include "ui/common/TransformControl.h"

namespace Kyrra {

using TransformControlExtension::GetTransformControl;

void KTweenScaleEvent::ApplyProperty(float t) {
    Transform* owner = Owner();
    if (owner && tween) owner->SetLocalScale(tween->GetValue(t));
}

// ---- KSetPositionEvent ---------------------------------------------------------------------------------------------

void KSetPositionEvent::OnTrigger() {
    Transform* owner = Owner();
    if (!owner) return;
    const VirtualTargetAnchor anchor{targetIndex, partName, position, isRealtime, useWorldOffset, alignToGround};
    owner->SetPosition(anchor.GetAnchorPosition(*anchor.ResolveTarget(AbstractTimeline())));
}

void KSetPositionEvent::OnReverseTrigger() {
    if (KEvent* before = GetPreviousEvent()) {
        before->OnTrigger();
    } else if (Transform* owner = Owner()) {
        owner->SetLocalPosition({});
    }
}

// ---- KRotateEvent --------------------------------------------------------------------------------------------------

void KRotateEvent::OnTrigger() {
    constexpr float kWorldEnd = 1e20f;
    Transform* owner = Owner();
    if (!owner) return;
    const Vector3 angles = owner->LocalEulerAngles();
    switch (lookAtTarget) {
        case RotateLookAt::ASSIGNED:
            if (const auto* timeline = AbstractTimeline()) LookAt(*owner, timeline->GetOriginalPosition(lookAtIndex));
            break;
        case RotateLookAt::RECOVER: owner->SetLocalRotation({}); break;
        case RotateLookAt::LEFT: LookAt(*owner, {-kWorldEnd, 0, 0}); break;
        case RotateLookAt::RIGHT: LookAt(*owner, {kWorldEnd, 0, 0}); break;
        case RotateLookAt::ORIGIN: {
            const float x = owner->LocalPosition().x;
            if (x > 0 && !Approximately(x, 0) && angles.y == 0) owner->SetLocalEulerAngles({angles.x, 180, angles.z});
            break;
        }
    }
}

void KRotateEvent::LookAt(Transform& owner, const Vector3& point) {
    if (owner.PointToLocal(point).x > 0) return;
    const Vector3 angles = owner.LocalEulerAngles();
    owner.SetLocalEulerAngles({angles.x, WrapAngle(angles.y + 180), angles.z});
}

void KRotateEvent::OnReverseTrigger() {
    if (KEvent* before = GetPreviousEvent()) {
        before->OnTrigger();
    } else if (Transform* owner = Owner()) {
        owner->SetLocalRotation({});
    }
}

// ---- KObjectRollEvent ----------------------------------------------------------------------------------------------

void KObjectRollEvent::OnTrigger() {
    Transform* owner = Owner();
    if (!owner) return;
    _now->control = &GetTransformControl(*owner);
    _now->control->SetOriginPosition(owner->LocalPosition(), false);
    auto* parts = owner->Object().GetInChildren<TargetablePartCollector>(true);
    const Transform* centre = parts ? parts->GetTargetedPart(TargetablePart::HitCenter) : nullptr;
    _now->centre = centre ? centre->LocalPosition() : Vector3();
    RollTo(startAngle.Value);
}

void KObjectRollEvent::OnUpdateEvent(int, float timeSinceTrigger) {
    const float share = timeCurve.Evaluate(Fraction(timeSinceTrigger));
    RollTo(startAngle.Value + (endAngle.Value - startAngle.Value) * share);
}

void KObjectRollEvent::RollTo(float degree) {
    ITransformControl* control = _now->control.Get();
    if (!control) return;
    control->SetObjectRoll(AffectByMass ? RollControlType::HitBack : RollControlType::ObjectRoll,
                           -std::fmod(degree, 360.0f));
    // The middle stays where it is while the body turns about its feet.
    const Vector3 turned = Quaternion::Euler(control->Body().LocalEulerAngles()) * _now->centre;
    control->SetControlOffset(PositionControlType::ObjectRoll, _now->centre - turned);
}

void KObjectRollEvent::OnStop() {
    if (_now->control) _now->control->SetControlOffset(PositionControlType::ObjectRoll, {});
}

// ---- KObjectShakeEvent ---------------------------------------------------------------------------------------------

void KObjectShakeEvent::Prepare() {
    Transform* owner = Owner();
    if (!owner) return;
    _now->control = &GetTransformControl(*owner);
    _now->control->SetOriginPosition(owner->LocalPosition(), false);
}

void KObjectShakeEvent::OnTrigger() {
    Prepare();
    if (_now->noiseDirX != Vector2() || _now->noiseDirY != Vector2()) return;
    for (Vector2* direction : {&_now->noiseDirX, &_now->noiseDirY}) {
        const float angle = CommonUtility::SystemRandomRange(0, 6.2831853f);
        *direction = {std::cos(angle), std::sin(angle)};
    }
}

void KObjectShakeEvent::OnUpdateEvent(int, float timeSinceTrigger) {
    if (!_now->control) return;
    const float magnitude = magnitudeOverTime.Evaluate(Fraction(timeSinceTrigger));
    const float way = SpeedAt(magnitude) * timeSinceTrigger;
    const auto swing = [&](Vector2 direction, float strength) {
        const Vector2 at = Vector2{98.46178f, 42.20617f} + direction * way;
        return magnitude * strength * (2 * PerlinNoise(at.x, at.y) - 1);
    };
    _now->control->SetControlOffset(PositionControlType::Shake,
                                    {swing(_now->noiseDirX, magnitudeX), swing(_now->noiseDirY, magnitudeY)});
}

void KObjectShakeEvent::OnStop() {
    if (_now->control) _now->control->SetControlOffset(PositionControlType::Shake, {});
}

// ---- Stretched between two -----------------------------------------------------------------------------------------

void TransformModifierByTargets::Initialize(std::shared_ptr<IVirtualTarget> startTarget,
                                            std::shared_ptr<IVirtualTarget> endTarget,
                                            const VirtualTargetAnchor& startAnchor,
                                            const VirtualTargetAnchor& endAnchor, std::string sequenceName) {
    _startTarget = std::move(startTarget);
    _endTarget = std::move(endTarget);
    _startAnchor = startAnchor;
    _endAnchor = endAnchor;
    _sequenceName = std::move(sequenceName);
}

void TransformModifierByTargets::OnLateUpdate() {
    if (!_startTarget || !_endTarget) {
        return Log::Error(Format("No target resolved in KTransformModifierByTargetsEvent in {0}", _sequenceName));
    }
    const Vector3 start = _startAnchor.GetAnchorPosition(*_startTarget);
    const Vector3 end = _endAnchor.GetAnchorPosition(*_endTarget);
    const Vector3 way = end - start;
    Transform().SetRotation(ExtensionMethods::GetQuaternionWithPositiveY(way));
    Transform().SetPosition((start + end) / 2);
    Transform().SetLocalScale({way.Length(), 1, 1});
}

void KTransformModifierByTargetsEvent::OnTrigger() {
    Transform* owner = Owner();
    if (!owner) return;
    auto* modifier = owner->Object().Get<TransformModifierByTargets>();
    if (!modifier) modifier = owner->Object().AddComponent<TransformModifierByTargets>();
    modifier->Initialize(startAnchor.ResolveTarget(AbstractTimeline()), endAnchor.ResolveTarget(AbstractTimeline()),
                         startAnchor, endAnchor, Sequence() ? Sequence()->Name() : std::string());
    _now->modifier = modifier;
}

void KTransformModifierByTargetsEvent::OnFinish() {
    if (_now->modifier) Destroy(_now->modifier.Get());
}

}  // namespace Kyrra
