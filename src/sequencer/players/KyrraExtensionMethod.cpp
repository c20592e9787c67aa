/*
 * Walks the timelines, tracks and events of a sequence to answer what must be known before it is
 * played. One group gathers the limiters in order of time, another picks or clones the timelines
 * by whether a character executes them, and the last collects the keys of the assets to load. The
 * walks find events by their dynamic type, so a new event class that holds time or needs an asset
 * has to fit one of these casts.
 */
#include "sequencer/players/KyrraExtensionMethod.h"

#include "engine/core/Log.h"
#include "engine/text/Format.h"
#include "sequencer/events/AudioEvents.h"
#include "sequencer/events/KShowDialogEvent.h"
#include "sequencer/targets/KAbstractOwnerTimeline.h"

namespace Kyrra::KyrraExtensionMethod {
namespace {

// The predicate judges a whole track with its timeline, before any event is looked at. What passes
// is gathered in the order of the walk and sorted once at the end.
template <class Wanted>
TimeLimiters CollectLimiters(const SharedTimelines& timelines, Wanted isWanted) {
    TimeLimiters limiters;
    for (const Box<KTimeline>& timeline : timelines->items) {
        for (const Box<KTrack>& track : timeline->GetTracks()) {
            if (!isWanted(*timeline, *track)) continue;
            for (const Box<KEvent>& event : track->GetEvents()) {
                if (const auto* limiter = dynamic_cast<const ITimelineLimiter*>(event.Get())) {
                    // The event lives inside the shared list, so the entry is given that list
                    // along with the bare pointer.
                    limiters.emplace_back(timelines, limiter);
                }
            }
        }
    }
    SortByTime(limiters);
    return limiters;
}

bool IsCharacter(const KTimeline& timeline) { return timeline.ExecuterType == ExecuterDispatch::Character; }

// The pointers lead to the sequence's own timelines, not to copies, and hold only while the
// sequence keeps them.
std::vector<KTimeline*> Select(const KSequence& sequence, bool character) {
    std::vector<KTimeline*> selected;
    for (const Box<KTimeline>& timeline : sequence.Childs()) {
        if (IsCharacter(*timeline) == character) selected.push_back(timeline.Get());
    }
    return selected;
}

SharedTimelines CloneOf(KSequence& sequence, bool character) {
    auto copies = std::make_shared<TimelineList>();
    for (const Box<KTimeline>& timeline : sequence.Childs()) {
        if (IsCharacter(*timeline) != character) continue;
        // The copy goes into the new list alone. It gets the sequence as its parent, but the
        // sequence's children stay as they are, so cloning again doesn't meet earlier copies.
        KTimeline& copy = *copies->items.emplace_back(timeline);
        copy.SetParent(&sequence);
        copy.UpdateChildIds(true);
    }
    return copies;
}

// Takes the map by value and returns it extended. Passing one result into the next call thus adds
// up the keys of several sequences.
RefKeys RefKeysOf(const TimelineList& timelines, RefKeys refKey) {
    for (const Box<KTimeline>& timeline : timelines.items) GetTimelineRefKey(*timeline, refKey);
    return refKey;
}

// Keeps the first of equal keys and their order: a, b, a becomes a, b. A key is moved away only
// after the search, and the search looks in the new list, so emptied strings are never compared.
void KeepDistinct(std::vector<std::string>& keys) {
    std::vector<std::string> distinct;
    for (std::string& key : keys) {
        if (std::ranges::find(distinct, key) == distinct.end()) distinct.push_back(std::move(key));
    }
    keys = std::move(distinct);
}

}  // namespace

void SortByTime(TimeLimiters& limiters) {
    // Stable, so limiters with equal times stay in the order in which they were gathered.
    std::ranges::stable_sort(limiters, {}, [](const auto& limiter) { return limiter->LimitTime(); });
}

TimeLimiters GetTimeLimiters(const SharedTimelines& timelines) {
    return CollectLimiters(timelines, [](const KTimeline&, const KTrack&) { return true; });
}
TimeLimiters GetLivingTimeLimiters(const SharedTimelines& timelines) {
    return CollectLimiters(timelines, [](const KTimeline& timeline, const KTrack& track) {
        // A timeline that isn't initialised yet adds nothing, and no error tells of it. Callers
        // therefore run InitTimeline on all of them first.
        return timeline.IsInit() && !timeline.NeedShadow() && track.active;
    });
}

std::vector<KTimeline*> GetCharacterTimeline(const KSequence& sequence) { return Select(sequence, true); }
std::vector<KTimeline*> GetSceneTimeline(const KSequence& sequence) { return Select(sequence, false); }
SharedTimelines CloneCharacterTimeline(KSequence& sequence) { return CloneOf(sequence, true); }
SharedTimelines CloneSceneTimeline(KSequence& sequence) { return CloneOf(sequence, false); }

float GetLengthTime(const TimelineList& timelines) {
    float length = 0;
    for (const Box<KTimeline>& timeline : timelines.items) length = std::max(length, timeline->LengthTime());
    return length;
}

// Compares lengths, not times: 40 against a sequence of 60 gives true, 60 against 60 false.
// Without a character timeline the longest is 0, so any sequence longer than that gives true.
bool IsCharacterTimelineShorterThanSequence(const KSequence& sequence) {
    int longest = 0;
    for (const KTimeline* timeline : GetCharacterTimeline(sequence)) longest = std::max(longest, timeline->Length());
    return longest < sequence.Length();
}

void GetTimelineRefKey(const KTimeline& timeline, RefKeys& refKey) {
    // Indexing creates the four lists, so the keys exist afterwards even when nothing was found.
    // References into a std::map stay valid while others are inserted.
    auto &music = refKey[MUSIC_KEY], &sounds = refKey[SFX_KEY], &effects = refKey[EFFECT_KEY],
         &emoticons = refKey[EMOICON_KEY];
    for (const Box<KTrack>& track : timeline.GetTracks()) {
        for (const Box<KEvent>& event : track->GetEvents()) {
            if (const auto* play = dynamic_cast<const KPlayMusicEvent*>(event.Get())) {
                music.push_back(play->AudioKey);
            } else if (const auto* trigger = dynamic_cast<const KSFXTriggerEvent*>(event.Get())) {
                // Only a trigger that plays adds its key; the looped track below adds its key
                // without such a test.
                if (trigger->IsActionPlay()) sounds.push_back(trigger->AudioKey);
            } else if (const auto* looped = dynamic_cast<const KSFXLoopedTrackEvent*>(event.Get())) {
                sounds.push_back(looped->AudioKey);
            } else if (const auto* talk = dynamic_cast<const KShowDialogEvent*>(event.Get())) {
                // A talk calls for assets through its commands, so they are searched one by one
                // for faces and sounds.
                for (const Box<CutsceneCommand>& command : talk->commands) {
                    const auto* face = dynamic_cast<const EmoticonCutsceneCommand*>(command.Get());
                    if (face && face->Emoticon != EmoticonType::Clear) emoticons.push_back(face->EmoPrefabName());
                    const auto* sound = dynamic_cast<const SFXCutsceneCommand*>(command.Get());
                    if (sound && sound->IsActionPlay()) sounds.push_back(sound->AudioKey);
                }
            }
        }
    }
    const KAbstractOwnerTimeline* owned = timeline.AsOwnerTimeline();
    if (!owned) return;
    for (const auto& slot : owned->TargetList()) {
        if (slot->Type() == AbstractOwnerType::GeneratedObject) effects.push_back(slot->PrefabName());
    }
    for (auto* keys : {&sounds, &music, &effects, &emoticons}) KeepDistinct(*keys);
}

RefKeys GetSequenceRefKey(const KSequence& sequence, RefKeys refKey) {
    // An empty sequence is reported but not refused: the caller gets back the keys it passed in.
    if (sequence.Childs().empty()) {
        const SceneObject* parent = sequence.Object().Parent();
        Log::Error(Format("Sequence [{0}].[{1}] is empty.", parent ? parent->Name() : "", sequence.Name()));
    }
    return RefKeysOf(*sequence.GetTimelines(), std::move(refKey));
}

RefKeys GetSequenceRefKey(const KSequenceAsset& asset, RefKeys refKey) {
    if (asset.timelines->items.empty()) {
        Log::Error(Format("Timeline in SequenceAsset [{0}] is empty now.", asset.name));
    }
    return RefKeysOf(*asset.timelines, std::move(refKey));
}

}  // namespace Kyrra::KyrraExtensionMethod
