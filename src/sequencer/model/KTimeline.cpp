/*
 * Drives the tracks of one body: Init readies them, UpdateTracks moves time over them, and Stop
 * ends them. A timeline that needs shadows passes these calls to its copies instead, each with its
 * own body and tracks. The length of a timeline that plays by itself is cached, and is measured
 * anew after the tree has changed.
 */
#include "sequencer/model/KTimeline.h"

#include "engine/core/Log.h"
#include "engine/scene/Transform.h"
#include "engine/text/Format.h"
#include "sequencer/model/KSequence.h"

namespace Kyrra {

void KTimeline::SetParent(KSequence* sequence) { _now->sequence = sequence; }
void KTimeline::SetOwner(Transform* owner) { _now->owner = owner; }

bool KTimeline::IsEmpty() const {
    return std::ranges::all_of(_tracks, [](const auto& track) { return track->IsEmpty(); });
}

void KTimeline::UpdateChildIds(bool recursive) {
    for (std::size_t i = 0; i < _tracks.size(); ++i) {
        _tracks[i]->SetParent(this);
        _tracks[i]->SetId(static_cast<int>(i));
        if (recursive) _tracks[i]->UpdateChildIds(false);
    }
    // Tracks or events may have come or gone, so the next LengthTime() has to measure again.
    _now->lengthTimeCache = -1;
}

float KTimeline::LengthTime() const {
    if (ExecuterType == ExecuterDispatch::Character) return _lengthTime;
    // UpdateLength writes nothing but the cache, which is mutable, so the cast leaves the stored
    // members as they were.
    if (!(_now->lengthTimeCache > 0)) const_cast<KTimeline*>(this)->UpdateLength(-2);
    return _now->lengthTimeCache;
}

// A later end simply raises the cache: with 2 s cached, an event that now ends at 3 s makes it 3.
// An end at 1 s has all events measured again, because the one that was shortened may have been
// the longest.
void KTimeline::UpdateLength(float endTime) {
    float& cache = _now->lengthTimeCache;
    if (NeedShadow()) {
        // The last copy stands for all of them; until there are copies, the length is one frame.
        cache = Shadows().empty() ? INVERSE_FRAME_RATE : Shadows().back()->EndOfEvents();
    } else if (cache > 0 && endTime > cache) {
        cache = endTime;
    } else {
        cache = EndOfEvents();
    }
}

float KTimeline::EndOfEvents() const {
    // Starting from one frame keeps the result above 0, so that even an empty timeline counts as
    // measured.
    float end = INVERSE_FRAME_RATE;
    for (const Box<KTrack>& track : _tracks) {
        for (const Box<KEvent>& event : track->GetEvents()) end = std::max(end, event->EndTime());
    }
    return end;
}

void KTimeline::Init() {
    _now->isInit = true;
    if (NeedShadow()) {
        // The copies must be in the list by now, as none are made here.
        for (const auto& shadow : Shadows()) shadow->Init();
    } else {
        for (const Box<KTrack>& track : _tracks) track->Init();
    }
    // Measured once the OnInit hooks have run, whatever was cached before.
    UpdateLength(-2);
}

void KTimeline::OnLoop() {
    if (!IsInit() || !NeedShadow()) return;
    for (const auto& shadow : Shadows()) {
        // Returns at once unless the copy needs shadows of its own. Its tracks are then readied
        // again without a Stop() in between.
        shadow->OnLoop();
        for (const Box<KTrack>& track : shadow->_tracks) track->Init();
    }
}

void KTimeline::Stop() {
    // A second Stop(), or one without Init(), does nothing, so OnStop isn't called twice for one
    // start.
    if (!std::exchange(_now->isInit, false)) return;
    // Copies left from a need that has passed are stopped as well, where NeedShadow() alone would
    // miss them.
    if (PlaysShadows()) {
        for (const auto& shadow : Shadows()) shadow->Stop();
    } else {
        for (const Box<KTrack>& track : _tracks) track->Stop();
    }
}

void KTimeline::OnClone() {
    for (const Box<KTrack>& track : _tracks) track->OnClone();
}

void KTimeline::UpdateTracks(int frame, float time, float lastTime) {
    if (PlaysShadows()) {
        for (const auto& shadow : Shadows()) shadow->UpdateTracks(frame, time, lastTime);
    } else if (frame < 0) {
        return;
    } else if (Owner()) {
        _now->hasMoved = true;
        for (const Box<KTrack>& track : _tracks) track->UpdateEvents(frame, time, lastTime);
    } else if (std::exchange(_now->hasMoved, false)) {
        // The body has gone: what its events have borrowed from camera, mask and sound goes back.
        FinishRunningEvents(lastTime);
    }
}

void KTimeline::FinishRunningEvents(float time) {
    if (PlaysShadows()) {
        for (const auto& shadow : Shadows()) shadow->FinishRunningEvents(time);
    } else {
        for (const Box<KTrack>& track : _tracks) track->FinishRunningEvents(time);
    }
}

void KTimeline::ResetOwnerTransform() {
    if (NeedShadow()) {
        for (const auto& shadow : Shadows()) shadow->ResetOwnerTransform();
    } else if (Transform* owner = Owner()) {
        owner->SetLocalPosition({});
        owner->SetLocalScale({1, 1, 1});
        owner->SetLocalRotation({});
    } else {
        Log::Error(Format("Owner of KTimeline {0} is null", DisplayName()));
    }
}

std::string KTimeline::DisplayName() const { return Owner() ? Owner()->Name() : "(Missing)"; }

}  // namespace Kyrra
