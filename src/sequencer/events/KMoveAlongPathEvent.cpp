#include "sequencer/events/KMoveAlongPathEvent.h"

#include "async/util/ExtensionMethods.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/data/Json.h"
#include "engine/scene/Transform.h"
#include "sequencer/stage/ILevelStage.h"
#include "sequencer/stage/RoadSpline.h"
#include "sequencer/targets/KAbstractOwnerTimeline.h"
#include "sequencer/targets/ShortForms.h"
#include "ui/common/TransformControl.h"

namespace Kyrra {
namespace {

constexpr float kFirstStep = 0.016f;  // of the path; before it, the body looks where the path begins to lead

}  // namespace

const MemberConverter& MoverInJson() {
    static const struct final : MemberConverter {
        void Read(const Json& value, void* member, const JsonOptions& options) const override {
            auto& mover = *static_cast<MoveAlongPathImpl*>(member);
            if (!value.IsObject()) throw Exception("expects an object, not " + std::string(value.KindName()));
            Json::Object members(value.Members().begin(), value.Members().end());
            // Performer, target and owner; where they are, and in the second three where they belong.
            const auto takeOld = [&](std::string_view name, std::int32_t& target, bool& isRealtime) {
                const auto old = std::ranges::find(members, name, &Json::Member::name);
                if (old == members.end()) return;
                const auto* position = old->value.If<std::int64_t>();
                if (position && *position >= 0 && *position <= 5) {
                    target = static_cast<std::int32_t>((3 - *position % 3) % 3);
                    isRealtime = *position < 3;
                }
                members.erase(old);
            };
            if (!value.Has("startTargetIndex")) {
                takeOld("startPosition", mover.startTargetIndex, mover.isStartPositionRealtime);
                takeOld("endPosition", mover.endTargetIndex, mover.isEndPositionRealtime);
            }
            FromJson(Json(std::move(members)), mover, options);
        }
        Json Write(const void* member, const JsonOptions& options) const override {
            return ToJson(*static_cast<const MoveAlongPathImpl*>(member), options);
        }
    } converter;
    return converter;
}

void MoveAlongPathImpl::Fields(FieldVisitor& v) {
    constexpr Unless kUnlessIgnored{.text = VirtualTargetAnchor::IGNORE_PART};
    Key path("samplePath", 1);
    path.converter = &PathInJson();
    v(path, samplePath);
    v({"startPos", 2}, startPos);
    v({"endPos", 3}, endPos);
    v({"alignCurveTangent", 4}, alignCurveTangent);
    v({"useWorldOffsetAtStart", 5}, useWorldOffsetAtStart);
    v({"useWorldOffsetAtEnd", 6}, useWorldOffsetAtEnd);
    v({"startTargetIndex", 7}, startTargetIndex);
    v({"isStartPositionRealtime", 8}, isStartPositionRealtime);
    v({"startPartName", 9, kUnlessIgnored}, startPartName);
    v({"startAlignToGround", 10}, startAlignToGround);
    v({"endTargetIndex", 11}, endTargetIndex);
    v({"isEndPositionRealtime", 12}, isEndPositionRealtime);
    v({"endPartName", 13, kUnlessIgnored}, endPartName);
    v({"endAlignToGround", 14}, endAlignToGround);
    v({"wholePathAlignToGround", 15}, wholePathAlignToGround);
    v({"controlType", 16, Unless(2)}, controlType);
}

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
    const Spline* road = wholePathAlignToGround ? ILevelStage::Current().Scenery().RoadSpline() : nullptr;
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
