#pragma once

// Events that act on the cameras and on time itself.

#include "engine/math/Curve.h"
#include "engine/math/Gradient.h"
#include "sequencer/events/ShakeSettings.h"
#include "sequencer/targets/KAbstractOwnerTimeline.h"

namespace Kyrra {

// Covers the scene behind a skill with a colour.
class KCameraMaskEvent final : public KEvent {
public:
    Gradient ColorGradient;
    bool doNotReleaseOnFinish = false;
    bool disableBottomShadow = false;  // what the bottom camera shows goes, for good

    void Fields(FieldVisitor& v) override {
        KEvent::Fields(v);
        v.Own(17);
        v({"ColorGradient", 1}, ColorGradient);
        v({"doNotReleaseOnFinish", 2}, doNotReleaseOnFinish);
        v({"disableBottomShadow", 3}, disableBottomShadow);
    }
    void OnTrigger() override;
    void OnUpdateEvent(int framesSinceTrigger, float timeSinceTrigger) override;
    void OnFinish() override;
    void OnReverseTrigger() override { Clear(); }
    void OnReverseFinish() override { Acquire(); }

private:
    struct State {
        int maskId = -1;  // none
    };
    void Acquire();
    void Clear();

    RunTime<State> _now;
};

class KCameraRotateEvent final : public KEvent {
public:
    Curve rotationCurve{{0, 0}, {0.5f, 2}, {1, 0}};  // degrees

    void Fields(FieldVisitor& v) override {
        KEvent::Fields(v);
        v.Own(18);
        v({"rotationCurve", 1}, rotationCurve);
    }
    void OnInit() override;
    void OnTrigger() override { Rotate(0); }
    void OnUpdateEvent(int, float timeSinceTrigger) override {
        Rotate(rotationCurve.Evaluate(Fraction(timeSinceTrigger)));
    }
    void OnFinish() override { Rotate(0); }
    void OnReverseTrigger() override { Rotate(0); }
    void OnReverseFinish() override { Rotate(0); }

private:
    static void Rotate(float degree);
};

// Only kept.
class KCameraViewAllObjectEvent final : public KNeedTargetEvent {
public:
    bool IncludeViewport = false;

    void Fields(FieldVisitor& v) override {
        KNeedTargetEvent::Fields(v);
        v.Own(11);
        v({"IncludeViewport", 1}, IncludeViewport);
    }
    std::string EventName() const override { return "See All Things"; }
};

// Shows the scene by the camera of cutscenes.
class KCGCameraEvent final : public KEvent {
public:
    void Fields(FieldVisitor& v) override {
        KEvent::Fields(v);
        v.Own(29);
    }
    void OnTrigger() override { Switch(true); }
    void OnFinish() override { Switch(false); }
    void OnReverseTrigger() override { Switch(false); }
    void OnReverseFinish() override { Switch(true); }

private:
    static void Switch(bool cutscene);
};

class KShakeCameraEvent final : public KEvent, public ShakeSettings {
public:
    void Fields(FieldVisitor& v) override {
        KEvent::Fields(v);
        v.Own(23);
        ShakeFields(v);
    }
    std::string EventName() const override { return "Shake Camera"; }
    void OnTrigger() override;
    void OnUpdateEvent(int framesSinceTrigger, float timeSinceTrigger) override;
    void OnFinish() override;
    void OnReverseTrigger() override;
    void OnReverseFinish() override { OnReverseTrigger(); }
    void OnStop() override { OnFinish(); }
};

// Widens or narrows what the camera keeps in view.
class KTweenViewportRateEvent final : public KEvent {
public:
    float From = 0.5f, To = 1;
    Engine::Curve Curve{{0, 0}, {1, 0}};

    void Fields(FieldVisitor& v) override {
        KEvent::Fields(v);
        v.Own(27);
        v({"From", 1}, From);
        v({"To", 2}, To);
        v({"Curve", 3}, Curve);
    }
    std::string EventName() const override { return "Viewport Rate"; }
    void OnUpdateEvent(int, float timeSinceTrigger) override { Apply(Fraction(timeSinceTrigger)); }
    void OnFinish() override { Apply(1); }

private:
    void Apply(float t) const;
};

// Slows or hastens all that runs on the shared timer, for a while of real time, however long the event is.
class KGlobalTimeScaleEvent final : public KEvent {
public:
    Curve timeScaleCurve{{0, 1}, {1, 1}};
    float realLengthTime = 1;  // seconds

    void Fields(FieldVisitor& v) override {
        KEvent::Fields(v);
        v.Own(28);
        v({"timeScaleCurve", 1}, timeScaleCurve);
        v({"realLengthTime", 2}, realLengthTime);
    }
    void OnTrigger() override;
    void OnFinish() override { Reset(); }
    void OnReverseTrigger() override { Reset(); }
    void OnReverseFinish() override { Reset(); }
    void OnStop() override { Reset(); }

private:
    static void Reset();

    struct State {
        std::shared_ptr<float> unscaledTimeSinceTrigger = std::make_shared<float>(0);
    };
    RunTime<State> _now;
};

}  // namespace Kyrra
