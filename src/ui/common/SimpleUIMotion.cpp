#include "ui/common/SimpleUIMotion.h"

#include <algorithm>

#include "async/composable/ExecuterTable.h"
#include "engine/data/EnumNames.h"
#include "engine/ui/Canvas.h"

using Engine::LerpUnclamped;

ENUM_NAMES(SimpleUIMotion::RotateType, Name, Lerp, Slerp)

void SimpleUIMotion::Fields(Engine::FieldVisitor& v) {
    SimpleUIBase::Fields(v);
    v("smartReversePlay", smartReversePlay);
    v("isForcePlay", isForcePlay);
    v("duration", duration);
    v("delay", delay);
    v("startPosition", startPosition);
    v("endPosition", endPosition);
    v("positionCurve", positionCurve);
    v("startScale", startScale);
    v("endScale", endScale);
    v("scaleCurve", scaleCurve);
    v("rotateType", rotateType);
    v("startRotation", startRotation);
    v("endRotation", endRotation);
    v("rotationCurve", rotationCurve);
    v("imageColorGradient", imageColorGradient);
    v("startAlpha", startAlpha);
    v("endAlpha", endAlpha);
    v("transparencyCurve", transparencyCurve);
    v(Engine::Key("animatingTargetImage").Optional(), animatingTargetImage);
    v(Engine::Key("animatingTargetCanvasGroup").Optional(), animatingTargetCanvasGroup);
}

void SimpleUIMotion::OnCreate() {
    SimpleUIBase::OnCreate();
    if (smartReversePlay) ListenToPointer(InverseOf(triggerType));
    // It may be played before a manager has found it, or before it is in the scene.
    Initialize();
    if (_playback != Playback::Stop) UpdateImpl(0);
}

void SimpleUIMotion::Initialize() {
    _progression = _delayWait = 0;
    _isMove = startPosition != endPosition;
    _isRotate = startRotation != endRotation;
    _isScale = startScale != endScale;
    _isColorGrading = imageColorGradient.ColorKeys().size() > 1 || imageColorGradient.AlphaKeys().size() > 1;
    _isAnimatingTransparency = startAlpha != endAlpha;
    if (!animatingTargetImage) animatingTargetImage = Get<Engine::Graphic>();
    if (!animatingTargetCanvasGroup) animatingTargetCanvasGroup = Get<Engine::CanvasGroup>();
}

bool SimpleUIMotion::HasOnObjectEnabledAnimation() const {
    return triggerType == TriggerType::OnObjectEnabled ||
           (smartReversePlay && triggerType == TriggerType::OnObjectDisabled);
}

bool SimpleUIMotion::HasOnObjectDisabledAnimation() const {
    return triggerType == TriggerType::OnObjectDisabled ||
           (smartReversePlay && triggerType == TriggerType::OnObjectEnabled);
}

// ---- Playing -------------------------------------------------------------------------------------------------------

void SimpleUIMotion::DoAction(TriggerType type) {
    if (type == triggerType) Play(Playback::Normal);
    if (smartReversePlay && type == InverseOf(triggerType)) Play(Playback::Reverse);
}

void SimpleUIMotion::Play(Playback playback) {
    if (isForcePlay || triggerType == TriggerType::OnObjectDisabled) Stop();
    const bool turnsRound = _playback != Playback::Stop && _playback != playback;
    if (!turnsRound) _progression = playback == Playback::Reverse ? duration : 0;
    _playback = playback;
    UpdateImpl(0);
}

void SimpleUIMotion::Stop() {
    if (_playback == Playback::Normal) {
        SetToEnd();
        _progression = duration;
        _delayWait = delay;
    } else {
        SetToStart();
        _progression = _delayWait = 0;
    }
    _playback = Playback::Stop;
}

void SimpleUIMotion::UpdateImpl(float deltaTime) {
    if (_playback == Playback::Normal) {
        if (_delayWait < delay) {
            SetToStart();
            _delayWait += deltaTime;
            return;
        }
        if (_progression < duration) {
            _progression += deltaTime;
            SetToProgress(_progression / duration);
        }
        if (_progression >= duration) {
            _progression = duration;
            SetToEnd();
            _playback = Playback::Stop;
        }
    } else if (_playback == Playback::Reverse) {
        if (_progression > 0) {
            _progression -= deltaTime;
            SetToProgress(_progression / duration);
        }
        if (_progression <= 0) {
            _progression = 0;
            SetToStart();
            _playback = Playback::Stop;
        }
    }
}

