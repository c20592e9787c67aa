#include "omber-pack/StoryChecks.h"

#include <algorithm>

#include "data/design/AssetNameRule.h"
#include "engine/core/Error.h"
#include "engine/text/Format.h"
#include "omber-pack/Art.h"
#include "omber-pack/Jobs.h"
#include "omber-pack/StoryTalks.h"

namespace Pack {

using namespace Engine;
using namespace BattleModel;
namespace fs = std::filesystem;
namespace Rule = Tavrin::Omber::AssetNameRule;

namespace {

constexpr float kFreeEnd = 5;      // nothing happens so near to the ends of a road
constexpr float kLongStep = 0.2f;  // two points in one frame would be one too many
constexpr const char* kMap = "pages/quests/map.template.json";

std::set<std::string> PlacesOn(const nlohmann::ordered_json& map) {
    std::set<std::string> places;
    for (const auto& part : map.at("children")) {
        if (part.at("name") != "Places") continue;
        for (const auto& place : part.at("children")) places.insert(place.at("name"));
    }
    return places;
}

// Others can only be heard.
bool HasBody(const std::string& drawing) {
    return Rule::IsMatchCharacterModelIdRegex(drawing) || Rule::IsMatchCharacterExtensionAssetIdRegex(drawing);
}

}  // namespace

StoryChecks::StoryChecks(fs::path content, const Texts& texts, BattleContent& battlers)
    : _content(std::move(content)),
      _texts(texts),
      _battlers(battlers),
      _quests(ReadJson(_content / "server/quests.json")),
      _sounds(ReadJson(_content / "sounds/sounds.json")),
      _rigs(ReadJson(_content / "art/characters/rigs.json")),
      _places(PlacesOn(ReadJson(_content / kMap))) {}

int StoryChecks::RecommendedLevel(const StoryQuest& quest) const {
    return _quests.contains(quest.id) ? _quests.at(quest.id).value("recommended", 1) : 1;
}

std::string StoryChecks::DrawnAs(const std::string& drawing) const {
    return _rigs.contains(drawing) ? _rigs.at(drawing).value("of", drawing) : drawing;
}

void StoryChecks::Need(const std::string& term) const {
    if (!_texts.Find(term, "English")) Fault("there is no text \"" + term + "\"");
}

void StoryChecks::NeedFile(const std::string& file) const {
    if (!fs::exists(_content / file)) Fault("there is no " + file);
}

void StoryChecks::Check(const StoryChapter& chapter, const RoadThings& things, const Report& report) {
    _chapter = &chapter;
    _things = &things;
    _report = report;
    for (const auto* list : {&chapter.speakers, &chapter.silent}) {
        for (const auto& [who, drawing] : *list) {
            _place = who + ": ";
            NeedFile("art/characters/" + DrawnAs(drawing) + ".svg");
            if (list == &chapter.speakers) Need("CharacterName/" + drawing);
        }
    }
    for (const StoryQuest& quest : chapter.quests) Check(quest);
}

void StoryChecks::Check(const StoryQuest& quest) {
    _quest = &quest;
    _place = quest.id + ": ";
    if (quest.levels.empty()) return Fault("a quest needs a level");
    if (const auto plan = _quests.find(quest.id); plan == _quests.end()) {
        Fault("server/quests.json doesn't have it");
    } else if (plan->value("level", "") != quest.levels.front().id || plan->value("place", "") != quest.place) {
        Fault("server/quests.json has another level or place");
    }
    Need("Quest Name/" + quest.levels.front().id);
    Need("POI Name/" + quest.place);
    if (!_places.contains(quest.place)) Fault(Format("{0} has no place \"{1}\"", kMap, quest.place));

    std::multiset<std::string> told;
    for (const StoryLevel& level : quest.levels) {
        Check(quest, level);
        for (const StoryPoint& point : level.road) {
            for (const StoryEvent& event : point.events) told.insert(event.talk);
        }
    }
    for (const auto& [name, talk] : quest.talks) {
        _place = Format("{0}, talk \"{1}\": ", quest.id, name);
        if (!told.contains(name)) Fault("nobody comes to hear it");
        Check(talk);
    }
}

void StoryChecks::Check(const StoryQuest& quest, const StoryLevel& level) {
    _place = level.id + ": ";
    for (const char* layer : {"sky", "hills", "things", "ground"}) {
        NeedFile("art/pictures/" + level.scenery + "_" + layer + ".svg");
    }
    if (!_sounds.contains(level.music)) Fault("there is no music \"" + level.music + "\"");

    const std::vector<float> points = RoadPoints(level);
    bool begins = false, ends = false;
    for (const StoryPoint& point : level.road) {
        _place = Format("{0}, at {1}: ", level.id, point.at);
        if (!(point.at >= kFreeEnd && point.at <= level.length - kFreeEnd)) {
            Fault(Format("events keep {0} away from the ends of the road", kFreeEnd));
        }
        if (std::ranges::count_if(points, [&](float at) { return std::abs(at - point.at) < kLongStep; }) > 1) {
            Fault("another point is too near");
        }
        for (const StoryEvent& event : point.events) {
            begins |= event.begin;
            ends |= event.end || !event.next.empty();
            Check(quest, level, event);
        }
    }
    for (const StoryRemark& remark : level.beside) {
        _place = Format("{0}, at {1}: ", level.id, remark.at);
        if (!(remark.at >= 0 && remark.at <= level.length)) Fault("the road doesn't go there");
        Need("SceneStr/" + remark.remark);
    }
    _place = level.id + ": ";
    for (const auto& [thing, places] : level.finds) {
        NeedFile("scenes/parts/" + thing + ".template.json");
        for (const float at : places) {
            if (!(at >= 0 && at <= level.length)) Fault(Format("a {0} lies at {1}, where no road goes", thing, at));
        }
    }
    if (!begins) Fault("it never begins");
    if (!ends) Fault("it never ends");
}

void StoryChecks::Check(const StoryQuest& quest, const StoryLevel& level, const StoryEvent& event) {
    const int kinds = event.begin + event.end + !event.talk.empty() + !event.fight.empty() + !event.next.empty() +
                      event.back.has_value() + event.recover.has_value() +
                      (!event.replace.empty() || !event.restore.empty());
    if (kinds != 1) return Fault("an event is one thing, and this one is " + std::to_string(kinds));
    if (!event.talk.empty() && !quest.talks.Find(event.talk)) Fault("there is no talk \"" + event.talk + "\"");
    if (!event.fight.empty()) CheckFight(event.fight);
    if (!event.next.empty() && (event.next == level.id || !Holds(quest.levels, event.next, &StoryLevel::id)))
        Fault("the quest has no other level \"" + event.next + "\"");
    if (event.back && !(*event.back >= 0 && *event.back <= level.length)) {
        Fault(Format("the road doesn't go back to {0}", *event.back));
    }
    if (event.recover && !(*event.recover > 0 && *event.recover <= 1)) Fault("\"recover\" is a share of 1");
    for (const auto& [color, drawing] : event.replace) CheckStandIn(color, drawing);
}

void StoryChecks::CheckFight(const std::string& name) {
    if (_fights.contains(name)) return;
    const fs::path file = _content / "battles" / (name + ".json");
    if (!fs::exists(file)) return Fault("there is no fight \"" + name + "\"");
    try {
        const BattleFile battle = _battlers.ReadBattle(file);
        if (battle.Waves.size() != 1) Fault("the fight \"" + name + "\" has several waves: make it several fights");
        for (const std::vector<EnemyEntry>& wave : battle.Waves) CheckEnemies(wave);
        CheckEnemies(battle.Summons);
        _fights.emplace(name, battle);
    } catch (const Exception& fault) {
        Fault(fault.what());
    }
}

void StoryChecks::CheckEnemies(const std::vector<EnemyEntry>& enemies) {
    for (const EnemyEntry& enemy : enemies) {
        if (!Rule::IsMatchCharacterModelIdRegex(enemy.Id) || !_enemies.insert(enemy.Id).second) continue;
        Need("CharacterName/" + enemy.Id);
        NeedFile("art/characters/" + DrawnAs(enemy.Id) + ".svg");
        NeedFile("bodies/" + enemy.Id + ".template.json");
    }
}

void StoryChecks::CheckStandIn(StoneType color, const std::string& drawing) {
    try {
        if (_battlers.Authored(drawing).StoneType() != color) {
            Fault(Format("{0} doesn't play {1}", drawing, NameOf(color)));
        }
    } catch (const Exception& fault) {
        Fault(fault.what());
    }
}

void StoryChecks::Check(const StoryTalk& talk) {
    if (talk.company.size() > 3) Fault("the company are three at most");
    const auto checkActor = [&](const std::string& who) {
        const std::string drawing = _chapter->DrawingOf(who);
        if (drawing.empty()) return Fault("nobody knows \"" + who + "\"");
        if (!HasBody(drawing)) return Fault("\"" + who + "\" can only be heard");
        NeedFile("battlers/" + drawing + ".json");
        NeedFile("bodies/" + drawing + ".template.json");
    };
    for (const std::string& who : talk.company) checkActor(who);
    for (const auto& [who, x] : talk.others) checkActor(who);
    for (const auto* list : {&talk.turned, &talk.hidden}) {
        for (const std::string& who : *list) {
            if (!talk.others.Contains(who)) Fault("\"" + who + "\" isn't among the others");
        }
    }
    const std::string place = _place;
    for (std::size_t i = 0; i < talk.lines.size(); ++i) {
        _place = Format("{0}line {1}: ", place, i + 1);
        Check(talk, talk.lines[i]);
    }
}

void StoryChecks::Check(const StoryTalk& talk, const StoryLine& line) {
    if (!line.sound.empty() && !_sounds.contains(line.sound)) Fault("there is no sound \"" + line.sound + "\"");
    if (Holds(_chapter->scenery, line.who)) return CheckScenery(line);
    const std::string drawing = _chapter->DrawingOf(line.who);
    if (drawing.empty()) return Fault("nobody knows \"" + line.who + "\"");
    const bool isThere = IsOnStage(talk, line.who);
    if (!isThere && line.from.empty() && HasBody(drawing)) {
        Fault("\"" + line.who + "\" isn't there");
    }
    if (!isThere && (line.comes || !line.does.empty() || line.emoticon != EmoticonType::Clear)) {
        Fault("nobody sees \"" + line.who + "\"");
    }
    if (!line.does.empty() && !FindGesture(line.does)) Fault("nobody can do \"" + line.does + "\"");
    if (!line.mood.empty() && !Holds(kMoods, line.mood)) Fault("no drawing has the face \"" + line.mood + "\"");
    if (line.text.empty()) return;
    if (!_chapter->speakers.contains(line.who)) Fault("\"" + line.who + "\" is silent");
    if (line.text.size() != _texts.Languages().size() || Holds(line.text, std::string())) {
        Fault("a line has a text for each language");
    }
}

void StoryChecks::CheckScenery(const StoryLine& line) {
    if (!line.text.empty()) Fault("\"" + line.who + "\" can't talk");
    const bool isDrawn = std::ranges::any_of(_quest->levels, [&](const StoryLevel& level) {
        const auto things = _things->levels.find(level.id);
        return things != _things->levels.end() && std::ranges::any_of(things->second, [&](const auto& thing) {
                   return thing.actor == line.who && thing.acts.contains(line.does);
               });
    });
    if (!isDrawn) Fault("nothing beside the road can do \"" + line.does + "\" as \"" + line.who + "\"");
}

}  // namespace Pack
