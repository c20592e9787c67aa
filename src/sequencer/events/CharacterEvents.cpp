#include "sequencer/events/CharacterEvents.h"

#include "async/util/DeltaTimer.h"
#include "engine/core/Log.h"
#include "engine/data/EnumNames.h"
#include "engine/render/Rig.h"
#include "engine/scene/Transform.h"
#include "engine/text/Format.h"
#include "sequencer/model/KTrack.h"
#include "sequencer/stage/Bodies.h"
#include "sequencer/targets/KAbstractOwnerTimeline.h"

namespace Kyrra {
namespace {

// In seconds, at least a tenth; also what a missing animation lasts.
float DurationOf(const RigAnimation* animation, float timeScale = 1) {
    return std::max(0.1f, animation ? animation->seconds * timeScale : 0);
}

// Animations are posed on a body's parent, or on itself.
AnimationTarget* FindTarget(const Transform* owner) {
    const SceneObject* parent = owner ? owner->Object().Parent() : nullptr;
    if (!parent) return nullptr;
    auto* target = parent->Get<AnimationTarget>();
    return target ? target : owner->Object().Get<AnimationTarget>();
}

IRigStateControl* FindCharacter(const Transform* owner) {
    return owner ? owner->Object().GetInParents<IRigStateControl>() : nullptr;
}

// One that doesn't repeat stays where it ends.
float PoseTime(const RigAnimation* animation, float time, float duration) {
    return animation && !animation->loop ? std::min(time, duration) : std::fmod(time, duration);
}

float BlendAlpha(float time, float blendingTime) {
    return blendingTime > 0 ? std::clamp(time / blendingTime, 0.0f, 1.0f) : 1;
}

}  // namespace

// ---- KPlayRigAnimationEvent ----------------------------------------------------------------------------------------

AnimationTarget* KPlayRigAnimationEvent::Target() const {
    if (!_now->target) _now->target = FindTarget(Owner());
    return _now->target.Get();
}

const RigAnimation* KPlayRigAnimationEvent::Animation() const {
    const AnimationTarget* target = Target();
    return target ? target->FindAnimation(animationName) : nullptr;
}

float KPlayRigAnimationEvent::AnimationDuration() const { return DurationOf(Animation()); }
float KPlayRigAnimationEvent::ScaledAnimationDuration() const { return DurationOf(Animation(), timeScale); }

void KPlayRigAnimationEvent::OnInit() {
    _now->character = needStopCharacterState ? FindCharacter(Owner()) : nullptr;
    _now->blendingCounter = 0;
}

void KPlayRigAnimationEvent::OnTrigger() {
    if (_now->character && !std::exchange(_now->isCharacterFreezed, true)) _now->character->SetRigStateFreeze(true);
    _now->lastTriggerTime = 0;
    const AnimationTarget* target = Target();
    if (!target) return;
    if (!target->FindAnimation(animationName)) {
        Log::Error(Format("Animation [{0}] of {1} cannot be found.", animationName, target->Object().Path()));
    } else {
        target->Skeleton()->AnimationStarted(animationName);
    }
}

void KPlayRigAnimationEvent::OnUpdateEvent(int, float timeSinceTrigger) {
    AnimationTarget* target = Target();
    if (!target) return;
    _now->blendingCounter += timeSinceTrigger - std::exchange(_now->lastTriggerTime, timeSinceTrigger);
    const RigAnimation* animation = target->FindAnimation(animationName);
    const float duration = DurationOf(animation);
    float time = PoseTime(animation, timeOffset + (timeScale != 0 ? timeSinceTrigger / timeScale : 0), duration);
    if (reversePlay) time = duration - time;
    target->Pose(animationName, _now->lastAnimTime, time, !animation || animation->loop,
                 BlendAlpha(_now->blendingCounter, blendingTime));
    _now->lastAnimTime = time;
}

void KPlayRigAnimationEvent::Release() {
    if (std::exchange(_now->isCharacterFreezed, false) && _now->character) _now->character->SetRigStateFreeze(false);
}

// ---- KPlayRigAnimationUnpausedEvent --------------------------------------------------------------------------------

void KPlayRigAnimationUnpausedEvent::OnInit() {
    const Transform* owner = Owner();
    if (!owner) return;
    if (!_now->renderer) _now->renderer = owner->Object().GetInChildren<SkeletonRenderer>(true);
    _now->character = FindCharacter(owner);
}

void KPlayRigAnimationUnpausedEvent::OnTrigger() {
    if (_now->character && !std::exchange(_now->isCharacterFreezed, true)) _now->character->SetRigStateFreeze(true);
    _now->timeElapse = 0;
    if (!_now->renderer) return;
    _now->renderer->Reset();
    _now->renderer->AnimationStarted(animationName);
}

float KPlayRigAnimationUnpausedEvent::GetAnimationDuration() const {
    return DurationOf(_now->renderer ? _now->renderer->FindAnimation(animationName) : nullptr);
}

void KPlayRigAnimationUnpausedEvent::OnUpdateEvent(int, float) {
    SkeletonRenderer* renderer = _now->renderer.Get();
    const RigAnimation* animation = renderer ? renderer->FindAnimation(animationName) : nullptr;
    if (!animation) {
        if (std::exchange(_now->hasWarned, true)) return;
        const Transform* owner = Owner();
        return Log::Error(Format("Animation [{0}] or skeleton renderer on [{1}] cannot be found.", animationName,
                                 owner ? owner->Object().Path() : "nobody"));
    }
    _now->timeElapse += DeltaTimer::Timer().DeltaTime();
    const float time = PoseTime(animation, _now->timeElapse * timeSpeed + timeOffset, DurationOf(animation));
    renderer->Pose(animationName, _now->lastAnimTime, time, animation->loop,
                   BlendAlpha(_now->timeElapse, blendingTime));
    _now->lastAnimTime = time;
}

void KPlayRigAnimationUnpausedEvent::Release() {
    if (std::exchange(_now->isCharacterFreezed, false) && _now->character) _now->character->SetRigStateFreeze(false);
}

// ---- KTransitionAnimationStateEvent --------------------------------------------------------------------------------

IRigStateControl* KTransitionAnimationStateEvent::Character() const {
    const auto* track = dynamic_cast<const KControlCharacterTrack*>(Parent());
    return track ? track->OwnerAsBattleCharacter() : nullptr;
}
void KTransitionAnimationStateEvent::OnTrigger() {
    if (IRigStateControl* character = Character()) character->SetRigStateByString(state);
}
void KTransitionAnimationStateEvent::OnFinish() {
    if (IRigStateControl* character = Character()) character->ReleaseRigStateFromBT();
}

// ---- KShadowControlEvent -------------------------------------------------------------------------------------------

void KShadowControlEvent::SetEnds(Curve& curve, float start, float end) {
    curve.RemoveKey(0);
    curve.RemoveKey(curve.Keys().size() - 1);
    curve.AddKey({0, start});
    curve.AddKey({1, end});
}

void KShadowControlEvent::OnTrigger() {
    const Transform* owner = Owner();
    if (!owner) return;
    _now->shadow = owner->Object().GetInParents<IShadowControl>();
    if (!_now->shadow) Log::Information("shadow not found");
}

void KShadowControlEvent::OnUpdateEvent(int, float timeSinceTrigger) {
    if (!_now->shadow) return;
    const float t = timeScale != 0 ? Fraction(timeSinceTrigger) / timeScale : 1;
    const float scale = scaleCurve.Evaluate(t);
    _now->shadow->SetVariation(alphaCurve.Evaluate(t), {scale, scale, scale}, offsetCurve.Evaluate(t));
}

// ---- Objects on and off --------------------------------------------------------------------------------------------

void KObjectActiveEvent::OnInit() {
    const KAbstractOwnerTimeline* timeline = AbstractTimeline();
    const Transform* body = timeline ? timeline->GetComponentOnTarget<Transform>(targetIndex) : nullptr;
    _now->target = body && !hierarchy.empty() ? body->Object().FindChild(hierarchy) : nullptr;
}
void KObjectActiveEvent::OnTrigger() {
    if (_now->target) _now->target->SetActive(mode == Mode::SetActive);
}

void KObjectVisibleEvent::SetVisible(bool visible) const {
    const KAbstractOwnerTimeline* timeline = AbstractTimeline();
    const Transform* body = timeline ? timeline->GetComponentOnOwner<Transform>() : nullptr;
    if (body) body->Object().SetActive(visible);
}
void KObjectVisibleEvent::OnFinish() {
    if (triggerMode == EventMode::PeriodMode) SetVisible(!visibility);
}
void KObjectVisibleEvent::OnReverseFinish() {
    if (triggerMode == EventMode::PeriodMode) SetVisible(visibility);
}
int KObjectVisibleEvent::GetMaxLength() const {
    return triggerMode == EventMode::PeriodMode ? std::numeric_limits<int>::max() : 1;
}

ENUM_NAMES(KObjectActiveEvent::Mode, Name, SetActive, SetInactive)
ENUM_NAMES(KObjectVisibleEvent::EventMode, Name, TriggerMode, PeriodMode)

}  // namespace Kyrra
