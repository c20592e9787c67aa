#include "sequencer/players/SkillTiming.h"

#include <algorithm>
#include <limits>

#include "engine/core/Log.h"
#include "engine/scene/Transform.h"
#include "sequencer/events/KMoveAlongPathEvent.h"
#include "sequencer/events/MarkerEvents.h"
#include "sequencer/model/KSequence.h"
#include "sequencer/targets/KAbstractOwnerTimeline.h"

namespace Kyrra {

float SkillControlTime::LastHitTime() const {
    if (_viewActionTimes.empty()) return endTime;
    return std::max(startTime, std::min(_viewActionTimes.back().displayTime, endTime));
}

int SkillControlTime::StartFrame() const { return ToFrames(startTime); }

void SkillControlTime::RefreshViewActionTimes(std::span<const int> targetsCount) {
    _viewActionTimes.clear();
    for (const SkillControlTimelineMeta& meta : TimelineMetaList) {
        const auto list = static_cast<std::size_t>(meta.targetIdentifier);
        const int count = list < targetsCount.size() ? targetsCount[list] : 0;
        for (const EventMeta& mark : meta.EventMetaList) {
            for (int i = 0; i < count; ++i) {
                _viewActionTimes.push_back({mark.startTime + static_cast<float>(i) * meta.frameInterval, mark.uniqueKey,
                                            mark.uniqueKey + "_" + std::to_string(i), nullptr});
            }
        }
    }
    std::ranges::stable_sort(_viewActionTimes, std::less());
}

namespace {

constexpr float kNotMarked = std::numeric_limits<float>::max();

// Each event of the timelines on which the caster acts himself.
void EachCasterEvent(const KSequence& sequence, auto&& visit) {
    for (const Box<KTimeline>& each : sequence.Childs()) {
        KAbstractOwnerTimeline* timeline = each->AsOwnerTimeline();
        if (!timeline || !timeline->IsCasterTrack()) continue;
        for (const Box<KTrack>& track : timeline->GetTracks()) {
            for (const Box<KEvent>& event : track->GetEvents()) visit(*timeline, *event);
        }
    }
}

// Without one slot behind the performer a mark can't tell whom it is for.
VirtualTarget* TargetOf(const KAbstractOwnerTimeline& timeline) {
    const SlotList& slots = timeline.TargetList();
    if (slots.size() >= 2) return slots[slots.size() < 3 ? 1 : 2].get();
    for (const auto& slot : slots) {
        const Transform* body = slot->Body();
        Log::Error("Target: " + (body ? body->Name() : "none"));
    }
    return nullptr;
}

std::shared_ptr<SkillControlTime> ReadMarks(const KSequence& sequence) {
    auto time = std::make_shared<SkillControlTime>();
    time->startTime = kNotMarked;
    for (const Box<KTimeline>& each : sequence.Childs()) {
        const KAbstractOwnerTimeline* timeline = each->AsOwnerTimeline();
        if (!timeline || !timeline->IsCasterTrack()) continue;
        // What plays through shadows by itself has no length of its own before they are there.
        const bool isUnknown = timeline->NeedShadow() && timeline->ExecuterType == ExecuterDispatch::Scene;
        time->LengthTime = std::max(time->LengthTime, isUnknown ? timeline->EndOfEvents() : timeline->LengthTime());
    }
    const KAbstractOwnerTimeline* metaOf = nullptr;
    EachCasterEvent(sequence, [&](const KAbstractOwnerTimeline& timeline, const KEvent& event) {
        if (dynamic_cast<const KSkillStartTimeEvent*>(&event))
            time->startTime = std::min(time->startTime, event.StartTime());
        if (dynamic_cast<const KSkillEndTimeEvent*>(&event)) time->endTime = std::max(time->endTime, event.EndTime());
        const auto* hit = dynamic_cast<const KPlayViewActionEvent*>(&event);
        if (!hit || hit->uniqueKey.empty()) return;
        if (std::exchange(metaOf, &timeline) != &timeline) {
            VirtualTarget* target = TargetOf(timeline);
            SkillControlTimelineMeta& meta = time->TimelineMetaList.emplace_back();
            meta.targetIdentifier = target ? target->IdentifierIndex() : -1;
            if (timeline.IsMultiTarget()) meta.frameInterval = ToSeconds(timeline.MultiTarget().FrameInterval());
        }
        time->TimelineMetaList.back().EventMetaList.push_back({hit->uniqueKey, hit->StartTime()});
    });
    if (time->LengthTime == 0) time->LengthTime = sequence.LengthTime();
    if (time->startTime == kNotMarked) time->startTime = 0;
    if (time->endTime == 0) time->endTime = time->LengthTime;
    EachCasterEvent(sequence, [&](const KAbstractOwnerTimeline&, const KEvent& event) {
        if (!dynamic_cast<const KMoveAlongPathEvent*>(&event)) return;
        if (event.StartTime() > time->startTime || event.EndTime() < time->endTime) time->needMoveAfterAction = true;
    });
    return time;
}

}  // namespace

std::shared_ptr<const SkillControlTime> KSequenceExtension::GetSkillControlTime(KSequence& sequence,
                                                                                std::span<const int> targetsCount) {
    auto* skill = sequence.Get<GamePlay::BattleSkillView>();
    auto time = skill && skill->controlTimeCache ? skill->controlTimeCache : ReadMarks(sequence);
    time->RefreshViewActionTimes(targetsCount);
    if (skill) skill->controlTimeCache = time;
    return time;
}

}  // namespace Kyrra
