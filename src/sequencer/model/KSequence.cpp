/*
 * Keeps a body's timelines in a list that may be shared with an asset or a player. Loading,
 * clearing and assigning all end in AssignTimeline, which swaps the list and then links and
 * numbers everything in it. Length and emptiness are worked out from the timelines at each call.
 */
#include "sequencer/model/KSequence.h"

#include "engine/core/Log.h"
#include "sequencer/stage/ILevelStage.h"

namespace Kyrra {

KSequence& KSequence::CreateSequence(SceneObject* object) {
    if (!object) object = SceneObject::Create("KSequence");
    return *object->AddComponent<KSequence>();
}

void KSequence::OnDisable() {
    for (const Box<KTimeline>& timeline : Childs()) timeline->OnDisable();
}

bool KSequence::LoadFromKey() { return IsKeyExists() && KeyToSequence(SequenceKey, *this); }

bool KSequence::KeyToSequence(const std::string& key, KSequence& sequence) {
    const auto asset = ILevelStage::Current().Scenery().SequenceAsset(key);
    if (asset) sequence.LoadFromAsset(*asset);
    return asset != nullptr;
}

// Without a clone the list itself is held, so edits reach all its holders, and its timelines now
// name this sequence as their parent. A null list becomes an empty one, so _timelines is never
// null afterwards.
void KSequence::AssignTimeline(SharedTimelines list, bool clone) {
    if (!list) Log::Warning("Assigned timeline is null.");
    _timelines = list && !clone ? std::move(list) : std::make_shared<TimelineList>(list ? *list : TimelineList());
    UpdateChildIds(true);
    if (!clone) return;
    // Only now, as the copies had no parent until UpdateChildIds ran.
    for (const Box<KTimeline>& timeline : Childs()) timeline->OnClone();
}

void KSequence::UpdateChildIds(bool recursive) {
    int id = 0;
    for (const Box<KTimeline>& timeline : Childs()) {
        timeline->SetParent(this);
        timeline->SetId(id++);
        if (recursive) timeline->UpdateChildIds(true);
    }
}

// Is 0 without timelines; otherwise at least one that plays by itself gives a frame or more.
float KSequence::LengthTime() const {
    float length = 0;
    for (const Box<KTimeline>& timeline : Childs()) length = std::max(length, timeline->LengthTime());
    return length;
}

bool KSequence::IsEmpty() const {
    return std::ranges::all_of(Childs(), [](const Box<KTimeline>& timeline) { return timeline->IsEmpty(); });
}

}  // namespace Kyrra
