#include "sequencer/events/KPlaySpecialEffectEvent.h"

#include "async/util/DeltaTimer.h"
#include "engine/core/Log.h"
#include "sequencer/targets/GeneratedSpecialEffect.h"
#include "sequencer/targets/KAbstractOwnerTimeline.h"
#include "ui/common/VFXPlayerUtility.h"

namespace Kyrra {

int KPlaySpecialEffectEvent::TargetIndex() const {
    const KAbstractOwnerTimeline* timeline = AbstractTimeline();
    switch (referenceTarget) {
        case AbstractFollowTarget::None: return timeline && timeline->SkillPerformer() ? 0 : -1;
        case AbstractFollowTarget::SkillPerformer: return KAbstractOwnerTimeline::PERFORMER;
        case AbstractFollowTarget::Target: return KAbstractOwnerTimeline::TARGET + referenceTargetIndex;
    }
    return -1;
}

void KPlaySpecialEffectEvent::OnInit() {
    _now->anchor = {TargetIndex(), partName, offset, !UseOriginalPosition, UseWorldOffset, alignBottom};
    const Transform* owner = Owner();
    if (!owner) return;
    if (std::exchange(_now->isFirstTimeTriggered, true)) _now->originalLocalScale = owner->LocalScale();
    _now->originalParent = owner->Object().Parent();
    _now->timeElapse = 0;
}

void KPlaySpecialEffectEvent::OnTrigger() {
    Transform* owner = Owner();
    if (!owner || (permanentEffect && !_now->isFirstTimeTriggered)) return;
    Place(*owner);
    _now->specialEffects = VFXPlayerUtility::FindVFXOn(owner->Object());
    for (const auto& effect : _now->specialEffects) {
        effect->Reset();
        effect->SetLoop(permanentEffect);
    }
    VFXPlayerUtility::SetEnabled(_now->specialEffects, true);
    _now->isFirstTimeTriggered = false;
}

void KPlaySpecialEffectEvent::Place(Transform& owner) {
    KAbstractOwnerTimeline* timeline = AbstractTimeline();
    const auto target =
        moveWithReferenceTarget ? _now->anchor.ResolveTargetPart(timeline) : _now->anchor.ResolveTarget(timeline);
    Transform* parent = moveWithReferenceTarget ? target->Body() : timeline ? timeline->SkillPerformerBody() : nullptr;
    if (parent || !moveWithReferenceTarget) {
        owner.Object().SetParent(parent ? &parent->Object() : nullptr);
    } else {
        Log::Warning("Cannot move object with null parent.");
    }
    owner.SetPosition(_now->anchor.GetAnchorPosition(*target, parent));
    using enum IGeneratedSpecialEffect::Face;
    const auto effect = GeneratedSpecialEffect::CreateInterface(owner);
    const Vector3 size = _now->originalLocalScale * scale;
    if (RotationInitSpace == InitializeSpace::World) {
        effect->InitTransformInWorldSpace(Right, eulerRotation, size);
    } else {
        effect->InitTransformInLocalSpace(Right, eulerRotation, size);
    }
}

void KPlaySpecialEffectEvent::OnUpdateEvent(int, float timeSinceTrigger) {
    auto& effects = _now->specialEffects;
    if (!Owner()) effects.clear();  // gone together with the body that it was on
    if (effects.empty()) return;
    if (loopWhilePause || permanentEffect) {
        _now->timeElapse += DeltaTimer::Timer().DeltaTime();
    } else {
        _now->timeElapse = timeSinceTrigger;
    }
    if (timeSinceTrigger > duration) {
        VFXPlayerUtility::Sample(effects, duration);
        VFXPlayerUtility::SetEnabled(effects, false);
    }
    VFXPlayerUtility::Sample(effects, _now->timeElapse * sampleSpeed + INVERSE_FRAME_RATE);
}

void KPlaySpecialEffectEvent::CleanUp() {
    Transform* owner = Owner();
    if (!owner) return _now->specialEffects.clear();
    owner->Object().SetParent(_now->originalParent.Get());
    owner->SetLocalScale(_now->originalLocalScale);
    for (const auto& effect : _now->specialEffects) effect->Reset();
    VFXPlayerUtility::SetEnabled(_now->specialEffects, false);
}

void KPlaySpecialEffectEvent::OnFinish() {
    if (!permanentEffect) CleanUp();
}
void KPlaySpecialEffectEvent::OnStop() {
    if (permanentEffect) CleanUp();
}

}  // namespace Kyrra
