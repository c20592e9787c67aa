/*
 * Plays the events of a track: each step of time from its timeline is compared with where the
 * events begin and end, and the matching hooks are called in the order in which time meets them.
 * Hooks run under a guard while playing, so one failing event doesn't stop its neighbours. A
 * stretch of time without edges is remembered, which spares most steps the walk over the events.
 * UpdateChildIds keeps the list sorted by start, and the order of playing and the search for
 * neighbours rely on that.
 */
#include "sequencer/model/KTrack.h"

#include <limits>

#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/text/Format.h"
#include "sequencer/model/KSequence.h"
#include "sequencer/model/KTimeline.h"
#include "sequencer/stage/Bodies.h"

namespace Kyrra {
namespace {

// What an event throws ends this part of it, and nothing else.
void Guarded(KEvent& event, bool& hasFailed, auto&& hook) {
    try {
        hook();
    } catch (...) {
        // Only the first failure is logged, or an event that throws at each step would fill the
        // log. Its hooks go on being called.
        if (std::exchange(hasFailed, true)) return;
        const KSequence* sequence = event.Sequence();
        Log::CurrentException(Format("{0} at frame {1} of {2}", event.EventName(), event.Start(),
                                     sequence ? sequence->Object().Path() : "a timeline"));
    }
}

}  // namespace

KSequence* KTrack::Sequence() const { return Parent() ? Parent()->Sequence() : nullptr; }
Transform* KTrack::Owner() const { return Parent() ? Parent()->Owner() : nullptr; }
int KTrack::Length() const { return Parent() ? Parent()->Length() : 0; }
float KTrack::LengthTime() const { return Parent() ? Parent()->LengthTime() : 0; }

KEvent* KTrack::GetEvent(int index) const {
    return index >= 0 && index < EventCount() ? _events[static_cast<std::size_t>(index)].Get() : nullptr;
}

void KTrack::CallEach(void (KEvent::*hook)()) {
    // Each event has its own guard, so a failed OnInit doesn't keep later events from theirs.
    for (const Box<KEvent>& event : _events) Guarded(*event, event->_above->hasFailed, [&] { (*event.*hook)(); });
}

void KTrack::Init() { CallEach(&KEvent::OnInit); }
void KTrack::Stop() {
    // Backwards, so that an event that built on what an earlier one did is stopped before it.
    for (const Box<KEvent>& event : std::views::reverse(_events)) {
        Guarded(*event, event->_above->hasFailed, [&] { event->OnStop(); });
    }
}
void KTrack::OnClone() {
    for (const Box<KEvent>& event : _events) event->OnClone();
}

// True when the step crosses no edge and at most one event is running. It then keeps the widest
// such stretch: with events at 0 to 1 s and 2 to 3 s, a step from 1.2 to 1.25 s yields 1 up to but
// not including 2, with nothing running. Later steps inside it return at once. The stretch holds
// only while the events' ranges stay as they are.
bool KTrack::IsCalm(float from, float to) {
    if (from >= _now->calmFrom && to < _now->calmUntil) return true;
    constexpr float kNever = std::numeric_limits<float>::infinity();
    float calmFrom = -kNever, calmUntil = kNever;
    KEvent* running = nullptr;
    for (const Box<KEvent>& event : _events) {
        const float start = event->StartTime(), end = event->EndTime();
        if (to < start) {
            calmUntil = std::min(calmUntil, start);
        } else if (from >= end) {
            calmFrom = std::max(calmFrom, end);
        } else if (!running && from >= start && to < end) {
            running = event.Get();
            calmFrom = std::max(calmFrom, start);
            calmUntil = std::min(calmUntil, end);
        } else {
            // The step meets an edge, or a second event runs beside the first; both need the full
            // walk.
            return false;
        }
    }
    _now->calmFrom = calmFrom;
    _now->calmUntil = calmUntil;
    _now->running = running;
    return true;
}

void KTrack::UpdateEvents(int frame, float time, float lastTime) {
    if (!active || _events.empty()) return;
    // So that the first step meets what begins at zero, and a step from the end nothing that ends there.
    if (lastTime == 0) lastTime = -0.001f;
    if (lastTime == LengthTime()) lastTime += 0.001f;
    const float from = std::min(time, lastTime), to = std::max(time, lastTime);
    if (IsCalm(from, to)) {
        if (_now->running) Pass(*_now->running, {frame, time});
        return;
    }
    const auto pass = [&](const Box<KEvent>& event) {
        const float start = event->StartTime(), end = event->EndTime();
        // An event holds its start but not its end, so one that ends just where the step begins
        // has had its finish already.
        if (to < start || from >= end) return;
        // For an event from 1 to 2 s, a step from 0.5 to 2.5 s triggers, updates and finishes it
        // in one go; the same step backwards gives OnReverseFinish, an update and
        // OnReverseTrigger.
        Pass(*event, {frame, time, time < start, time >= end, lastTime < start, lastTime >= end});
    };
    if (time < lastTime) {
        // Going back, later events are undone before earlier ones.
        std::ranges::for_each(std::views::reverse(_events), pass);
    } else {
        std::ranges::for_each(_events, pass);
    }
}

// Entering comes before the update and leaving after it, so OnUpdateEvent sees only an event that
// has begun. If a hook throws, the rest of this step is dropped for the event.
void KTrack::Pass(KEvent& event, const Step& step) {
    Guarded(event, event._above->hasFailed, [&] {
        if (step.wasBehind) event.OnReverseFinish();
        if (step.wasAhead) event.OnTrigger();
        event.UpdateEvent(step.frame, step.time);
        if (step.isAhead) event.OnReverseTrigger();
        if (step.isBehind) event.OnFinish();
    });
}

void KTrack::FinishRunningEvents(float time) {
    if (!active) return;
    for (const Box<KEvent>& event : _events) {
        // One that ends exactly at this time is left out, since the step that reached it has
        // called OnFinish.
        if (event->StartTime() > time || event->EndTime() <= time) continue;
        Guarded(*event, event->_above->hasFailed, [&] { event->OnFinish(); });
    }
}

void KTrack::UpdateChildIds(bool) {
    EventsChanged();
    // Events with the same start keep their order in the list. For others, the index given to
    // Insert has no effect, as they are sorted by start anyway.
    std::ranges::stable_sort(_events, {}, [](const Box<KEvent>& event) { return event->Start(); });
    for (std::size_t i = 0; i < _events.size(); ++i) {
        _events[i]->SetParent(this);
        _events[i]->SetId(static_cast<int>(i));
    }
}

bool KTrack::CanAddAt(int frame) const {
    // Edges are free: beside an event from 10 to 20, frames 10 and 20 are allowed and 15 isn't.
    return std::ranges::none_of(_events, [&](const Box<KEvent>& e) { return e->Start() < frame && frame < e->End(); });
}

Kyrra::FrameRange KTrack::GetValidRange(const KEvent& event) const {
    const auto at = std::ranges::find_if(_events, [&](const Box<KEvent>& each) { return each.Get() == &event; });
    // From the end of the event before to the start of the one behind: between neighbours at 0 to
    // 10 and 50 to 60 that is [10; 50]. The first may begin at 0, and the last may reach to the
    // end of the timeline.
    const int start = at == _events.begin() ? 0 : (*std::prev(at))->End();
    return {start, at == _events.end() || std::next(at) == _events.end() ? Length() : (*std::next(at))->Start()};
}

// Searched for at each call, as the body may change or go; null without one.
IRigStateControl* KControlCharacterTrack::OwnerAsBattleCharacter() const {
    const Transform* owner = Owner();
    return owner ? owner->Object().GetInParents<IRigStateControl>() : nullptr;
}

}  // namespace Kyrra
