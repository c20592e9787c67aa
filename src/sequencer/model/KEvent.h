#pragma once

#include <string>

#include "sequencer/model/FrameRange.h"
#include "sequencer/model/KObject.h"

namespace Kyrra {

class KAbstractOwnerTimeline;
class KTimeline;
class KTrack;

// Something that happens on a track for a while. Its hooks are called by the track as time passes over it, forwards or
// backwards; whether it is before, inside or behind is told by the times alone.
class KEvent : public KObject {
public:
    static constexpr int kNoLimit = 1000000;

    template <class T>
    static Box<KEvent> Create(Kyrra::FrameRange range) {
        Box<KEvent> event = T();
        event->_frameRange = range;
        event->SetDefaultValues();
        return event;
    }

    virtual void Fields(FieldVisitor& v) { v({"FrameRange", 1}, _frameRange); }

    KTrack* Parent() const { return _above->track; }
    void SetParent(KTrack* track) { _above->track = track; }
    KTimeline* Timeline() const;
    // None on a timeline without slots.
    KAbstractOwnerTimeline* AbstractTimeline() const;
    KSequence* Sequence() const override;
    Transform* Owner() const override;

    // In frames, and in seconds of whole frames. A changed end is told to the timeline.
    const Kyrra::FrameRange& FrameRange() const { return _frameRange; }
    int Start() const { return _frameRange.Start(); }
    int End() const { return _frameRange.End(); }
    int Length() const { return _frameRange.Length(); }
    float StartTime() const { return ToSeconds(Start()); }
    float EndTime() const { return ToSeconds(End()); }
    float LengthTime() const { return ToSeconds(Length()); }
    void SetFrameRange(const Kyrra::FrameRange& range);
    void SetStart(int frame);
    void SetEnd(int frame);
    void SetLength(int frames);
    // Moves it as a whole, without telling the timeline.
    void Shift(int frames);
    // How much of the event has passed, by the time since its trigger.
    float Fraction(float timeSinceTrigger) const { return Length() > 0 ? timeSinceTrigger / LengthTime() : 1; }

    bool IsLastEvent() const;
    KEvent* GetPreviousEvent() const;
    KEvent* GetNextEvent() const;
    // As far as it could reach between its neighbours.
    Kyrra::FrameRange GetMaxFrameRange() const;

    // Tells where the track stands, within the event.
    void UpdateEvent(int trackFrame, float trackTime);

    virtual std::string EventName() const;
    // What its track is called while this is its first event.
    virtual std::string TrackLabel() const { return EventName(); }
    virtual void SetDefaultValues() {}
    // Time passes its beginning or its end, forwards or backwards.
    virtual void OnTrigger() {}
    virtual void OnReverseTrigger() {}
    virtual void OnFinish() {}
    virtual void OnReverseFinish() {}
    // Its timeline is made ready, and stopped.
    virtual void OnInit() {}
    virtual void OnStop() {}
    // Somebody holds its track for a while.
    virtual void OnPause() {}
    virtual void OnResume() {}
    virtual void OnClone() {}
    // Whenever time stands inside the event, and once at the edge that it leaves by.
    virtual void OnUpdateEvent([[maybe_unused]] int framesSinceTrigger, [[maybe_unused]] float timeSinceTrigger) {}
    // A slot of the timeline is gone, and later ones have moved up.
    virtual void OnTargetDeleted([[maybe_unused]] int index) {}
    // In frames, for those who edit it.
    virtual int GetMinLength() const { return 1; }
    virtual int GetMaxLength() const { return kNoLimit; }

private:
    friend class KTrack;
    void ChangeFrameRange(const Kyrra::FrameRange& range);

    struct Above {
        KTrack* track = nullptr;
        bool hasFailed = false;  // and said so
    };

    Kyrra::FrameRange _frameRange;
    RunTime<Above> _above;
};
const KindTable& KindsOf(const KEvent*);

}  // namespace Kyrra
