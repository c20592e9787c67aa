#pragma once

// Events that pose bodies, steer battlers and shadows, and switch objects on and off.

#include "engine/math/Curve.h"
#include "engine/scene/Component.h"
#include "sequencer/model/KEvent.h"

class IRigStateControl;
class IShadowControl;
namespace Engine {
class AnimationTarget;
class SkeletonRenderer;
struct RigAnimation;
}  // namespace Engine

namespace Kyrra {

// Plays an animation in the timeline's time. One that doesn't repeat holds its last picture.
class KPlayRigAnimationEvent final : public KEvent {
public:
    std::string animationName;
    float timeScale = 1;   // 2: half as fast
    float timeOffset = 0;  // seconds into the animation
    bool reversePlay = false;
    float blendingTime = 0;
    bool needStopCharacterState = false;  // the battler doesn't move by himself meanwhile

    void Fields(FieldVisitor& v) override {
        KEvent::Fields(v);
        v.Own(13);
        v({"animationName", 1, Unless(0)}, animationName);
        v({"_timeScale", 2}, timeScale);
        v({"_timeOffset", 3}, timeOffset);
        v({"reversePlay", 4}, reversePlay);
        v({"blendingTime", 5}, blendingTime);
        v({"needStopCharacterState", 6}, needStopCharacterState);
    }

    // In seconds: as it is, and as the timeline sees it.
    float AnimationDuration() const;
    float ScaledAnimationDuration() const;
    int GetAnimationFrame() const { return ToFrames(ScaledAnimationDuration()); }
    // When it has come to its end for the first time, on the timeline.
    float GetFirstLoopTime() const { return StartTime() + (AnimationDuration() - timeOffset) * timeScale; }

    std::string TrackLabel() const override { return animationName; }
    void SetDefaultValues() override { SetEnd(Start() + 3); }
    void OnInit() override;
    void OnTrigger() override;
    void OnUpdateEvent(int framesSinceTrigger, float timeSinceTrigger) override;
    void OnFinish() override { Release(); }
    void OnStop() override { Release(); }
    void OnPause() override { _now->blendingCounter = 0; }
    int GetMinLength() const override { return 3; }

private:
    struct State {
        Ref<AnimationTarget> target;
        Ref<IRigStateControl> character;
        float blendingCounter = 0, lastTriggerTime = 0, lastAnimTime = -1;
        bool isCharacterFreezed = false;
    };
    AnimationTarget* Target() const;
    const RigAnimation* Animation() const;
    void Release();

    mutable RunTime<State> _now;
};

// Plays an animation in the frames' time, also while the timeline stands still.
class KPlayRigAnimationUnpausedEvent final : public KEvent {
public:
    std::string animationName;
    float timeSpeed = 1;  // 2: twice as fast
    float timeOffset = 0;
    float blendingTime = 0;

    void Fields(FieldVisitor& v) override {
        KEvent::Fields(v);
        v.Own(12);
        v({"animationName", 1, Unless(0)}, animationName);
        v({"_timeSpeed", 2}, timeSpeed);
        v({"_timeOffset", 3}, timeOffset);
        v({"blendingTime", 5}, blendingTime);
    }

    float GetAnimationDuration() const;
    int GetAnimationFrame() const { return static_cast<int>(GetAnimationDuration() * FRAME_RATE); }

    void OnInit() override;
    void OnTrigger() override;
    void OnUpdateEvent(int framesSinceTrigger, float timeSinceTrigger) override;
    void OnFinish() override { Release(); }
    void OnStop() override { Release(); }
    int GetMinLength() const override { return 3; }

private:
    struct State {
        Ref<SkeletonRenderer> renderer;
        Ref<IRigStateControl> character;
        float timeElapse = 0, lastAnimTime = -1;
        bool isCharacterFreezed = false, hasWarned = false;
    };
    void Release();

