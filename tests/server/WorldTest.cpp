/*
 * Breaks the server's content one file at a time and checks that loading the world names the
 * trouble. The tables are packed once from the real content, and the JSON files are changed only
 * in a copy inside a passing folder. The untouched copy must load without faults first, or a fault
 * found later could not be laid to the change.
 */
#include "server/game/World.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <sstream>

#include "engine/io/Files.h"
#include "omber-pack/Tables.h"

using namespace Engine;
using testing::Contains;

TEST(WorldTest, NamesWhatLeadsNowhere) {
    const PassingFolder folder;
    const std::string content = folder.Path() + "/content", packed = folder.Path() + "/packed";
    std::ostringstream told;
    ASSERT_EQ(Pack::PackTables("content", packed, told), 0) << told.str();
    std::filesystem::create_directories(content);
    std::filesystem::copy("content/server", content + "/server", std::filesystem::copy_options::recursive);
    EXPECT_THAT(StandIn::World(content, packed, "").faults, testing::IsEmpty());

    // The file goes by its bare name, and the text replaces all of its content. The fault is
    // written without the leading "server/", which the loop adds.
    struct Case {
        const char *file, *text, *fault;
    };
    const Case cases[] = {
        {"quests", "{}", "quests.json: the quest 1001 of the tables is missing"},
        {"quests", R"({"1001": {"level": "main_001_001", "drops": [{"item": "9"}]}})",
         "quests.json: 1001: there is no item \"9\""},
        {"quests", R"({"9": {}})", "quests.json: there is no quest \"9\""},
        {"missions", R"([{"id": "limit_supper", "counts": "quest1004", "after": "x"}])",
         "missions.json: limit_supper: there is no mission \"x\""},
        {"missions", "[]", "missions.json: the mission limit_supper of the tables is missing"},
        {"mails", R"([{"msgId": "a", "attType": "9", "attCount": 1}])", "mails.json: a: there is no item \"9\""},
        {"events", R"([{"category": "Store", "value": "x"}])", "events.json: there is no Store \"x\""},
        {"banners", R"([{"id": "a", "action": "Chapter", "actionValue": "9999", "order": 7}])",
         "banners.json: order 7: leads nowhere: \"9999\""},
        {"chests", "{}", "chests.json: the chest 128 of the tables is missing"},
        {"chests", R"({"128": {"of": [{"item": "1001"}, {"item": "128"}]}})",
         "chests.json: 128: no chest holds another"},
        {"chests", R"({"128": {"of": [{"item": "1001", "weight": 0}]}})", "chests.json: 128: nothing is in it"},
        {"shelves", R"({"item": {"hours": 0}})", "shelves.json: item: its goods stay for 0 hours, not 1 to 24"},
        {"guilds", R"({"guilds": [{"id": "sand", "level": 11}]})", "guilds.json: sand: no guild has level 11"},
    };
    for (const Case& c : cases) {
        const std::string file = content + "/server/" + c.file + ".json", before = Files::Read(file);
        Files::Write(file, c.text);
        // Asks only that the fault be among those found, since one replacement can cause several:
        // an empty quests file lacks every quest, not just 1001.
        EXPECT_THAT(StandIn::World(content, packed, "").faults, Contains("server/" + std::string(c.fault)));
        // Put back before the next case, so that each world is loaded with one broken file.
        Files::Write(file, before);
    }
    // Goods of weight 0 are left off the shelf. This file is not put back, so the last check loads
    // it too.
    Files::Write(content + "/server/shelves.json", R"({"guild": {"goods": [{"item": "108", "weight": 0}]}})");
    EXPECT_THAT(StandIn::World(content, packed, "").shelves.at("guild").goods, testing::IsEmpty());
    Files::Write(content + "/server/missions.json", R"([{"id": "limit_supper", "counts": "questWon"}])");
    // Matches only the beginning, because the list of known counters goes on after the first.
    EXPECT_THAT(StandIn::World(content, packed, "").faults,
                Contains(testing::HasSubstr("limit_supper: nobody counts \"questWon\", only chaptersWon, ")));
}
