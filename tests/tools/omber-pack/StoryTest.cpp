#include "omber-pack/Story.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <functional>
#include <sstream>
#include <vector>

#include "engine/core/Log.h"
#include "engine/data/Json.h"
#include "engine/io/Files.h"
#include "omber-pack/Jobs.h"
#include "quest/preload/DialogAsset.h"
#include "quest/preload/EnemySet.h"
#include "sequencer/Stage.h"
#include "sequencer/players/PlaySequenceHelpers.h"

using namespace Engine;
using testing::HasSubstr;

namespace {

// The sample game with a chapter of its own.
struct StoryTest : testing::Test {
    const PassingFolder folder;
    const std::string content = folder.Path() + "/content", output = folder.Path() + "/output";
    std::string report;

    StoryTest() {
        std::filesystem::create_directories(content + "/story");
        for (const auto& part : std::filesystem::directory_iterator("content")) {
            if (part.path().filename() == "story") continue;
            std::filesystem::create_symlink(std::filesystem::absolute(part.path()),
                                            content + "/" + part.path().filename().string());
        }
        Pack::WriteFile(content + "/story/things.json", R"({
            "pictures": {"shop_shutter": {"size": [244, 101], "foot": [122, 186]}}, "layers": {},
            "levels": {"main_001_001": [{"picture": "shop_shutter", "at": 9, "layer": "ground", "y": 702,
                "actor": "Shutter", "acts": {"begin": "shutter_half", "close": "shutter_close"}}]}})");
    }

