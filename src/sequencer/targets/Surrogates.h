#pragma once

// The records as which timelines and slots are stored. They hold what is written, and nothing unless it was read:
// what a message leaves out is zero here, where a new timeline has a length already.

#include "sequencer/targets/KAbstractOwnerTimeline.h"

namespace Kyrra {

struct KTimelineSurrogate {
    std::vector<Box<KTrack>> tracks;
    float lengthTime = 0;
    ExecuterDispatch executeType{};

    static Box<KTimelineSurrogate> Of(const KTimeline& timeline);
    virtual ~KTimelineSurrogate() = default;
    virtual void Fields(FieldVisitor& v) { TimelineFields(v, tracks, lengthTime, executeType); }
    // Hands over what it holds.
    virtual Box<KTimeline> Convert();
};
const KindTable& KindsOf(const KTimelineSurrogate*);

struct KAbstractOwnerTimelineSurrogate final : KTimelineSurrogate {
    VirtualTargetType targetType{};
    SlotList targetList;

    void Fields(FieldVisitor& v) override {
        KTimelineSurrogate::Fields(v);
        v.Own(11);
        OwnerTimelineFields(v, targetType, targetList);
    }
    Box<KTimeline> Convert() override;
};

struct VirtualTargetSurrogate {
    AbstractOwnerType type{};
    Box<AbstractOwner> field;

    static Box<VirtualTargetSurrogate> Of(const VirtualTarget& slot);
    virtual ~VirtualTargetSurrogate() = default;
    virtual void Fields(FieldVisitor& v) { TargetFields(v, type, field); }
    virtual std::shared_ptr<VirtualTarget> Convert();
};
const KindTable& KindsOf(const VirtualTargetSurrogate*);

struct VirtualMultiTargetSurrogate final : VirtualTargetSurrogate {
    std::int32_t frameInterval = 0;
    bool chained = false, chainFromCaster = false;

    void Fields(FieldVisitor& v) override {
        VirtualTargetSurrogate::Fields(v);
        v.Own(11);
        MultiTargetFields(v, frameInterval, chained, chainFromCaster);
    }
    std::shared_ptr<VirtualTarget> Convert() override;
};

}  // namespace Kyrra
