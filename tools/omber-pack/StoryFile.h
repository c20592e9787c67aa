#pragma once

// A chapter as it is written; content/story/README.md tells how.

#include <algorithm>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "battle/model/core/StoneType.h"
#include "engine/data/Fields.h"
#include "engine/data/OrderedMap.h"
#include "sequencer/model/Enums.h"

namespace Pack {

template <class Range, class T, class Of = std::identity>
bool Holds(const Range& range, const T& value, Of of = {}) {
    return std::ranges::find(range, value, of) != std::ranges::end(range);
}

// What happens at a point of the road: one of these.
struct StoryEvent {
    bool begin = false, end = false;
    std::string talk, fight, next;
    std::optional<float> back, recover;
    std::map<BattleModel::StoneType, std::string> replace;
    std::vector<BattleModel::StoneType> restore;

    // Of a fight: what lessons know it by, and whether it has music of its own.
    std::string name;
    bool music = true;

    void Fields(Engine::FieldVisitor& v) {
        v("begin", begin);
        v("end", end);
        v("talk", talk);
        v("fight", fight);
        v("next", next);
        v("back", back);
        v("recover", recover);
        v("replace", replace);
        v("restore", restore);
        v("name", name);
        v("music", music);
    }
};

struct StoryPoint {
    float at = 0;
    std::vector<StoryEvent> events;

    void Fields(Engine::FieldVisitor& v) {
        v(Engine::Key("at").Required(), at);
        v("events", events);
    }
};

struct StoryRemark {
    float at = 0;
    std::string remark;

    void Fields(Engine::FieldVisitor& v) {
        v("at", at);
        v("remark", remark);
    }
};

struct StoryLevel {
    std::string id, scenery, music;
    std::string things;  // for whoever draws them
    float length = 0;
    std::vector<StoryPoint> road;
    std::vector<StoryRemark> beside;
    Engine::OrderedMap<std::string, std::vector<float>> finds;  // where the things of scenes/parts/ lie

    void Fields(Engine::FieldVisitor& v) {
        v(Engine::Key("id").Required(), id);
        v("length", length);
        v("scenery", scenery);
        v("music", music);
        v("things", things);
        v("road", road);
        v("beside", beside);
        v("finds", finds);
    }
};

struct StoryLine {
    std::string who, mood, does, from, sound;
    EmoticonType emoticon = EmoticonType::Clear;
    float wait = 0;
    std::optional<float> comes;     // to his place, from so far away from the point
    std::optional<bool> music;      // is heard from now on, or isn't
    std::vector<std::string> text;  // one for each language

    void Fields(Engine::FieldVisitor& v) {
        v(Engine::Key("who").Required(), who);
        v("mood", mood);
        v("does", does);
        v("from", from);
        v("sound", sound);
        v("emoticon", emoticon);
        v("wait", wait);
        v("comes", comes);
        v("music", music);
        v("text", text);
    }
};

struct StoryTalk {
    std::vector<std::string> company{"Tansy", "Latch", "Sula"};
    Engine::OrderedMap<std::string, float> others;
    std::vector<std::string> turned, hidden;
    std::vector<StoryLine> lines;

    void Fields(Engine::FieldVisitor& v) {
        v("company", company);
        v("others", others);
        v("turned", turned);
        v("hidden", hidden);
        v("lines", lines);
    }
};

struct StoryQuest {
    std::string id, kind, place;
    std::string idea;  // for whoever writes on
    std::vector<StoryLevel> levels;
    Engine::OrderedMap<std::string, StoryTalk> talks;

    void Fields(Engine::FieldVisitor& v) {
        v(Engine::Key("id").Required(), id);
        v("kind", kind);
        v("place", place);
        v("idea", idea);
        v("levels", levels);
        v("talks", talks);
    }
};

struct StoryChapter {
    std::map<std::string, std::string> speakers, silent;  // their drawings
    std::vector<std::string> scenery;                     // what is drawn on it, and acts
    std::vector<StoryQuest> quests;

    void Fields(Engine::FieldVisitor& v) {
        v("speakers", speakers);
        v("silent", silent);
        v("scenery", scenery);
        v("quests", quests);
    }

    // Empty for somebody unknown.
    std::string DrawingOf(const std::string& who) const {
        for (const auto* list : {&speakers, &silent}) {
            if (const auto found = list->find(who); found != list->end()) return found->second;
        }
        return {};
    }
};

}  // namespace Pack