    int Run(const std::string& road,
            const std::string& lines = R"({"who": "Tansy", "text": ["1", "2", "3", "4", "5"]})",
            const std::string& place = "LongTable") {
        Pack::WriteFile(content + "/story/chapter.json", R"({
            "speakers": {"Tansy": "h0001", "Latch": "h0002", "Sula": "h0003", "Voice": "shutter"},
            "silent": {"Letter": "e0001"}, "scenery": ["Shutter"],
            "quests": [{"id": "1001", "place": ")" + place + R"(",
                "levels": [{"id": "main_001_001", "length": 30, "scenery": "GoldMeadow", "music": "music_gold_meadow",
                            "road": [)" + road + R"(]}],
                "talks": {"hello": {"others": {"Letter": 2}, "lines": [)" +
                                                             lines + "]}}}]}");
        std::ostringstream told;
        const int faults = Pack::PackStory(content, output, told);
        report = told.str();
        return faults;
    }
    Json Read(const std::string& file) { return Json::Parse(Files::Read(output + "/" + file)); }
};

constexpr const char* kRoad = R"(
    {"at": 20, "events": [{"begin": true}, {"talk": "hello"}, {"back": 4}, {"fight": "letterunsent2"}]},
    {"at": 10, "events": [{"recover": 1}, {"end": true}]})";

}  // namespace

TEST_F(StoryTest, BecomesLevelsAndTalks) {
    ASSERT_EQ(Run(kRoad), 0) << report;
    const Json level = Read("levels/main_001_001.json");
    const auto points = level["event"]["eventPoints"].Items();
    EXPECT_EQ(points[0]["RoadPointIndex"], Json(1)) << "numbered by distance, listed as they happen";
    EXPECT_EQ(points[1]["RoadPointIndex"], Json(0));
    EXPECT_EQ(points[0]["events"].Items()[2]["destination"]["Value"], Json(4));

    // Whom the battle names comes, and whom they call.
    const std::string wave = points[0]["events"].Items()[3]["_GroupName"]["Name"].Text();
    const std::string set = level["waves"][wave]["EnemySetName"].Text();
    const auto enemies = ReadJson<EnemySetModel>(level["enemySet"][set].Text(), {.strict = true}).enemyList;
    ASSERT_EQ(enemies.size(), 4u);
    EXPECT_EQ(enemies[1].character.name, "e0002s3_skin");
    EXPECT_EQ(enemies[1].initialCdBase, 2);
    EXPECT_EQ(enemies[3].character.type, BattleCharacterName::Type::Summon);

    // The line that the sequence names is there in each language.
    Kyrra::KSequenceAsset sequence;
    ReadJson(Files::Read(output + "/sequences/main_001_001_hello.sequence.json"), sequence, {.strict = true});
    EXPECT_EQ(sequence.timelines->items.size(), 5u) << "the talk, the company and the letter";
    EXPECT_THAT(Files::Read(output + "/sequences/main_001_001_hello.sequence.json"),
                HasSubstr("main_001_001_dialog_chinesetraditional##hello_1"));
    DialogAsset korean;
    ReadJson(Files::Read(output + "/dialogs/main_001_001_dialog_korean.json"), korean, {.strict = true});
    ASSERT_EQ(korean.Model.size(), 1u);
    EXPECT_EQ(korean.Model[0].ID, "main_001_001_dialog_korean##hello_1");
    EXPECT_EQ(korean.Model[0].Text, "5");
}

// What is said in one breath stays in the box, and scenery acts on its own.
TEST_F(StoryTest, GoesOnTalkingUntilSomethingHappens) {
    const std::string said = R"({"who": "Tansy", "text": ["1", "2", "3", "4", "5"]})";
    ASSERT_EQ(Run(kRoad, said + "," + said + R"(, {"who": "Shutter", "does": "close"}, )" + said), 0) << report;
    const Json talk = Read("sequences/main_001_001_hello.sequence.json");
    const auto timelines = talk["timelines"].Items();
    const auto talks = timelines.front()["tracks"].Items()[0]["childs"].Items();
    ASSERT_EQ(talks.size(), 2u);
    EXPECT_EQ(talks[0]["commands"].Items().size(), 2u);
    EXPECT_EQ(timelines.back()["targetList"].Items()[1], Json("CutsceneActor Shutter"));
    EXPECT_EQ(timelines.back()["tracks"].Items()[0]["childs"].Items()[0]["state"], Json("close"));
    EXPECT_THAT(Files::Read(output + "/levels/main_001_001.template.json"), HasSubstr("shutter_close"));
}

TEST_F(StoryTest, ThoseWhoFellInTheFightLieThereAsTheTalkBegins) {
    const auto write = [&](const char* events) {
        EXPECT_EQ(Run(std::string(R"({"at": 5, "events": [{"begin": true}]}, {"at": 12, "events": [)") + events +
                          R"(]}, {"at": 20, "events": [{"end": true}]})",
                      R"({"who": "Letter", "does": "Die"}, {"who": "Tansy", "text": ["1", "2", "3", "4", "5"]})"),
                  0)
            << report;
        return Files::Read(output + "/sequences/main_001_001_hello.sequence.json");
    };
    EXPECT_THAT(write(R"({"talk": "hello"}, {"fight": "letterunsent2"})"), Not(HasSubstr("_timeOffset")));
    EXPECT_THAT(write(R"({"fight": "letterunsent2"}, {"recover": 1}, {"talk": "hello"})"), HasSubstr("_timeOffset"));
}

// Who comes is first seen far from his place, walks there and stays; and the road's tune is gone until a line brings it
// back.
TEST_F(StoryTest, BringsPeopleAndTakesTheTuneAway) {
    constexpr float kPlace = 2, kFrom = 6.8f, kSeconds = 2;
    ASSERT_EQ(Run(kRoad, R"({"who": "Tansy", "text": ["1", "2", "3", "4", "5"]},
                            {"who": "Letter", "comes": 6.8, "music": false},
                            {"who": "Tansy", "text": ["1", "2", "3", "4", "5"], "music": true})"),
              0)
        << report;
    Kyrra::Stage stage;
    Kyrra::Battler& letter = stage.AddBattler("Letter", {kPlace, 0, 0});
    stage.actors["Letter"] = &letter.Transform();
    Kyrra::KSequenceAsset asset;
    ReadJson(Files::Read(output + "/sequences/main_001_001_hello.sequence.json"), asset, {.strict = true});
    Kyrra::KSequence& sequence = Kyrra::KSequence::CreateSequence();
    sequence.LoadFromAsset(asset);
    Kyrra::DirectPlaySequenceHelper player(sequence, false);
    player.Play(0);
    std::vector<float> way;
    for (bool goesOn = true; goesOn && way.size() < 1000;) {
        stage.app.Frames(1);
        goesOn = player.Update(1);
        stage.hasSaidAll = true;
        way.push_back(letter.GetActingTransform()->Position().x);
    }
    EXPECT_NEAR(way.front(), kFrom, 0.01f);
    EXPECT_NEAR(way.back(), kPlace, 0.01f);
    EXPECT_TRUE(std::ranges::is_sorted(way, std::greater())) << "he never turns back";
    const auto onTheWay = std::ranges::count_if(way, [&](float x) { return x < kFrom - 0.01f && x > kPlace + 0.01f; });
    EXPECT_NEAR(static_cast<float>(onTheWay) / 60, kSeconds, 0.3f);

    EXPECT_THAT(stage.trace, testing::ContainsRegex("mixer Main.*mixer Special.*mixer Main"));
}

TEST_F(StoryTest, NamesWhatLeadsNowhere) {
    const auto at = [](const std::string& event) {
        return R"({"at": 10, "events": [{"begin": true}, {"talk": "hello"}, )" + event + R"(, {"end": true}]})";
    };
    const std::pair<std::string, const char*> roads[] = {
        {at(R"({"fight": "nobody"})"), "main_001_001, at 10: there is no fight \"nobody\""},
        {at(R"({"talk": "bye"})"), "main_001_001, at 10: there is no talk \"bye\""},
        {at(R"({"next": "main_001_009"})"), "the quest has no other level \"main_001_009\""},
        {at(R"({"back": 31})"), "the road doesn't go back to 31"},
        {at(R"({"replace": {"Gold": "h0002"}})"), "h0002 doesn't play Gold"},
        {at(R"({"replace": {"Gold": "h0099"}})"), "h0099"},
        {at("{}"), "an event is one thing"},
        {at(R"({"figth": "first"})"), "figth"},
        {R"({"at": 27, "events": [{"begin": true}, {"talk": "hello"}, {"end": true}]})", "away from the ends"},
        {R"({"at": 10, "events": [{"begin": true}]})", "it never ends"},
        {R"({"at": 10, "events": [{"begin": true}, {"end": true}]})", "talk \"hello\": nobody comes to hear it"},
    };
    for (const auto& [road, fault] : roads) {
        EXPECT_GT(Run(road), 0) << road;
        EXPECT_THAT(report, HasSubstr("story/chapter.json")) << road;
        EXPECT_THAT(report, HasSubstr(fault)) << road;
    }
    EXPECT_GT(Run(kRoad, R"({"who": "Tansy"})", "Nowhere"), 0);
    EXPECT_THAT(report, HasSubstr("1001: pages/quests/map.template.json has no place \"Nowhere\""));
    const std::pair<const char*, const char*> lines[] = {
        {R"({"who": "Nobody"})", "talk \"hello\": line 1: nobody knows \"Nobody\""},
        {R"({"who": "Letter", "text": ["1", "2", "3", "4", "5"]})", "\"Letter\" is silent"},
        {R"({"who": "Tansy", "text": ["1", "2", "3", "", "5"]})", "a text for each language"},
        {R"({"who": "Tansy", "does": "Fly"})", "nobody can do \"Fly\""},
        {R"({"who": "Tansy", "emoticon": "Yawn"})", "Yawn"},
        {R"({"who": "Tansy", "mood": "bored"})", "no drawing has the face \"bored\""},
        {R"({"who": "Voice", "does": "Win"})", "nobody sees \"Voice\""},
        {R"({"who": "Shutter", "does": "sing"})", "nothing beside the road can do \"sing\" as \"Shutter\""},
    };
    for (const auto& [line, fault] : lines) {
        EXPECT_GT(Run(kRoad, line), 0) << line;
        EXPECT_THAT(report, HasSubstr(fault)) << line;
    }
    EXPECT_FALSE(Files::Exists(output + "/levels/main_001_001.json"));
}

// Finds lie by turns behind and before what is remarked on.
TEST_F(StoryTest, NamesFindsThatNobodyCanTouch) {
    const auto run = [&](const std::string& places) {
        return Run(std::string(kRoad) + R"(], "finds": {"chest": [)" + places +
                   R"(]}, "beside": [{"at": 15, "remark": "clock"})");
    };
    EXPECT_EQ(run("13.8, 15"), 0) << report;
    EXPECT_EQ(run("14, 16"), 1);
    EXPECT_THAT(report, HasSubstr("story/chapter.json: main_001_001: chest 1, at 14, lies behind the remark "
                                  "\"clock\", and can't be touched"));
}

// The game's own story is whole, and each talk is heard to its last line.
TEST_F(StoryTest, IsPlayed) {
    std::ostringstream told;
    ASSERT_EQ(Pack::PackStory("content", output, told), 0) << told.str();
    int talks = 0;
    for (const auto& file : std::filesystem::directory_iterator(output + "/sequences")) {
        SCOPED_TRACE(file.path().filename().string());
        const std::string text = Files::Read(file.path().string());
        Kyrra::Stage stage;
        Log::SetConsoleLevel(LogLevel{4});  // errors are looked at below
        const Json stored = Json::Parse(text);
        float place = -1.5f;
        for (const Json& timeline : stored["timelines"].Items()) {
            constexpr std::string_view kActor = "CutsceneActor ";
            const std::string owner = timeline["targetList"].Items()[1].Text();
            if (!owner.starts_with(kActor)) continue;
            const std::string tag = owner.substr(kActor.size());
            stage.actors[tag] = &stage.AddBattler(tag, {place += 1, 0, 0}).Transform();
            stage.actors[tag]->Object().SetActive(place > 2);
        }
        Kyrra::KSequenceAsset asset;
        ReadJson(text, asset, {.strict = true});
        Kyrra::KSequence& sequence = Kyrra::KSequence::CreateSequence();
        sequence.LoadFromAsset(asset);
        Kyrra::DirectPlaySequenceHelper player(sequence, false);
        player.Play(0);
        int said = 0, frames = 0;
        for (bool goesOn = true; goesOn && frames < 6000; ++frames) {
            stage.app.Frames(1);
            goesOn = player.Update(1);
            if (!stage.hasSaidAll) ++said;
            stage.hasSaidAll = true;
        }
        EXPECT_LT(frames, 6000) << "it never ends";
        std::size_t lines = 0;
        for (auto at = text.find("DialogKey"); at != text.npos; at = text.find("DialogKey", at + 1)) ++lines;
        EXPECT_EQ(said, lines);
        for (const auto& [tag, actor] : stage.actors) EXPECT_TRUE(actor->Object().IsActive()) << tag;
        for (const std::string& error : stage.app.Logged(LogLevel::Error)) {
            EXPECT_TRUE(error.starts_with("Animation ")) << error;  // nobody here has a rig
        }
        ++talks;
    }
    EXPECT_GT(talks, 18);
}
