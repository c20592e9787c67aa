#pragma once

#include "sequencer/model/KEvent.h"
#include "sequencer/targets/VirtualTargetAnchor.h"
#include "ui/common/IVFXPlayer.h"

namespace Kyrra {

// Puts an effect, the body of the timeline, to its place and plays it.
class KPlaySpecialEffectEvent final : public KEvent {
public:
    bool loopWhilePause = false;   // runs in the frames' time
    bool permanentEffect = false;  // placed once, and runs until the timeline stops
    float duration = 100;          // seconds
    float sampleSpeed = 1, scale = 1;
    bool alignBottom = false;
    Vector3 eulerRotation;
    AbstractFollowTarget referenceTarget{};
    std::int32_t referenceTargetIndex = 0;  // among the targets
    bool UseWorldOffset = false;
    Vector3 offset;
    TargetablePart part{};  // only kept
    std::string partName = VirtualTargetAnchor::IGNORE_PART;
    bool moveWithReferenceTarget = false;
    bool UseOriginalPosition = false;
    InitializeSpace RotationInitSpace{};

    void Fields(FieldVisitor& v) override {
        KEvent::Fields(v);
        v.Own(14);
        v({"loopWhilePause", 1}, loopWhilePause);
        v({"permanentEffect", 2}, permanentEffect);
        v({"duration", 3}, duration);
        v({"sampleSpeed", 4, Unless(1)}, sampleSpeed);
        v({"scale", 5, Unless(1)}, scale);
        v({"alignBottom", 6}, alignBottom);
        v({"eulerRotation", 7}, eulerRotation);
        v({"referenceTarget", 8}, referenceTarget);
        v({"referenceTargetIndex", 9}, referenceTargetIndex);
        v({"UseWorldOffset", 10}, UseWorldOffset);
        v({"offset", 11}, offset);
        v({"part", 12}, part);
        v({"partName", 13}, partName);
        v({"moveWithReferenceTarget", 14}, moveWithReferenceTarget);
        v({"UseOriginalPosition", 15}, UseOriginalPosition);
        v({"RotationInitSpace", 16}, RotationInitSpace);
    }
    void OnInit() override;
    void OnTrigger() override;
    void OnReverseTrigger() override { CleanUp(); }
    void OnUpdateEvent(int framesSinceTrigger, float timeSinceTrigger) override;
    void OnFinish() override;
    void OnStop() override;

private:
    struct State {
        VirtualTargetAnchor anchor;
        Ref<SceneObject> originalParent;
        Vector3 originalLocalScale{1, 1, 1};
        float timeElapse = 0;
        bool isFirstTimeTriggered = true;  // not triggered yet since OnInit
        std::vector<std::shared_ptr<IVFXPlayer>> specialEffects;
    };
    int TargetIndex() const;
    void Place(Transform& owner);
    void CleanUp();

    RunTime<State> _now;
};

}  // namespace Kyrra