    RunTime<State> _now;
};

// Asks a battler to show a state, and leaves him to himself at the end.
class KTransitionAnimationStateEvent final : public KEvent {
public:
    std::string state = "Idle1";

    void Fields(FieldVisitor& v) override {
        KEvent::Fields(v);
        v.Own(44);
        v({"state", 1}, state);
    }
    void OnTrigger() override;
    void OnFinish() override;

private:
    IRigStateControl* Character() const;
};

class KShadowControlEvent final : public KEvent {
public:
    Curve alphaCurve{{0, 1}, {1, 1}}, scaleCurve{{0, 1}, {1, 1}}, offsetCurve{{0, 0}, {1, 0}};
    float timeScale = 1;

    void Fields(FieldVisitor& v) override {
        KEvent::Fields(v);
        v.Own(26);
        v({"_alphaCurve", 1}, alphaCurve);
        v({"_scaleCurve", 2}, scaleCurve);
        v({"_offsetCurve", 3}, offsetCurve);
        v({"_timeScale", 4}, timeScale);
    }

    // What the curves begin and end with; the keys between stay.
    float GetAlphaStart() const { return alphaCurve.FirstKey().value; }
    float GetAlphaEnd() const { return alphaCurve.LastKey().value; }
    float GetScaleStart() const { return scaleCurve.FirstKey().value; }
    float GetScaleEnd() const { return scaleCurve.LastKey().value; }
    float GetOffsetStart() const { return offsetCurve.FirstKey().value; }
    float GetOffsetEnd() const { return offsetCurve.LastKey().value; }
    void SetAlphaCurve(float start, float end) { SetEnds(alphaCurve, start, end); }
    void SetScaleCurve(float start, float end) { SetEnds(scaleCurve, start, end); }
    void SetOffsetCurve(float start, float end) { SetEnds(offsetCurve, start, end); }

    void SetDefaultValues() override { SetEnd(Start() + 1); }
    void OnTrigger() override;
    void OnUpdateEvent(int framesSinceTrigger, float timeSinceTrigger) override;

private:
    struct State {
        Ref<IShadowControl> shadow;
    };
    static void SetEnds(Curve& curve, float start, float end);

    RunTime<State> _now;
};

// Switches an object below a slot's body.
class KObjectActiveEvent final : public KEvent {
public:
    enum class Mode : std::int32_t { SetActive = 0, SetInactive = 1 };

    std::int32_t targetIndex = 0;
    std::string hierarchy;  // the path to it
    Mode mode{};

    void Fields(FieldVisitor& v) override {
        KEvent::Fields(v);
        v.Own(31);
        v({"targetIndex", 1}, targetIndex);
        v({"hierarchy", 2, Unless(0)}, hierarchy);
        v({"mode", 3}, mode);
    }
    void OnInit() override;
    void OnTrigger() override;
    void OnReverseTrigger() override { OnTrigger(); }
    int GetMaxLength() const override { return 1; }

private:
    struct State {
        Ref<SceneObject> target;
    };
    RunTime<State> _now;
};
const EnumTable& NamesOf(KObjectActiveEvent::Mode);

// Shows or hides the timeline's owner: from here on, or as long as the event lasts.
class KObjectVisibleEvent final : public KEvent {
public:
    enum class EventMode : std::int32_t { TriggerMode = 0, PeriodMode = 1 };

    bool visibility = false;
    EventMode triggerMode{};

    void Fields(FieldVisitor& v) override {
        KEvent::Fields(v);
        v.Own(22);
        v({"visibility", 1}, visibility);
        v({"triggerMode", 2}, triggerMode);
    }
    void OnTrigger() override { SetVisible(visibility); }
    void OnReverseTrigger() override { SetVisible(!visibility); }
    void OnFinish() override;
    void OnReverseFinish() override;
    int GetMaxLength() const override;

private:
    void SetVisible(bool visible) const;
};
const EnumTable& NamesOf(KObjectVisibleEvent::EventMode);

}  // namespace Kyrra
