#pragma once

#include "sequencer/model/KEvent.h"

class IRigStateControl;

namespace Kyrra {

// Events one after another or side by side, in the order in which they begin.
class KTrack : public KObject {
public:
    bool active = true;  // an inactive one fires nothing

    virtual void Fields(FieldVisitor& v) { v({"childs", 1}, _events); }

    KTimeline* Parent() const { return _now->timeline; }
    void SetParent(KTimeline* timeline) { _now->timeline = timeline; }
    KSequence* Sequence() const override;
    Transform* Owner() const override;

    std::vector<Box<KEvent>>& Childs() {
        EventsChanged();
        return _events;
    }
    const std::vector<Box<KEvent>>& GetEvents() const { return _events; }
    KEvent* GetEvent(int index) const;
    int EventCount() const { return static_cast<int>(_events.size()); }
    bool IsEmpty() const { return _events.empty(); }
    int Length() const;
    float LengthTime() const;

    virtual void Init();
    virtual void Stop();
    void Pause() { CallEach(&KEvent::OnPause); }
    void Resume() { CallEach(&KEvent::OnResume); }
    virtual void OnClone();

    // Moves time from `lastTime` to `time`, past every event. What an event throws ends that event's part alone.
    void UpdateEvents(int frame, float time, float lastTime);
    void FinishRunningEvents(float time);
    // Sorts the events and tells them their places.
    void UpdateChildIds(bool recursive);

    std::string TrackName() const { return _events.empty() ? "None" : _events.front()->TrackLabel(); }
    // False inside an event; its first and last frame are free.
    bool CanAddAt(int frame) const;
    // The room between an event's neighbours; for one that isn't here, the room behind the last.
    Kyrra::FrameRange GetValidRange(const KEvent& event) const;

private:
    friend class KEvent;
    struct State {
        KTimeline* timeline = nullptr;
        // While time stays between these, one event runs or none, and the others need no look.
        float calmFrom = 0, calmUntil = 0;
        KEvent* running = nullptr;
    };

    void EventsChanged() { _now->calmFrom = _now->calmUntil = 0; }
    // Whether time moves without meeting a beginning or an end, of no more than one event that runs.
    bool IsCalm(float from, float to);
    // Where time stands now, and where it was before, next to an event.
    struct Step {
        int frame;
        float time;
        bool isAhead = false, isBehind = false, wasAhead = false, wasBehind = false;
    };
    static void Pass(KEvent& event, const Step& step);
    void CallEach(void (KEvent::*hook)());

    std::vector<Box<KEvent>> _events;
    RunTime<State> _now;
};
const KindTable& KindsOf(const KTrack*);

// Holds what a battler does.
class KControlCharacterTrack final : public KTrack {
public:
    void Fields(FieldVisitor& v) override {
        KTrack::Fields(v);
        v.Own(11);
    }
    // The battler to whom the timeline's body belongs; none for other bodies.
    IRigStateControl* OwnerAsBattleCharacter() const;
};

// Holds what acts on the camera.
class KControllCameraTrack final : public KTrack {
public:
    void Fields(FieldVisitor& v) override {
        KTrack::Fields(v);
        v.Own(12);
    }
};

// Holds what a skeleton plays.
class KRigAnimationTrack final : public KTrack {
public:
    void Fields(FieldVisitor& v) override {
        KTrack::Fields(v);
        v.Own(13);
    }
};

}  // namespace Kyrra
