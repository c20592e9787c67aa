#include "omber-pack/StoryTalks.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "net/http/LanguageName.h"
#include "quest/preload/DialogAsset.h"
#include "quest/talk/DialogNameManager.h"

namespace Pack {
namespace {

using namespace Engine;

constexpr Gesture kGestures[] = {
    {"Win", "Win", 1.2f, Gesture::End::Over},     {"Attack", "Attack", 0.6f, Gesture::End::Over},
    {"Skill", "Skill", 1.1f, Gesture::End::Over}, {"Die", "Die", 1, Gesture::End::Stays},
    {"Rise", "Die", 1, Gesture::End::Backwards},  {"let go", "Attack", 0.6f, Gesture::End::Over},
    {"turn", "", 0.4f, Gesture::End::Over},
};

constexpr Gesture kWalk{"", "Walk", 0, Gesture::End::Over};
constexpr float kWalkSpeed = 2.4f;  // in a second
constexpr float kMusicFades = 1.5f;

constexpr float kLineSeconds = 0.1f;  // at least; the timeline waits until all is read
constexpr float kSoundSeconds = 0.5f;
constexpr float kSceneryActs = 0.5f;
constexpr float kCameraSettles = 0.4f;  // before the first word
constexpr float kLevelAppears = 1;      // the same, where a level begins with it
constexpr float kBreath = 0.5f;         // before the road goes on
constexpr float kStandsAgain = 0.1f;    // after a gesture, so that nobody freezes in it while he is read
constexpr float kEmoticonSeconds = 1;   // before somebody else acts
constexpr float kEmoticonShows = 2.5f;
constexpr float kTogetherSeconds = 0.2f;
constexpr float kFrame = 1 / 60.0f;

std::string AssetName(const StoryQuest& quest, std::string_view language) {
    return DialogNameManager::ConcateWithLocale(quest.levels.front().id, language);
}
std::string LineId(const StoryQuest& quest, std::string_view language, const std::string& talk, std::size_t line) {
    return AssetName(quest, language) + "##" + talk + "_" + std::to_string(line + 1);
}

// Whole frames, and no more digits than that takes.
double Seconds(float time) { return std::round(std::round(time * 60) / 60 * 1000) / 1000.0; }

Json TimelineEvent(const char* type, float begin, float end, Json::Object members) {
    Json::Object event{{"$type", type}, {"FrameRange", Json::List{Seconds(begin), Seconds(end)}}};
    event.insert(event.end(), members.begin(), members.end());
    return event;
}
Json Track(const char* type, Json::List events) { return Json::Object{{"$type", type}, {"childs", std::move(events)}}; }
Json Timeline(const std::string& owner, Json::List tracks) {
    return Json::Object{{"$type", "KAbstractOwnerTimeline"},
                        {"targetList", Json::List{"SkillPerformer", owner}},
                        {"tracks", std::move(tracks)}};
}

bool OpensLevel(const StoryQuest& quest, const std::string& talk) {
    return std::ranges::any_of(quest.levels, [&](const StoryLevel& level) {
        return std::ranges::any_of(level.road, [&](const StoryPoint& point) {
            return Holds(point.events, true, &StoryEvent::begin) && Holds(point.events, talk, &StoryEvent::talk);
        });
    });
}

bool FollowsFight(const StoryQuest& quest, const std::string& talk) {
    return std::ranges::any_of(quest.levels, [&](const StoryLevel& level) {
        return std::ranges::any_of(level.road, [&](const StoryPoint& point) {
            bool isBehindFight = false;
            for (const StoryEvent& event : point.events) {
                if (event.talk == talk) return isBehindFight;
                isBehindFight = !event.fight.empty() || (isBehindFight && event.talk.empty());
            }
            return false;
        });
    });
}

class TalkWriter {
public:
    TalkWriter(const StoryQuest& quest, const std::string& name, const StoryTalk& talk)
        : _quest(quest), _name(name), _talk(talk) {}

