#pragma once

// When the battle shows what: read from the marks on a skill sequence's caster timelines.

#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/scene/Component.h"

namespace BattleModel {
struct TransitionResult;
}

namespace Kyrra {

class KSequence;

// A mark where a blow lands, in seconds of its sequence.
struct EventMeta {
    std::string uniqueKey;
    float startTime = 0;
};

// When one result is shown. Ordered by time.
struct ViewActionTime {
    float displayTime = 0;                                         // seconds of the sequence
    std::string key;                                               // the mark's
    std::string keyAndIndex;                                       // and which target of its timeline
    std::shared_ptr<BattleModel::TransitionResult> displayResult;  // for the scheduler to fill in

    friend bool operator<(const ViewActionTime& a, const ViewActionTime& b) { return a.displayTime < b.displayTime; }
};

// The marks of one caster timeline.
struct SkillControlTimelineMeta {
    std::vector<EventMeta> EventMetaList;
    int targetIdentifier = 0;  // the list of targets that it plays for
    float frameInterval = 0;   // seconds from one target to the next
};

// How a skill runs, in seconds of its sequence.
class SkillControlTime {
public:
    float LengthTime = 0;
    float startTime = 0, endTime = 0;  // of the action itself
    std::vector<SkillControlTimelineMeta> TimelineMetaList;
    bool needMoveAfterAction = false;  // the caster comes or goes outside of the action

    // When the last result is shown, within the action.
    float LastHitTime() const;
    int StartFrame() const;

    // One entry for each mark and target, in the order of their times.
    const std::vector<ViewActionTime>& GetViewActionTimes() const { return _viewActionTimes; }
    // A list without a count has no targets.
    void RefreshViewActionTimes(std::span<const int> targetsCount);

private:
    std::vector<ViewActionTime> _viewActionTimes;
};

namespace KSequenceExtension {

// With the number of targets in each list of the skill's result. A skill's marks are read once.
std::shared_ptr<const SkillControlTime> GetSkillControlTime(KSequence& sequence, std::span<const int> targetsCount);

}  // namespace KSequenceExtension
}  // namespace Kyrra

namespace GamePlay {

// Marks a sequence as a skill's, and keeps what was read of it.
class BattleSkillView : public Engine::Component {
public:
    std::shared_ptr<Kyrra::SkillControlTime> controlTimeCache;
};

}  // namespace GamePlay
