#pragma once

#include <map>
#include <string>
#include <vector>

#include "sequencer/model/KSequence.h"
#include "sequencer/players/PlayTimelineHelper.h"

// What players, and those who load beforehand, want to know of a sequence.
namespace Kyrra::KyrraExtensionMethod {

// What timelines may not pass before it has happened, in the order of the times.
TimeLimiters GetTimeLimiters(const SharedTimelines& timelines);
// Only those whose track will be played: the others would hold for ever. Of timelines that are ready.
TimeLimiters GetLivingTimeLimiters(const SharedTimelines& timelines);
void SortByTime(TimeLimiters& limiters);

std::vector<KTimeline*> GetCharacterTimeline(const KSequence& sequence);
std::vector<KTimeline*> GetSceneTimeline(const KSequence& sequence);
// Copies that belong to the sequence without being part of it.
SharedTimelines CloneCharacterTimeline(KSequence& sequence);
SharedTimelines CloneSceneTimeline(KSequence& sequence);
// Of the longest one; 0 without any.
float GetLengthTime(const TimelineList& timelines);
// Then a loop of the battler begins before all is over that the last one has set going.
bool IsCharacterTimelineShorterThanSequence(const KSequence& sequence);

// The assets that timelines call for, by these kinds.
inline constexpr char MUSIC_KEY[] = "Music", SFX_KEY[] = "SFX", EFFECT_KEY[] = "Effect", EMOICON_KEY[] = "EmoIcon";
using RefKeys = std::map<std::string, std::vector<std::string>, std::less<>>;
void GetTimelineRefKey(const KTimeline& timeline, RefKeys& refKey);
RefKeys GetSequenceRefKey(const KSequence& sequence, RefKeys refKey = {});
RefKeys GetSequenceRefKey(const KSequenceAsset& asset, RefKeys refKey = {});

}  // namespace Kyrra::KyrraExtensionMethod
