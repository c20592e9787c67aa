#include "omber-pack/StoryLevels.h"

#include <algorithm>
#include <cmath>

#include "battle/model/core/BattleHeroData.h"
#include "data/design/AssetNameRule.h"
#include "omber-pack/StoryTalks.h"
#include "quest/preload/EnemySet.h"

namespace Pack {
namespace {

using namespace Engine;
using namespace BattleModel;
namespace Rule = Tavrin::Omber::AssetNameRule;

constexpr int kLook = 3;  // the rank whose drawing is the plain one

Json Named(const std::string& name) { return Json::Object{{"Name", name}}; }
Json Event(const char* type, Json::Object members = {}) {
    members.insert(members.begin(), {"$type", type});
    return members;
}

EnemyCharacterData Enemy(const EnemyEntry& entry, BattleCharacterName::Type type) {
    EnemyCharacterData enemy(BattlerAsset(entry.Id), entry.InitialCoolDown, entry.Level, entry.HpRatio,
                             entry.ArmorRatio);
    enemy.character.type = type;
    enemy.disappearAfterDefeat = entry.DisappearAfterDefeat;
    return enemy;
}

EnemySetModel EnemySet(const BattleFile& battle) {
    EnemySetModel set;
    for (const EnemyEntry& entry : battle.Waves.front()) {
        set.enemyList.push_back(Enemy(entry, BattleCharacterName::Type::Asset));
    }
    for (const EnemyEntry& entry : battle.Summons) {
        set.enemyList.push_back(Enemy(entry, BattleCharacterName::Type::Summon));
    }
    return set;
}

// Whoever steps in is as far as the quest wants.
BattleHeroData StandIn(const BattleCharacter& hero, const std::string& drawing, StoneType color, int level) {
    const float growth = std::pow(BattleCharacter::LEVEL_RATIO, static_cast<float>(level - 1));
    const auto grown = [&](int value) { return static_cast<int>(static_cast<float>(value) * growth); };
    return {BattlerAsset(drawing),  grown(hero.FullPower()), grown(hero.MaxHp()),
            grown(hero.MaxArmor()), hero.TotalReviveCount(), color};
}

// Who stands where. The company steps into the team's own places with the first line.
Json ActorStates(const StoryTalk& talk) {
    Json::List states;
    const auto add = [&](const std::string& who, const Vector3& place, bool isVisible, bool looksLeft) {
        states.push_back(Json::Object{{"actorName", Named(who)},
                                      {"setPosition", true},
                                      {"pos", Json::Object{{"x", place.x}, {"y", place.y}, {"z", place.z}}},
                                      {"scale", Json::Object{{"x", 1}, {"y", 1}, {"z", 1}}},
                                      {"isVisible", isVisible},
                                      {"rotate", looksLeft ? "Left" : "Right"}});
    };
    for (std::size_t i = 0; i < talk.company.size(); ++i) add(talk.company[i], kTeamPlaces[i], false, false);
    for (const auto& [who, x] : talk.others) add(who, {x, 0, 0}, !Holds(talk.hidden, who), !Holds(talk.turned, who));
    return states;
}

class LevelWriter {
public:
    LevelWriter(const StoryChapter& chapter, const StoryQuest& quest, int recommendedLevel, const Fights& fights,
                BattleContent& battlers)
        : _chapter(chapter), _quest(quest), _recommended(recommendedLevel), _fights(fights), _battlers(battlers) {}

