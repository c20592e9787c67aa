#include "engine/core/Error.h"
#include "engine/data/Json.h"
#include "engine/math/Random.h"
#include "quest/events/ActingEvents.h"
#include "quest/level/LevelInfo.h"

namespace Tavrin::Omber::Quest {
namespace {

using namespace Engine;
using testing::HasSubstr;

std::string FaultOf(std::string_view json) {
    try {
        ReadLevelInfo(json);
    } catch (const Exception& fault) {
        return fault.what();
    }
    return "";
}

TEST(LevelJson, HasPartsAsObjectsOrAsTexts) {
    const auto level = ReadLevelInfo(R"({"name": "lv1",
        "actor": "{\"ActorCharacterTable\": {\"Ladle\": {\"Name\": \"n0001\"}}}",
        "event": {"mainAudio": {"Value": "tune"}, "eventPoints": [
            {"RoadPointIndex": 3, "events": [{"$type": "LevelBeginEventPoint", "Name": "begin"}]},
            {"RoadPointIndex": 5, "events": [
                {"$type": "CutsceneEventPoint", "SequenceKey": {"Name": "talk"}, "actorState": [
                    {"actorName": {"Name": "Ladle"}, "setPosition": true, "pos": {"x": 1.5, "y": 0, "z": 0}, "rotate": "Left"}]},
                {"$type": "BattleEventPoint", "Name": "first", "_GroupName": {"Name": "w"}}]},
            {"RoadPointIndex": 6, "events": [{"$type": "TransportEvent", "destination": {"Value": 2.5}},
                                             {"$type": "LevelEndEventPoint"}]}]},
        "waves": {"w": {"EnemySetName": "foxes", "EnemySetLevel": 4}},
        "enemySet": {"foxes": "{\"$type\": \"EnemySetAsset\", \"enemyList\": [{\"character\": {\"name\": \"fox\"}}]}"}})");
    EXPECT_EQ(level->Name, "lv1");
    EXPECT_EQ(level->ActorData->GetActorKey("Ladle").Name, "n0001");
    EXPECT_TRUE(level->ActorData->GetActorKey("Ladle").IsCharacter);
    EXPECT_EQ(level->EnemySetData.At("foxes").enemyList.at(0).character.name, "fox");
    LevelEventModel& events = *level->EventData;
    EXPECT_EQ(events.MainAudio(), "tune");
    EXPECT_EQ(events.GetBeginIndex(), 3);
    EXPECT_EQ(events.GetBattleCount(), 1);
    EXPECT_EQ(events.GetBattlesIndices(), std::vector{5});
    EXPECT_TRUE(events.HasCutscene());
    EXPECT_TRUE(events.IsLastSubQuest());
    const auto& talk = dynamic_cast<CutsceneEventPoint&>(*events.eventPoints[1].events[0]);
    EXPECT_EQ(talk.actorState.at(0).rotate, ActorState::Rotate::Left);
    EXPECT_FLOAT_EQ(talk.actorState.at(0).pos.x, 1.5f);
    Random random(1);
    const Wave::Pick pick = level->WaveSet.GetEnemyGroup("w")->GetRandomEnemySetName(random);
    EXPECT_EQ(pick.EnemySetName, "foxes");
    EXPECT_EQ(pick.Level, 4);

    const auto empty = ReadLevelInfo(R"({"name": "lv1", "actor": "", "waves": "", "enemySet": ""})");
    EXPECT_FALSE(empty->ActorData || empty->EventData);
    EXPECT_TRUE(empty->WaveSet.waves.empty() && empty->EnemySetData.empty());
}

TEST(LevelEventPoint, CanBeADocumentOfItsOwn) {
    const auto point = ReadJson<LevelEventPoint>(R"({"RoadPointIndex": 5, "events": [
        {"$type": "EditSceneBattleEvent", "Name": "first", "_GroupName": {"Name": "w"}},
        {"$type": "CharacterReplaceEvent"}, {"$type": "SceneSwitchEventPoint", "Name": "on", "SceneName": "s"}]})");
    const Json document = LevelEventPoint::Serializer::Write(point);
    EXPECT_EQ(document.ToText(), R"({"RoadPointIndex":5,"Name":null,"isMultipleTrigger":false,"events":[)"
                                 R"({"$type":"BattleEventPoint","$values":{"useBattleAudio":true,"_GroupName":)"
                                 R"({"Name":"w"},"endCondition":null}},{},{"$type":"SceneSwitchEventPoint",)"
                                 R"("$values":{"Name":"on","SceneName":"s","LevelName":""}}]})");
    const auto read = LevelEventPoint::Serializer::Read(document);
    EXPECT_EQ(read.RoadPointIndex, 5);
    ASSERT_EQ(read.events.size(), 2u) << "what has no values is left out";
    EXPECT_EQ(dynamic_cast<BattleEventPoint&>(*read.events[0])._GroupName.Name, "w");
    EXPECT_THROW(LevelEventPoint::Serializer::Read(Json::Parse(R"({"events": [1]})")), Exception);
}

TEST(LevelJson, SaysWhatIsWrong) {
    const std::pair<const char*, const char*> cases[] = {
        {"[]", "a level is no object"},
        {R"({"name": "lv1")", "1"},
        {R"({"waves": [1]})", "\"waves\" is no object"},
        {R"({"event": {"eventPoints": [{"events": [{"$type": "Shell"}]}]}})", "Shell"},
        {R"({"event": {"eventPoints": [{"Name": "p", "events": [null]}]}})", "empty event"},
        {R"({"enemySet": {"a": "{\"$type\": \"LevelInfo\"}"}})", "can't be a LevelInfo"},
    };
    for (const auto& [json, fault] : cases) EXPECT_THAT(FaultOf(json), HasSubstr(fault)) << json;
}

TEST(Waves, MeetSetsAsOftenAsTheirWeightsSay) {
    const auto count = [](const char* json) {
        const Wave wave = Wave::Serializer::Read(Json::Parse(json));
        std::map<std::string, int> met;
        Random random(1);
        for (int i = 0; i < 1000; ++i) ++met[wave.GetRandomEnemySetName(random).EnemySetName];
        return met;
    };
    EXPECT_NEAR(count(R"({"a": {}, "b": {"weight": 3}})")["a"], 250, 50);
    EXPECT_EQ(count(R"({"a": {"weight": 0}, "b": {"weight": 2}})")["b"], 1000);
    EXPECT_NEAR(count(R"({"a": {"weight": 0}, "b": {"weight": 0}})")["a"], 500, 70);
    EXPECT_THROW(count(R"({"a": {"weight": -1}})"), Exception);
    EXPECT_THROW(count("{}"), Exception);

    const Json stored = Json::Parse(R"({"b": {"weight": 2, "level": 5}, "a": {"weight": 1, "level": 3}})");
    EXPECT_EQ(Wave::Serializer::Write(Wave::Serializer::Read(stored)).ToText(), stored.ToText());
}

}  // namespace
}  // namespace Tavrin::Omber::Quest
