#pragma once

#include "sequencer/model/KEvent.h"
#include "sequencer/targets/VirtualTargetAnchor.h"
#include "ui/common/BezierCurve.h"
#include "ui/common/ITransformControl.h"

namespace Kyrra {

// A mover as it is written now, and with the older "startPosition" and "endPosition", each of which names a slot.
const MemberConverter& MoverInJson();

// A path from one anchor to another. It is drawn once, from zero to one along x, and laid between the two when the body
// sets out.
class MoveAlongPathImpl {
public:
    std::optional<BezierCurve> samplePath;
    Vector3 startPos, endPos;        // the anchors' offsets
    bool alignCurveTangent = false;  // the body turns along its way
    bool useWorldOffsetAtStart = false, useWorldOffsetAtEnd = false;
    std::int32_t startTargetIndex = 0;
    bool isStartPositionRealtime = false;
    std::string startPartName = VirtualTargetAnchor::IGNORE_PART;
    bool startAlignToGround = false;
    std::int32_t endTargetIndex = 0;
    bool isEndPositionRealtime = false;
    std::string endPartName = VirtualTargetAnchor::IGNORE_PART;
    bool endAlignToGround = false;
    bool wholePathAlignToGround = false;
    PositionControlType controlType = PositionControlType::Move;

    void Fields(FieldVisitor& v);

    bool IsReadyForResolve() const { return _now->start.target != nullptr; }
    // Finds both ends. Those of a skill's targets stay where they are now.
    void Init(KAbstractOwnerTimeline* timeline);
    // Lays the path.
    void ResolveCurve();
    // Puts the body to where it is at a share of the time.
    void Sample(ITransformControl& control, float t);

private:
    struct End {
        VirtualTargetAnchor anchor;
        std::shared_ptr<IVirtualTarget> target;
        Vector3 position;
        bool IsFixed() const { return target->OwnerType() == AbstractOwnerType::SkillTarget; }
    };
    struct State {
        End start, end;
        std::optional<Curve> timeCurve;
    };
    void FitPath();
    Vector3 PointAt(float t) const;

    RunTime<State> _now;
};

class KMoveAlongPathEvent final : public KEvent {
public:
    MoveAlongPathImpl impl;

    void Fields(FieldVisitor& v) override {
        KEvent::Fields(v);
        v.Own(15);
        Key key("_impl", 1);
        key.converter = &MoverInJson();
        v(key, impl);
    }
    std::string EventName() const override { return "Move"; }
    void OnInit() override;
    void OnTrigger() override;
    void OnUpdateEvent(int framesSinceTrigger, float timeSinceTrigger) override;
    void OnStop() override;
    void OnTargetDeleted(int index) override;

private:
    struct State {
        Ref<ITransformControl> control;
    };
    RunTime<State> _now;
};

}  // namespace Kyrra