    Json Write(const StoryLevel& level) {
        const std::vector<float> distances = RoadPoints(level);
        Json::List points;
        for (const StoryPoint& point : level.road) {
            Json::List events;
            for (const StoryEvent& event : point.events) events.push_back(Write(event));
            const auto index = std::ranges::find(distances, point.at) - distances.begin();
            points.push_back(Json::Object{{"RoadPointIndex", index}, {"events", std::move(events)}});
        }
        return Json::Object{
            {"name", level.id},
            {"actor", Json::Object{{"ActorCharacterTable", _actors}, {"ActorObjectTable", Json::Object()}}},
            {"event", Json::Object{{"mainAudio", Json::Object{{"Value", level.music}}}, {"eventPoints", points}}},
            {"waves", _waves},
            {"enemySet", _enemySets}};
    }

private:
    Json Write(const StoryEvent& event) {
        if (event.begin) return Event("LevelBeginEventPoint");
        if (event.end) return Event("LevelEndEventPoint");
        if (!event.next.empty()) {
            return Event("SceneSwitchEventPoint", {{"SceneName", event.next}, {"LevelName", event.next}});
        }
        if (event.back) {
            return Event("TransportEvent", {{"destination", Json::Object{{"popupIndex", 0}, {"Value", *event.back}}}});
        }
        if (event.recover) return Event("CharacterRecoverEventPoint", {{"recoverBloodRatio", *event.recover}});
        if (!event.talk.empty()) return Talk(event.talk);
        if (!event.fight.empty()) return Fight(event);
        return Masks(event);
    }

    Json Talk(const std::string& name) {
        const StoryTalk& talk = *_quest.talks.Find(name);
        for (const std::string& who : talk.company) AddActor(who);
        for (const auto& [who, x] : talk.others) AddActor(who);
        return Event("CutsceneEventPoint",
                     {{"SequenceKey", Named(SequenceKey(_quest, name))}, {"actorState", ActorStates(talk)}});
    }
    void AddActor(const std::string& who) {
        if (!_actors.Has(who)) _actors.Add(who, Named(BattlerAsset(_chapter.DrawingOf(who))));
    }

    Json Fight(const StoryEvent& event) {
        const BattleFile& battle = _fights.at(event.fight);
        if (!_waves.Has(event.fight)) {
            _waves.Add(event.fight, Json::Object{{"EnemySetName", event.fight}, {"EnemySetLevel", _recommended - 1}});
            _enemySets.Add(event.fight, ToJson(EnemySet(battle)).ToText());
        }
        Json fight = Event("BattleEventPoint", {{"Name", event.name.empty() ? event.fight : event.name},
                                                {"useBattleAudio", event.music},
                                                {"_GroupName", Named(event.fight)}});
        if (battle.EndCondition) fight.Add("endCondition", ToJson(battle.EndCondition));
        return fight;
    }

    Json Masks(const StoryEvent& event) {
        Json masks = Event("CharacterReplaceEvent");
        const auto nameOf = [](StoneType color) { return std::string(NameOf(color)) + "Mask"; };
        for (const auto& [color, drawing] : event.replace) {
            const BattleHeroData hero = StandIn(_battlers.Authored(drawing), drawing, color, _recommended);
            masks.Add(nameOf(color), Json::Object{{"MaskType", "Replace"}, {"HeroData", ToJson(hero)}});
        }
        for (const StoneType color : event.restore) masks.Add(nameOf(color), Json::Object{{"MaskType", "Undo"}});
        return masks;
    }

    const StoryChapter& _chapter;
    const StoryQuest& _quest;
    const int _recommended;
    const Fights& _fights;
    BattleContent& _battlers;
    Json _actors = Json::Object(), _waves = Json::Object(), _enemySets = Json::Object();
};

}  // namespace

std::string BattlerAsset(const std::string& drawing) {
    return Rule::IsMatchCharacterModelIdRegex(drawing) ? Rule::AssetIdToFullAssetId(drawing, kLook) : drawing;
}

std::vector<float> RoadPoints(const StoryLevel& level) {
    std::vector<float> distances;
    for (const StoryPoint& point : level.road) distances.push_back(point.at);
    std::ranges::sort(distances);
    return distances;
}

Json LevelJson(const StoryChapter& chapter, const StoryQuest& quest, const StoryLevel& level, int recommendedLevel,
               const Fights& fights, BattleContent& battlers) {
    return LevelWriter(chapter, quest, recommendedLevel, fights, battlers).Write(level);
}

}  // namespace Pack