    Json Write() {
        for (std::size_t i = 0; i < _talk.lines.size(); ++i) Add(i);
        EndTalking();
        _time += kBreath;
        // Behind a fight, the road's tune comes back.
        const Json music =
            TimelineEvent("KSwitchMusicStateEvent", 0, kFrame, {{"Snapshot", "Main"}, {"TransitionTime", 1}});
        Json::List timelines{
            Timeline("SkillPerformer", {Track("KTrack", std::move(_events)), Track("KTrack", {music})})};
        for (const std::string& who : _talk.company) timelines.push_back(Actor(who, 0));
        for (const auto& [who, x] : _talk.others) timelines.push_back(Actor(who, AppearsAt(who)));
        for (auto& [what, states] : _scenery) {
            timelines.push_back(
                Timeline("CutsceneActor " + what, {Track("KControlCharacterTrack", std::move(states))}));
        }
        if (!_music.empty()) timelines.push_back(Timeline("SkillPerformer", {Track("KTrack", std::move(_music))}));
        return Json::Object{{"timelines", std::move(timelines)},
                            {"RefernceSFXKeys", Json::List(_sounds.begin(), _sounds.end())},
                            {"RefernceEmoIconKeys", Json::List(_emoticons.begin(), _emoticons.end())}};
    }

private:
    struct Act {
        const Gesture* gesture;
        float begin, seconds;
    };
    struct Way {
        float begin, end, from;  // as seen from his place
    };

    void Add(std::size_t index) {
        const StoryLine& line = _talk.lines[index];
        const bool isOnStage = IsOnStage(_talk, line.who);
        const Gesture* const gesture = isOnStage ? FindGesture(line.does) : nullptr;
        float length = line.text.empty() ? 0 : kLineSeconds;
        Json::List commands;
        if (!line.sound.empty()) {
            commands.push_back(Json::Object{{"$type", "SFXCutsceneCommand"}, {"AudioKey", line.sound}});
            _sounds.insert(line.sound);
            length = std::max(length, kSoundSeconds);
        }
        if (line.emoticon != EmoticonType::Clear) {
            const std::string emoticon = EmoticonOf(line);
            commands.push_back(Json::Object{{"$type", "EmoticonCutsceneCommand"},
                                            {"Actor", line.who},
                                            {"Emoticon", emoticon},
                                            {"duration", kEmoticonShows}});
            _emoticons.insert(emoticon);
            length = std::max(length, kEmoticonSeconds);
        }
        if (line.music) {
            _music.push_back(
                TimelineEvent("KSwitchMusicStateEvent", _time, _time + kFrame,
                              {{"Snapshot", *line.music ? "Main" : "Special"}, {"TransitionTime", kMusicFades}}));
        }
        if (line.comes && isOnStage) {
            const float from = *line.comes - PlaceOf(line.who), seconds = std::abs(from) / kWalkSpeed;
            _ways[line.who] = {_time, _time + seconds, from};
            _acts[line.who].push_back({&kWalk, _time, seconds});
            length = std::max(length, seconds);
        }
        if (gesture && gesture->animation.empty()) {
            _turns[line.who].push_back(_time);
            length = std::max(length, gesture->seconds);
        } else if (gesture && HasFallenBefore(index)) {
            _acts[line.who].push_back({gesture, 0, 0});
        } else if (gesture) {
            _acts[line.who].push_back({gesture, _time, gesture->seconds});
            length = std::max(length, gesture->seconds + (line.text.empty() ? 0 : kStandsAgain));
        } else if (!isOnStage && !line.does.empty()) {
            _scenery[line.who].push_back(
                TimelineEvent("KTransitionAnimationStateEvent", _time, _time + kFrame, {{"state", line.does}}));
            length = std::max(length, kSceneryActs);
        }
        if (!line.text.empty()) {
            commands.push_back(
                Json::Object{{"$type", "MessageCutsceneCommand"},
                             {"DialogKey", LineId(_quest, LanguageName::TraditionalChinese1, _name, index)}});
        }
        if (ActsWithNext(index)) length = kTogetherSeconds;
        if (GoesOnTalking(index)) {
            for (Json& command : commands) _commands.push_back(std::move(command));
        } else {
            EndTalking();
            _commands = std::move(commands);
            _begin = _time;
            _time += length;
        }
        _end = _time;
        _time += line.wait;
    }

