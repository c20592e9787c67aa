#pragma once

#include <string>

#include "sequencer/model/Enums.h"
#include "sequencer/model/KTrack.h"

namespace Kyrra {

class KAbstractOwnerTimeline;

// The stored members of a timeline, for it and its record.
inline void TimelineFields(FieldVisitor& v, std::vector<Box<KTrack>>& tracks, float& lengthTime,
                           ExecuterDispatch& executeType) {
    v({"tracks", 1}, tracks);
    v({"lengthTime", 2}, lengthTime);
    v({"executeType", 3}, executeType);
}

// Tracks that act on one body.
class KTimeline : public KObject {
public:
    static constexpr float DEFAULT_LENGTH = 10;  // seconds

    ExecuterDispatch ExecuterType = ExecuterDispatch::Scene;

    virtual void Fields(FieldVisitor& v) { TimelineFields(v, _tracks, _lengthTime, ExecuterType); }
    void OnRestored() { OnAfterDeserialize(); }
    void OnBlank() {
        _lengthTime = 0;
        ExecuterType = {};
    }

    KSequence* Parent() const { return _now->sequence.Get(); }
    void SetParent(KSequence* sequence);
    KSequence* Sequence() const override { return Parent(); }
    Transform* Owner() const override { return _now->owner.Get(); }
    void SetOwner(Transform* owner);

    std::vector<Box<KTrack>>& Childs() { return _tracks; }
    const std::vector<Box<KTrack>>& GetTracks() const { return _tracks; }
    bool IsEmpty() const;
    void UpdateChildIds(bool recursive);

    // What an author has set; the length of a timeline that its battler steps.
    float AuthoredLengthTime() const { return _lengthTime; }
    void SetLengthTime(float seconds) { _lengthTime = seconds; }
    void SetLength(int frames) { _lengthTime = ToSeconds(std::max(1, frames)); }
    // One that plays by itself lasts until its last event ends.
    float LengthTime() const;
    float EndTime() const { return LengthTime(); }
    int Length() const { return ToFrames(LengthTime()); }
    Kyrra::FrameRange FrameRange() const { return {0, Length()}; }
    // Makes room for an event's new end. -2: looks at all events anew.
    void UpdateLength(float endTime);
    // The end of its last event, at least one frame.
    float EndOfEvents() const;

    bool IsInit() const { return _now->isInit; }
    virtual void Init();
    virtual void Stop();
    virtual void OnClone();
    // Playing begins again.
    void OnLoop();
    // Moves time from `lastTime` to `time`; nothing without a body, or before Init().
    void UpdateTracks(int frame, float time, float lastTime);
    // Ends what still goes on at a time, as its end lies further on than playing does.
    void FinishRunningEvents(float time);
    // Its sequence is switched off.
    virtual void OnDisable() {}

    // Puts the body to the middle of its parent, upright and of its own size.
    void ResetOwnerTransform();
    virtual std::string DisplayName() const;
    virtual void OnClear() {}
    virtual void OnAfterDeserialize() { _now->lengthTimeCache = -1; }

    // Copies that play in its place, one for each target.
    virtual bool NeedShadow() const { return false; }
    const std::vector<std::unique_ptr<KTimeline>>& Shadows() const { return _now->shadow; }

    virtual KAbstractOwnerTimeline* AsOwnerTimeline() { return nullptr; }
    const KAbstractOwnerTimeline* AsOwnerTimeline() const { return const_cast<KTimeline*>(this)->AsOwnerTimeline(); }

protected:
    std::vector<std::unique_ptr<KTimeline>>& ShadowList() { return _now->shadow; }

private:
    // Those that have begun to play go on when whoever needed them has gone.
    bool PlaysShadows() const { return NeedShadow() || !Shadows().empty(); }

    struct State {
        Ref<KSequence> sequence;
        Ref<Transform> owner;
        float lengthTimeCache = -1;  // not above 0: to be worked out
        std::vector<std::unique_ptr<KTimeline>> shadow;
        bool isInit = false;
        bool hasMoved = false;  // with a body, since that was there
    };

    std::vector<Box<KTrack>> _tracks;
    float _lengthTime = DEFAULT_LENGTH;
    mutable RunTime<State> _now;
};
const KindTable& KindsOf(const KTimeline*);

// Timelines as they are stored: the one member of a message, and in data a plain list.
struct TimelineList {
    std::vector<Box<KTimeline>> items;

    static constexpr RecordForm kForm = RecordForm::FirstMember;
    void Fields(FieldVisitor& v) { v({"timelines", 1}, items); }

    // Packed, they are a text that holds their message; src/serialization/ knows it.
    static bool FromText(std::string_view text, TimelineList& list);
    std::string ToText() const;
};

}  // namespace Kyrra