void SimpleUIMotion::SetToProgress(float progress) {
    Engine::Transform& place = Transform();
    if (_isMove) place.SetLocalPosition(LerpUnclamped(startPosition, endPosition, positionCurve.Evaluate(progress)));
    if (_isScale) place.SetLocalScale(LerpUnclamped(startScale, endScale, scaleCurve.Evaluate(progress)));
    if (_isRotate) {
        const float share = rotationCurve.Evaluate(progress);
        if (rotateType == RotateType::Lerp) {
            place.SetLocalEulerAngles(LerpUnclamped(startRotation, endRotation, share));
        } else {
            place.SetLocalRotation(
                Slerp(Engine::Quaternion::Euler(startRotation), Engine::Quaternion::Euler(endRotation), share));
        }
    }
    if (_isColorGrading && animatingTargetImage) animatingTargetImage->SetColor(imageColorGradient.Evaluate(progress));
    if (!_isAnimatingTransparency) return;
    const float alpha = transparencyCurve.Evaluate(progress);
    if (animatingTargetCanvasGroup) {
        animatingTargetCanvasGroup->SetAlpha(alpha);
    } else if (animatingTargetImage) {
        Engine::Color color = animatingTargetImage->Color();
        color.a = alpha;
        animatingTargetImage->SetColor(color);
    }
}

void SimpleUIMotion::SetToEdge(const Engine::Vector3& position, const Engine::Vector3& scale,
                               const Engine::Vector3& rotation, float progress) {
    if (_isMove) Transform().SetLocalPosition(position);
    if (_isScale) Transform().SetLocalScale(scale);
    if (_isRotate) Transform().SetLocalEulerAngles(rotation);
    if (_isColorGrading && animatingTargetImage) animatingTargetImage->SetColor(imageColorGradient.Evaluate(progress));
    if (_isAnimatingTransparency && animatingTargetCanvasGroup) {  // an image keeps its alpha
        animatingTargetCanvasGroup->SetAlpha(transparencyCurve.Evaluate(progress));
    }
}

void SimpleUIMotion::SetCurrentAsInitialValue() {
    startPosition = Transform().LocalPosition();
    startScale = Transform().LocalScale();
    startRotation = Transform().LocalEulerAngles();
}

void SimpleUIMotion::SetCurrentAsTargetValue() {
    endPosition = Transform().LocalPosition();
    endScale = Transform().LocalScale();
    endRotation = Transform().LocalEulerAngles();
}

void SimpleUIMotion::Reset() {
    SetCurrentAsInitialValue();
    SetCurrentAsTargetValue();
    Initialize();
}

// ---- Being seen to go ----------------------------------------------------------------------------------------------

void SimpleUIMotion::OnDisable() {
    if (IsDying() || IsPlayingOnDisableAnimation) return;
    Stop();
    const bool isOffItself = !Object().IsActiveSelf() || Object().IsActive();
    if (HasOnObjectDisabledAnimation() && isOffItself) PlayOnDisable();
}

// The object is switched on again at once, so that it isn't missing from a single picture, and off after the longest of
// the motions, even if that is in another scene.
void SimpleUIMotion::PlayOnDisable() {
    std::vector<Engine::Ref<SimpleUIMotion>> motions{this};
    float seconds = duration;
    for (SimpleUIMotion* other : Object().GetAllInChildren<SimpleUIMotion>(true)) {
        if (other == this) continue;
        motions.emplace_back(other);
        if (other->HasOnObjectDisabledAnimation()) seconds = std::max(seconds, other->duration);
    }
    for (const auto& motion : motions) motion->IsPlayingOnDisableAnimation = true;
    Object().SetActive(true);
    for (const auto& motion : motions) {
        if (!motion || !motion->HasOnObjectDisabledAnimation()) continue;
        motion->SetToProgress(0);
        motion->Play(motion->triggerType == TriggerType::OnObjectDisabled ? Playback::Normal : Playback::Reverse);
    }
    ExecuterTable::AlwaysRunExecutor().Run(SwitchOffAfter(&Object(), std::move(motions), seconds));
}

Tavrin::Tessel::Routine SimpleUIMotion::SwitchOffAfter(Engine::Ref<Engine::SceneObject> object,
                                                       std::vector<Engine::Ref<SimpleUIMotion>> motions,
                                                       float seconds) {
    co_yield std::make_shared<Dravel::Predefined::WaitSecondsCoroutine>(seconds);
    if (object) object->SetActive(false);
    for (const auto& motion : motions) {
        if (motion) motion->IsPlayingOnDisableAnimation = false;
    }
}