    // The box stays while one speaks after the other, and goes for whatever else happens between them.
    bool GoesOnTalking(std::size_t index) const {
        if (index == 0) return false;
        const StoryLine &line = _talk.lines[index], &last = _talk.lines[index - 1];
        return !line.text.empty() && line.does.empty() && !last.text.empty() && last.wait == 0;
    }
    void EndTalking() {
        if (_commands.empty()) return;
        _events.push_back(TimelineEvent("KShowDialogEvent", _begin, _end, {{"commands", std::move(_commands)}}));
        _commands.clear();
    }

    // Whoever falls as a talk behind a fight begins has fallen in the fight, and lies there when the curtain rises.
    bool HasFallenBefore(std::size_t index) const {
        const auto first = _talk.lines.begin(), line = first + static_cast<std::ptrdiff_t>(index);
        return _talk.others.Contains(line->who) && FollowsFight(_quest, _name) &&
               std::all_of(first, line + 1,
                           [](const StoryLine& each) { return each.does == "Die" && each.text.empty(); });
    }

    // Several who do the same without a word do it nearly at once.
    bool ActsWithNext(std::size_t index) const {
        if (index + 1 == _talk.lines.size()) return false;
        const StoryLine &line = _talk.lines[index], &next = _talk.lines[index + 1];
        return line.text.empty() && next.text.empty() && line.wait == 0 && line.who != next.who &&
               line.does == next.does && line.emoticon == next.emoticon;
    }

    // It opens to where its owner looks.
    std::string EmoticonOf(const StoryLine& line) const {
        return NameOf(line.emoticon) + (LooksLeft(line.who) ? "_L" : "");
    }
    bool LooksLeft(const std::string& who) const {
        const auto turns = _turns.find(who);
        const bool isTurned = turns != _turns.end() && turns->second.size() % 2 == 1;
        return (_talk.others.Contains(who) && !Holds(_talk.turned, who)) != isTurned;
    }

    float PlaceOf(const std::string& who) const {
        const float* const place = _talk.others.Find(who);
        return place ? *place : kTeamPlaces[std::ranges::find(_talk.company, who) - _talk.company.begin()].x;
    }

    // He waits at its beginning, and stays at its end.
    static Json Walks(const Way& way) {
        const auto move = [&](float begin, float end, float to) {
            return TimelineEvent("KMoveAlongPathEvent", begin, end,
                                 {{"_impl", Json::Object{{"samplePath", 0},
                                                         {"startTargetIndex", 1},
                                                         {"startPos", Json::List{way.from, 0, 0}},
                                                         {"useWorldOffsetAtStart", true},
                                                         {"endTargetIndex", 1},
                                                         {"endPos", Json::List{to, 0, 0}},
                                                         {"useWorldOffsetAtEnd", true}}}});
        };
        return Track("KControlCharacterTrack", {move(0, way.begin, way.from), move(way.begin, way.end, 0)});
    }

    // Those who are hidden come with what they do first.
    std::optional<float> AppearsAt(const std::string& who) const {
        const auto acts = _acts.find(who);
        if (!Holds(_talk.hidden, who) || acts == _acts.end()) return std::nullopt;
        return acts->second.front().begin;
    }

