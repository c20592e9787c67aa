#pragma once

#include "engine/data/Json.h"
#include "engine/math/Vector.h"
#include "omber-pack/StoryFile.h"
#include "omber-pack/Texts.h"

namespace Pack {

// How somebody acts, by the animation of his drawing. Without one he turns round.
struct Gesture {
    // Stays: in its last picture. Backwards: that is where it begins.
    enum class End { Over, Stays, Backwards };

    std::string_view name, animation;
    float seconds;
    End end;
};
const Gesture* FindGesture(std::string_view name);

// Where the company stands, from the front to the back.
constexpr Engine::Vector3 kTeamPlaces[] = {{-0.64f, 0, 0.5f}, {-2.36f, 0, -1.5f}, {-3.88f, 0, 0.8f}};

bool IsOnStage(const StoryTalk& talk, const std::string& who);

// All that is said in a quest, by the names of its assets: one for each language. Some are drawn as somebody else.
std::map<std::string, Engine::Json> DialogAssets(const StoryChapter& chapter, const StoryQuest& quest,
                                                 const Texts& texts,
                                                 const std::function<std::string(const std::string&)>& drawnAs);

// How a talk goes, as a sequence.
Engine::Json TalkSequence(const StoryQuest& quest, const std::string& name, const StoryTalk& talk);

}  // namespace Pack
