/*
 * Finds an event's timeline, sequence and body by asking upwards through its track, so an event
 * without a track gets null for each. Changes of the range all go through ChangeFrameRange, which
 * tells the track; SetFrameRange then tells the timeline too, since its length may depend on the
 * new end.
 */
#include "sequencer/model/KEvent.h"

#include "sequencer/model/KTimeline.h"

namespace Kyrra {

KTimeline* KEvent::Timeline() const { return Parent() ? Parent()->Parent() : nullptr; }
KAbstractOwnerTimeline* KEvent::AbstractTimeline() const {
    return Timeline() ? Timeline()->AsOwnerTimeline() : nullptr;
}
KSequence* KEvent::Sequence() const { return Parent() ? Parent()->Sequence() : nullptr; }
Transform* KEvent::Owner() const { return Parent() ? Parent()->Owner() : nullptr; }

void KEvent::ChangeFrameRange(const Kyrra::FrameRange& range) {
    _frameRange = range;
    if (Parent()) Parent()->EventsChanged();
}
void KEvent::SetFrameRange(const Kyrra::FrameRange& range) {
    ChangeFrameRange(range);
    if (KTimeline* timeline = Timeline()) timeline->UpdateLength(EndTime());
}
// The end stays where it is, so the timeline's length needn't be looked at.
void KEvent::SetStart(int frame) { ChangeFrameRange({frame, End()}); }
void KEvent::Shift(int frames) { ChangeFrameRange(_frameRange + frames); }
void KEvent::SetEnd(int frame) { SetFrameRange({Start(), frame}); }
void KEvent::SetLength(int frames) { SetFrameRange({Start(), Start() + frames}); }

bool KEvent::IsLastEvent() const { return Parent() && GetId() == Parent()->EventCount() - 1; }
// The first event asks for index -1, which GetEvent answers with null, as it does for one behind
// the last.
KEvent* KEvent::GetPreviousEvent() const { return Parent() ? Parent()->GetEvent(GetId() - 1) : nullptr; }
KEvent* KEvent::GetNextEvent() const { return Parent() ? Parent()->GetEvent(GetId() + 1) : nullptr; }
Kyrra::FrameRange KEvent::GetMaxFrameRange() const {
    return Parent() ? Parent()->GetValidRange(*this) : Kyrra::FrameRange(0, kNoLimit);
}

void KEvent::UpdateEvent(int trackFrame, float trackTime) {
    const int length = Length();
    // Held within the event, so a step that overshoots still reports the exact edge: for frames 30
    // to 60, track frame 75 at 1.25 s gives 30 frames and 0.5 s.
    OnUpdateEvent(std::max(0, std::min(trackFrame - Start(), length)),
                  std::max(0.0f, std::min(trackTime - StartTime(), ToSeconds(length))));
}

std::string KEvent::EventName() const {
    // Looks up the actual class of the event; one that the table doesn't know is called KEvent.
    const KindRow* kind = KindsOf(this).ByType(typeid(*this));
    return std::string(kind ? kind->name : "KEvent");
}

}  // namespace Kyrra
