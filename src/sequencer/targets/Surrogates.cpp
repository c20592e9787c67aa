/*
 * Turns timelines and their slots into plain records for storing, and records back into live
 * objects. Of copies the state out of a live object and picks the record type that matches its
 * dynamic type; Convert is virtual, so a record read back builds its own kind of object. Convert
 * moves the contents out, so a record serves for one conversion.
 */
#include "sequencer/targets/Surrogates.h"

namespace Kyrra {

// The pointer is never read; its type alone selects the overload. The table is built on the first
// call and shared by later ones.
const KindTable& KindsOf(const KTimelineSurrogate*) {
    static const KindRow rows[] = {
        KindOf<KTimelineSurrogate, KTimelineSurrogate>("KTimelineSurrogate"),
        KindOf<KTimelineSurrogate, KAbstractOwnerTimelineSurrogate>("KAbstractOwnerTimelineSurrogate")};
    static const KindTable table{"KTimelineSurrogate", {}, rows};
    return table;
}

const KindTable& KindsOf(const VirtualTargetSurrogate*) {
    static const KindRow rows[] = {
        KindOf<VirtualTargetSurrogate, VirtualTargetSurrogate>("VirtualTargetSurrogate"),
        KindOf<VirtualTargetSurrogate, VirtualMultiTargetSurrogate>("VirtualMultiTargetSurrogate")};
    static const KindTable table{"VirtualTargetSurrogate", {}, rows};
    return table;
}

// ---- Timelines -----------------------------------------------------------------------------------------------------

Box<KTimelineSurrogate> KTimelineSurrogate::Of(const KTimeline& timeline) {
    // The record comes in by value under its concrete type, so the Box is made from the derived
    // record and the owner's members aren't sliced off.
    const auto fill = [&](auto record) {
        record.tracks = timeline.GetTracks();
        record.lengthTime = timeline.AuthoredLengthTime();
        record.executeType = timeline.ExecuterType;
        return Box<KTimelineSurrogate>(std::move(record));
    };
    const KAbstractOwnerTimeline* owned = timeline.AsOwnerTimeline();
    if (!owned) return fill(KTimelineSurrogate());
    KAbstractOwnerTimelineSurrogate record;
    record.targetType = owned->TargetType();
    record.targetList = owned->TargetList();
    return fill(std::move(record));
}

namespace {

// Shared by both Convert methods, which differ only in the object they create. The tracks are
// moved, so the record has to be writable.
void Restore(KTimeline& timeline, KTimelineSurrogate& record) {
    timeline.Childs() = std::move(record.tracks);
    timeline.SetLengthTime(record.lengthTime);
    timeline.ExecuterType = record.executeType;
}

}  // namespace

Box<KTimeline> KTimelineSurrogate::Convert() {
    Box<KTimeline> timeline;
    Restore(timeline.Emplace<KTimeline>(), *this);
    return timeline;
}

Box<KTimeline> KAbstractOwnerTimelineSurrogate::Convert() {
    Box<KTimeline> timeline;
    auto& owned = timeline.Emplace<KAbstractOwnerTimeline>();
    owned.SetTargetType(targetType);
    // The exchange leaves an empty list in the record, so the slots have one owner afterwards.
    owned.SetTargetList(std::exchange(targetList, {}));
    Restore(owned, *this);
    return timeline;
}

// ---- Slots ---------------------------------------------------------------------------------------------------------

Box<VirtualTargetSurrogate> VirtualTargetSurrogate::Of(const VirtualTarget& slot) {
    const auto fill = [&](auto record) {
        record.type = slot.Type();
        // StoredField is read instead of Field(), which would create a missing field as a side
        // effect.
        record.field = slot.StoredField();
        return Box<VirtualTargetSurrogate>(std::move(record));
    };
    // Only a VirtualMultiTarget has an interval and chaining; other slots get the base record.
    const auto* multi = dynamic_cast<const VirtualMultiTarget*>(&slot);
    if (!multi) return fill(VirtualTargetSurrogate());
    VirtualMultiTargetSurrogate record;
    record.frameInterval = multi->FrameInterval();
    record.chained = multi->IsChained();
    record.chainFromCaster = multi->IsChainFromCaster();
    return fill(std::move(record));
}

std::shared_ptr<VirtualTarget> VirtualTargetSurrogate::Convert() {
    auto slot = std::make_shared<VirtualTarget>();
    slot->Restore(type, std::move(field));
    return slot;
}

std::shared_ptr<VirtualTarget> VirtualMultiTargetSurrogate::Convert() {
    auto slot = std::make_shared<VirtualMultiTarget>();
    slot->Restore(type, std::move(field));
    // These setters refresh the parent's shadow on a change, but the new slot has no parent yet,
    // so they only store here.
    slot->SetFrameInterval(frameInterval);
    slot->SetIsChained(chained);
    slot->SetIsChainFromCaster(chainFromCaster);
    return slot;
}

}  // namespace Kyrra
