#pragma once

#include "async/executors/Routine.h"
#include "engine/math/Curve.h"
#include "engine/math/Gradient.h"
#include "engine/math/Vector.h"
#include "ui/common/SimpleUIBase.h"

namespace Engine {
class CanvasGroup;
class Graphic;
}  // namespace Engine

// Moves, turns, scales, colours or fades its object when its trigger happens. What has the same start and end stays
// alone.
class SimpleUIMotion : public SimpleUIBase {
public:
    enum class RotateType : std::int32_t { Lerp, Slerp };
    enum class Playback : std::int32_t { Normal, Reverse, Stop };

    static constexpr Engine::Vector3 kOne{1, 1, 1};

    bool smartReversePlay = false;  // backwards on the inverse trigger
    bool isForcePlay = false;       // to its end before it plays anew
    float duration = 0, delay = 0;  // a way back has no delay
    // All against the parent.
    Engine::Vector3 startPosition, endPosition;
    Engine::Curve positionCurve = SlowInAndOut();
    Engine::Vector3 startScale = kOne, endScale = kOne;
    Engine::Curve scaleCurve = SlowInAndOut();
    RotateType rotateType = RotateType::Slerp;
    Engine::Vector3 startRotation, endRotation;
    Engine::Curve rotationCurve = SlowInAndOut();
    Engine::Gradient imageColorGradient;
    // They only say that it fades; how, the curve says.
    float startAlpha = 0, endAlpha = 0;
    Engine::Curve transparencyCurve = SlowInAndOut();

    // None: those on the object.
    Engine::Ref<Engine::Graphic> animatingTargetImage;
    Engine::Ref<Engine::CanvasGroup> animatingTargetCanvasGroup;

    void Fields(Engine::FieldVisitor& v) override;
    void OnCreate() override;
    void OnDisable() override;
    void Initialize() override;
    void UpdateImpl(float deltaTime) override;

    using SimpleUIBase::DoAction;
    void DoAction(TriggerType type) override;
    float GetDuration() const override { return duration; }
    bool HasOnObjectEnabledAnimation() const override;
    bool HasOnObjectDisabledAnimation() const override;

    // A motion that runs the other way turns round where it is.
    void Play(Playback playback = Playback::Normal);
    // A motion forwards is at its end then, any other at its start.
    void Stop();
    Playback State() const { return _playback; }

    void SetToProgress(float progress);
    void SetToStart() { SetToEdge(startPosition, startScale, startRotation, 0); }
    void SetToEnd() { SetToEdge(endPosition, endScale, endRotation, 1); }
    // For authors: the present place becomes the start, the end, or both.
    void SetCurrentAsInitialValue();
    void SetCurrentAsTargetValue();
    void Reset();

private:
    static Engine::Curve SlowInAndOut() { return {{0, 0}, {1, 1}}; }
    void SetToEdge(const Engine::Vector3& position, const Engine::Vector3& scale, const Engine::Vector3& rotation,
                   float progress);
    void PlayOnDisable();
    static Tavrin::Tessel::Routine SwitchOffAfter(Engine::Ref<Engine::SceneObject> object,
                                                  std::vector<Engine::Ref<SimpleUIMotion>> motions, float seconds);

    Playback _playback = Playback::Stop;
    float _progression = 0;  // seconds into the motion
    float _delayWait = 0;    // seconds of the delay that have passed
    bool _isMove = false, _isRotate = false, _isScale = false;
    bool _isColorGrading = false, _isAnimatingTransparency = false;
};
const Engine::EnumTable& NamesOf(SimpleUIMotion::RotateType);
