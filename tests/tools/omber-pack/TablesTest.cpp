#include "omber-pack/Tables.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <sstream>

#include "data/design/GameDataRaw.h"
#include "data/vexil/DataParser.h"
#include "engine/core/Error.h"
#include "engine/io/Files.h"
#include "omber-pack/Csv.h"
#include "omber-pack/Jobs.h"

using namespace Pack;
using testing::ElementsAre;
using testing::HasSubstr;
namespace fs = std::filesystem;

namespace {

TEST(Csv, CellsInQuotesHoldAnything) {
    const auto rows = ParseCsv("\xEF\xBB\xBFid,name\r\n1,\"a, \"\"b\"\"\nc\"\n,,\n\n2,");
    ASSERT_EQ(rows.size(), 3u);
    EXPECT_THAT(rows[0].cells, ElementsAre("id", "name"));
    EXPECT_THAT(rows[1].cells, ElementsAre("1", "a, \"b\"\nc"));
    EXPECT_THAT(rows[2].cells, ElementsAre("2", ""));
    EXPECT_EQ(rows[2].line, 6);
    EXPECT_THROW(ParseCsv("a,\"b"), Engine::Exception);
    EXPECT_THROW(ParseCsv("a,\"b\"c"), Engine::Exception);
}

// The game's own tables, with changes.
struct TablesTest : testing::Test {
    const Engine::PassingFolder passing;
    const fs::path folder = passing.Path();
    const fs::path revision = folder / "out/tables/gamedata.msgpack";
    std::string report;

    TablesTest() {
        fs::copy("content/tables", folder / "tables", fs::copy_options::recursive);
        fs::copy("content/texts", folder / "texts", fs::copy_options::recursive);
        for (const char* same : {"art", "battlers", "bodies"}) {
            fs::create_directory_symlink(fs::absolute("content") / same, folder / same);
        }
    }

    fs::path File(const std::string& table) const { return folder / "tables" / (table + ".csv"); }
    void Append(const std::string& table, const std::string& row) const {
        WriteFile(File(table), ReadFile(File(table)) + row + "\n");
    }
    int Pack() {
        std::ostringstream text;
        const int problems = PackTables(folder, folder / "out", text);
        report = text.str();
        return problems;
    }
};

TEST_F(TablesTest, AreReadAsTheyWereWritten) {
    Append("DisableWords", "900,\"so-called, \"\"early\"\"\"");
    ASSERT_EQ(Pack(), 0) << report;
    const auto data = Tavrin::Vexil::DataParser::Static<Tavrin::Omber::GameDataRaw>(ReadFile(revision));
    EXPECT_EQ(data.DisableWords.back().Name, "so-called, \"early\"");
    EXPECT_THAT(report, HasSubstr("DisableWords"));
    // The levels of "*" belong to every hero.
    EXPECT_EQ(data.HeroLevels.size(), 60 * data.Heroes.size());
    const auto item = std::ranges::find(data.Items, "100", &Tavrin::Omber::ItemData::Id);
    ASSERT_NE(item, data.Items.end());
    // What belongs to a hero can be asked for by each of his forms.
    EXPECT_THAT(ReadFile(folder / "out/texts/forms.json"),
                HasSubstr("\"Hero Info/h0001s3_info1\":\"Hero Info/h0001_info1\""));
    EXPECT_THAT(ReadFile(folder / "out/texts/forms.json"), HasSubstr("\"HeroSkills/skill_set_h0001_1\":\"HeroSkills/"));
    EXPECT_EQ(item->Category, Tavrin::Omber::ItemCategory::Mineral);
}

TEST_F(TablesTest, NameTheFileAndRowOfEachProblem) {
    struct Case {
        std::string table, row, problem;
    };
    const std::vector<Case> cases = {
        {"Quests", "9001,404404,1,DailyOnce,1", "there is no quest \"404404\""},
        {"Quests", "9001,9001,1,0,1", "never opens"},
        {"Quests", "9001,,1,Sometimes,1", "dropRule: \"Sometimes\" is no QuestDropRule"},
        {"Quests", "9001,,soon,0,1", "requireLevel: "},
        {"Quests", "9001,,1,0,1,more", "more cells"},
        {"Heroes", "9001,Nobody,h9001,TRUE,1,,,TRUE,", "no item of the category Mineral calls this hero"},
        {"Heroes", "9001,Nobody,s9001,maybe,1,,,TRUE,", "neither true nor false"},
        {"Heroes", "9001,Nobody,h9001,TRUE,1,,,TRUE,", "there is no bodies/h9001.template.json"},
        {"Heroes", "9001,Nobody,h9001,TRUE,1,,,TRUE,", "there is no text \"Metagame Skill Info/h9001_S3_name\""},
        {"Heroes", "9001,Letter,e0001,TRUE,1,,,TRUE,", "battlers/e0001.json has no skill set \"S3\""},
        {"HeroSkills", "h9001_6,17,-1,1,h9001s6", "there is no battlers/h9001s6.json"},
        {"HeroLevels", "404404,1,0,1,1", "there is no hero \"404404\""},
        {"Items", "100,Twin,1,None,,1,twin,1,TRUE", "\"100\" is there already"},
        {"Items", "404,Unnamed,1,None,,1,twin,1,TRUE", "there is no text \"Item/item_name_404\""},
        {"Items", "404,Unnamed,1,None,,1,twin,1,TRUE", "there is no art/kit/twin.svg"},
        {"Avatars", "twin,TRUE,1,h0001s9", "h0001 has no colours of rank 9"},
        {"Heroes", "9001,Twin,h0001,TRUE,1,,,TRUE,", "other numbers than battlers/h0001.json"},
        {"Missions", "m,1,404404,1", "there is no item \"404404\""},
        {"LevelUps", "99,1000000000", "is level 99"},
        {"GemStoreProducts", "dew_starter,600,dew_60", "nothing of what it brings"},
    };
    for (const Case& c : cases) {
        const std::string before = ReadFile(File(c.table));
        Append(c.table, c.row);
        EXPECT_GT(Pack(), 0) << c.row;
        const std::string place = "tables/" + c.table + ".csv:" + std::to_string(std::ranges::count(before, '\n') + 1);
        EXPECT_THAT(report, HasSubstr(place + ": ")) << c.row;
        EXPECT_THAT(report, HasSubstr(c.problem)) << c.row;
        EXPECT_FALSE(fs::exists(revision));
        WriteFile(File(c.table), before);
    }
}

TEST_F(TablesTest, NameTextsThatALanguageLacks) {
    WriteFile(folder / "texts/more.json", R"({"languages": ["English", "Korean"], "terms": {"New/new": ["New", ""]}})");
    EXPECT_GT(Pack(), 0);
    EXPECT_THAT(report, HasSubstr("texts/more.json: \"New/new\" is missing in Chinese (Traditional), "
                                  "Chinese (Simplified), Japanese, Korean"));
}

TEST_F(TablesTest, NameTextsIntoWhichSomethingElseIsPut) {
    WriteFile(folder / "texts/more.json", R"x({
        "languages": ["English", "Chinese (Traditional)", "Chinese (Simplified)", "Japanese", "Korean"],
        "terms": {
            "New/good": ["{[a]}: $ATK:2, {0}", "{0} {[a]} $ATK:2", "{[a]}{0}$ATK:2", "{0}{[a]}$ATK:2", "{[a]}{0}$ATK:2."],
            "New/hello": ["Hello, {[name]}", "{[name]}", "{[nmae]}", "{name]}", "{[name]} {[name]}"],
            "New/blow": ["$ATK:2.5", "$ATK:2.5", "$ATK:2.5", "$ATK:2.5", "$ATK:25"]}})x");
    EXPECT_EQ(Pack(), 2) << report;
    EXPECT_THAT(report, HasSubstr("texts/more.json: \"New/hello\": other things are put into it than in English in "
                                  "Chinese (Simplified), Japanese\n"));
    EXPECT_THAT(report, HasSubstr("\"New/blow\": other things are put into it than in English in Korean\n"));
}

