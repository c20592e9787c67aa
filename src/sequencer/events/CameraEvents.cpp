#include "sequencer/events/CameraEvents.h"

#include "async/composable/ExecuterTable.h"
#include "async/util/DeltaTimer.h"
#include "engine/core/Log.h"
#include "engine/render/Camera.h"
#include "sequencer/model/KTrack.h"
#include "sequencer/stage/ILevelStage.h"

namespace Kyrra {
namespace {

ICameraRuler* Ruler() { return ILevelStage::Current().Scenery().GetRuler(); }
void WithRuler(auto&& use) {
    if (ICameraRuler* ruler = Ruler()) use(*ruler);
}

IColorControls* SkillMask() { return ILevelStage::Current().Scenery().SkillMask(); }

}  // namespace

// ---- KCameraMaskEvent ----------------------------------------------------------------------------------------------

void KCameraMaskEvent::Acquire() {
    if (!dynamic_cast<KControllCameraTrack*>(Parent())) Log::Error("Wrong track for KCameraMaskEvent");
    IColorControls* mask = SkillMask();
    if (!mask) return Log::Error("Cannot find any component SceneCameraRenderPath");
    if (_now->maskId == -1) _now->maskId = mask->RequestControl();
}

void KCameraMaskEvent::OnTrigger() {
    Acquire();
    const Camera* bottom = disableBottomShadow ? ILevelStage::Current().Scenery().BottomUICamera() : nullptr;
    if (!bottom) return;
    const auto children = bottom->Object().Children();
    for (SceneObject* child : children) child->SetActive(false);
}

void KCameraMaskEvent::OnUpdateEvent(int, float timeSinceTrigger) {
    IColorControls* mask = _now->maskId != -1 ? SkillMask() : nullptr;
    if (mask) mask->SetControl(_now->maskId, ColorGradient.Evaluate(Fraction(timeSinceTrigger)));
}

void KCameraMaskEvent::OnFinish() {
    if (!doNotReleaseOnFinish) Clear();
}

void KCameraMaskEvent::Clear() {
    const int id = std::exchange(_now->maskId, -1);
    IColorControls* mask = id != -1 ? SkillMask() : nullptr;
    if (!mask) return;
    mask->SetControl(id, {0, 0, 0, 0});
    mask->ReleaseControl(id);
}

// ---- The ruler -----------------------------------------------------------------------------------------------------

void KCameraRotateEvent::OnInit() {
    if (!Ruler()) Log::Error("Cannot find cameraViewBound in KCameraRotateEvent.");
}

void KCameraRotateEvent::Rotate(float degree) {
    WithRuler([&](ICameraRuler& ruler) { ruler.SetAdditiveRotation(degree); });
}

void KCGCameraEvent::Switch(bool cutscene) {
    WithRuler([&](ICameraRuler& ruler) { cutscene ? ruler.SwitchToCGMode() : ruler.SwitchToNormalMode(); });
}

void KShakeCameraEvent::OnTrigger() {
    WithRuler([&](ICameraRuler& ruler) {
        ruler.StartShake();
        ruler.SetShakeSpeed(SpeedAt(magnitudeOverTime.Evaluate(0)));
    });
}

void KShakeCameraEvent::OnUpdateEvent(int, float timeSinceTrigger) {
    const float magnitude = magnitudeOverTime.Evaluate(Fraction(timeSinceTrigger));
    WithRuler([&](ICameraRuler& ruler) {
        ruler.SetShakeStrength(magnitude * magnitudeX, magnitude * magnitudeY);
        ruler.SetShakeSpeed(SpeedAt(magnitude));
    });
}

void KShakeCameraEvent::OnFinish() {
    WithRuler([](ICameraRuler& ruler) { ruler.StopShake(); });
}
void KShakeCameraEvent::OnReverseTrigger() {
    WithRuler([](ICameraRuler& ruler) { ruler.ResetCameraShake(); });
}

void KTweenViewportRateEvent::Apply(float t) const {
    ILevelStage::Current().Scenery().UpdateViewBoundSizeRate(From + (To - From) * Curve.Evaluate(t));
}

// ---- KGlobalTimeScaleEvent -----------------------------------------------------------------------------------------

namespace {

// Time runs as usual again, however the routine ends.
struct UsualTime {
    ~UsualTime() { DeltaTimer::Timer().SetInternelScale(1); }
};

Tavrin::Tessel::Routine ScaleTime(Curve curve, float seconds, std::shared_ptr<float> elapsed) {
    const UsualTime afterwards;
    while (seconds > *elapsed) {
        const float scale = std::clamp(curve.Evaluate(*elapsed / seconds), 0.05f, 10.0f);
        *elapsed += DeltaTimer::Timer().OriginalDeltaTime();
        DeltaTimer::Timer().SetInternelScale(scale);
        co_yield Tavrin::Tessel::NextFrame;
    }
}

}  // namespace

void KGlobalTimeScaleEvent::Reset() { DeltaTimer::Timer().SetInternelScale(1); }

void KGlobalTimeScaleEvent::OnTrigger() {
    *_now->unscaledTimeSinceTrigger = 0;
    Reset();
    ExecuterTable::AlwaysRunExecutor().Run(ScaleTime(timeScaleCurve, realLengthTime, _now->unscaledTimeSinceTrigger));
}

}  // namespace Kyrra