    // Breathes, but for what he does. The company steps in for the team as the talk begins.
    Json Actor(const std::string& who, std::optional<float> appears) {
        Json::List tracks;
        if (appears) {
            tracks.push_back(Track(
                "KTrack", {TimelineEvent("KObjectVisibleEvent", *appears, *appears + kFrame, {{"visibility", true}})}));
        }
        bool looksLeft = LooksLeft(who) != (_turns[who].size() % 2 == 1);  // as the talk begins
        Json::List turns;
        for (const float time : _turns[who]) {
            looksLeft = !looksLeft;
            turns.push_back(
                TimelineEvent("KRotateEvent", time, time + kFrame, {{"lookAtTarget", looksLeft ? "LEFT" : "RIGHT"}}));
        }
        if (!turns.empty()) tracks.push_back(Track("KTrack", std::move(turns)));
        if (const auto way = _ways.find(who); way != _ways.end()) tracks.push_back(Walks(way->second));

        Json::List animations;
        const auto breathe = [&](float begin, float end) {
            if (end - begin < 3 * kFrame) return;
            animations.push_back(
                TimelineEvent("KPlayRigAnimationUnpausedEvent", begin, end, {{"animationName", "Idle1"}}));
        };
        float done = 0;
        const std::vector<Act>& acts = _acts[who];
        for (std::size_t i = 0; i < acts.size(); ++i) {
            const auto& [gesture, begin, seconds] = acts[i];
            const float next = i + 1 < acts.size() ? acts[i + 1].begin : _time;
            const float end = gesture->end == Gesture::End::Stays ? next : std::min(next, begin + seconds);
            breathe(done, begin);
            done = end;
            if (gesture == &kWalk) {
                animations.push_back(
                    TimelineEvent("KPlayRigAnimationUnpausedEvent", begin, end, {{"animationName", "Walk"}}));
                continue;
            }
            Json::Object members{{"animationName", gesture->animation}, {"needStopCharacterState", true}};
            if (gesture->end == Gesture::End::Backwards) members.push_back({"reversePlay", true});
            if (seconds == 0) members.push_back({"_timeOffset", gesture->seconds});  // it is over already
            animations.push_back(TimelineEvent("KPlayRigAnimationEvent", begin, end, std::move(members)));
        }
        breathe(done, _time);
        tracks.push_back(Track("KRigAnimationTrack", std::move(animations)));
        return Timeline("CutsceneActor " + who, std::move(tracks));
    }

    const StoryQuest& _quest;
    const std::string& _name;
    const StoryTalk& _talk;
    float _time = OpensLevel(_quest, _name) ? kLevelAppears : kCameraSettles;
    Json::List _events, _music;
    Json::List _commands;  // of the talk that isn't over yet
    float _begin = 0, _end = 0;
    std::map<std::string, Json::List> _scenery;
    std::map<std::string, std::vector<Act>> _acts;
    std::map<std::string, Way> _ways;
    std::map<std::string, std::vector<float>> _turns;
    std::set<std::string> _sounds, _emoticons;
};

}  // namespace

const Gesture* FindGesture(std::string_view name) {
    const auto found = std::ranges::find(kGestures, name, &Gesture::name);
    return found == std::end(kGestures) ? nullptr : found;
}

bool IsOnStage(const StoryTalk& talk, const std::string& who) {
    return talk.others.Contains(who) || Holds(talk.company, who);
}

std::map<std::string, Json> DialogAssets(const StoryChapter& chapter, const StoryQuest& quest, const Texts& texts,
                                         const std::function<std::string(const std::string&)>& drawnAs) {
    std::map<std::string, Json> assets;
    for (std::size_t column = 0; column < texts.Languages().size(); ++column) {
        const std::string& language = texts.Languages()[column];
        DialogAsset asset;
        std::set<std::string> faces;
        for (const auto& [name, talk] : quest.talks) {
            for (std::size_t i = 0; i < talk.lines.size(); ++i) {
                const StoryLine& line = talk.lines[i];
                if (line.text.empty()) continue;
                const std::string drawing = chapter.DrawingOf(line.who);
                const std::string face = drawnAs(drawing) + "s3_" + (line.mood.empty() ? "normal" : line.mood);
                const std::string* speaker = texts.Find("CharacterName/" + drawing, language);
                asset.Model.push_back({.ID = LineId(quest, language, name, i),
                                       .SpeakerName = speaker ? *speaker : line.who,
                                       .SpeakerAssetName = drawing,
                                       .IconName = face,
                                       .IconLocate = DialogIconLocate::Left,
                                       .Text = line.text[column]});
                faces.insert(face);
            }
        }
        asset.ReferenceAavatarImage.assign(faces.begin(), faces.end());
        assets.emplace(AssetName(quest, language), ToJson(asset));
    }
    return assets;
}

Json TalkSequence(const StoryQuest& quest, const std::string& name, const StoryTalk& talk) {
    return TalkWriter(quest, name, talk).Write();
}

}  // namespace Pack