TEST_F(TablesTest, CountTheTips) {
    WriteFile(folder / "texts/more.json", R"({"languages": ["English"], "terms": {"IntroTip/Tip_45": ["Sit down."]}})");
    EXPECT_GT(Pack(), 0);
    EXPECT_THAT(report, HasSubstr("\"IntroTip/Tip_num\" is 45 where 46 belongs"));
}

TEST_F(TablesTest, NameSkillTextsWhoseNumbersTheGameDoesNotKnow) {
    WriteFile(folder / "texts/more.json",
              R"({"languages": ["English"], "terms": {"Skill Info/h9001_A1": ["$ATK and $BRK:2"]}})");
    EXPECT_GT(Pack(), 0);
    EXPECT_THAT(report,
                HasSubstr("\"Skill Info/h9001_A1\": behind a $ stands none of ATK, ARM, HEAL and BK in English"));
}

TEST_F(TablesTest, RefusePacksFromWhichNobodyComes) {
    WriteFile(folder / "server/summons.json", R"([{"id": "1", "banner": "a", "background": "b", "limit": 15, "odds": [
        {"rank": 2, "weight": 0}, {"rank": 6, "weight": -1, "heroes": ["nobody"]}]}])");
    EXPECT_GT(Pack(), 0);
    for (const char* problem :
         {"there is no summon/banners/a.template.json", "the odds add up to nothing", "nobody is called in rank 6",
          "a weight is below 0", "there is no hero nobody", "the limit is no number of tens"}) {
        EXPECT_THAT(report, HasSubstr(std::string("server/summons.json: pack 1: ") + problem));
    }
}

TEST_F(TablesTest, NameWhatIsMissingOfATable) {
    fs::remove(File("Avatars"));
    WriteFile(File("Texts"), "id,valeu\n");
    EXPECT_GT(Pack(), 0);
    EXPECT_THAT(report, HasSubstr("tables/Avatars.csv: can't read"));
    EXPECT_THAT(report, HasSubstr("tables/Texts.csv:1: \"valeu\" is no column"));
    EXPECT_THAT(report, HasSubstr("tables/Texts.csv:1: the column \"value\" is missing"));
}

}  // namespace
