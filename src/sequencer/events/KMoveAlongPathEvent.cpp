#include "sequencer/events/KMoveAlongPathEvent.h"

#include "async/util/ExtensionMethods.h"
#include "engine/core/Log.h"
#include "engine/scene/Transform.h"
#include "sequencer/stage/ILevelStage.h"
#include "sequencer/stage/RoadSpline.h"
#include "sequencer/targets/KAbstractOwnerTimeline.h"
#include "ui/common/TransformControl.h"

namespace Kyrra {
namespace {

constexpr float kFirstStep = 0.016f;  // of the path; before it, the body looks where the path begins to lead

}  // namespace

void MoveAlongPathImpl::Init(KAbstractOwnerTimeline* timeline) {
    _now->start.anchor = {startTargetIndex,        startPartName,         startPos,
                          isStartPositionRealtime, useWorldOffsetAtStart, startAlignToGround};
    _now->end.anchor = {endTargetIndex,        endPartName,         endPos,
                        isEndPositionRealtime, useWorldOffsetAtEnd, endAlignToGround};
    for (End* end : {&_now->start, &_now->end}) {
        end->target = end->anchor.ResolveTarget(timeline);
        if (end->IsFixed()) end->position = end->anchor.GetAnchorPosition(*end->target);
    }
}

void MoveAlongPathImpl::ResolveCurve() {
    if (!samplePath || !IsReadyForResolve()) return;
    if (samplePath->dirty) samplePath->RefreshPoints();
    for (End* end : {&_now->start, &_now->end}) {
        if (!end->IsFixed()) end->position = end->anchor.GetAnchorPosition(*end->target);
    }
    FitPath();
    _now->timeCurve = samplePath->GetTimeCurve();
}

void MoveAlongPathImpl::FitPath() {
    const Vector3 way = _now->end.position - _now->start.position;
    const float length = way.Length();
    samplePath->Pos = _now->start.position;
    if (length > 0) samplePath->Rotation = ExtensionMethods::GetQuaternionWithPositiveY(way);
    samplePath->Scale = {length, length, length};
}

Vector3 MoveAlongPathImpl::PointAt(float t) const {
    const Vector3 point = samplePath->GetPointAtT(t);
    ILevelStage* stage = wholePathAlignToGround ? ILevelStage::Current() : nullptr;
    const Spline* road = stage ? stage->RoadSpline() : nullptr;
    return road ? RoadSplineExtensionMethod::CalculatePositionWithZ(*road, point) : point;
}

void MoveAlongPathImpl::Sample(ITransformControl& control, float t) {
    if (!samplePath) return;
    if (_now->timeCurve) t = _now->timeCurve->Evaluate(t);
    if (isEndPositionRealtime && IsReadyForResolve()) {
        _now->end.position = _now->end.anchor.GetAnchorPosition(*_now->end.target);
        FitPath();
    }
    Vector3 point = PointAt(t);
    Transform& body = control.Body();
    if (alignCurveTangent) {
        const Vector3 way = t < kFirstStep ? PointAt(kFirstStep) - point : point - body.Position();
        const Vector3 forward = Cross(way, body.Up());
        if (forward != Vector3()) body.SetRotation(Quaternion::LookRotation(forward, Cross(forward, way)));
    }
    if (const SceneObject* parent = body.Object().Parent()) point = parent->Transform().PointToLocal(point);
    control.SetControlOffsetByTargetPosition(controlType, point);
}

void KMoveAlongPathEvent::OnInit() {
    Transform* owner = Owner();
    if (!owner) return;
    _now->control = &TransformControlExtension::GetTransformControl(*owner);
    _now->control->SetOriginPosition(owner->LocalPosition(), false);
    impl.Init(AbstractTimeline());
}

void KMoveAlongPathEvent::OnTrigger() {
    if (!impl.IsReadyForResolve()) impl.Init(AbstractTimeline());
    impl.ResolveCurve();
}

void KMoveAlongPathEvent::OnUpdateEvent(int, float timeSinceTrigger) {
    if (_now->control) impl.Sample(*_now->control, Fraction(timeSinceTrigger));
}

void KMoveAlongPathEvent::OnStop() {
    if (_now->control) _now->control->SetControlOffset(impl.controlType, {});
}

void KMoveAlongPathEvent::OnTargetDeleted(int index) {
    const auto follow = [&](std::int32_t& target, const char* which) {
        if (target == index) {
            target = KAbstractOwnerTimeline::PERFORMER;
            Log::Warning(
                std::string("KMoveAlongPathEvent ") + which +
                "TargetIndex has referenced to DELETED target. Already RESET to SkillPerformer automatically.");
        } else if (target > index) {
            --target;
        }
    };
    follow(impl.startTargetIndex, "Start");
    follow(impl.endTargetIndex, "End");
}

}  // namespace Kyrra
