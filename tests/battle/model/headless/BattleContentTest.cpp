/*
 * Checks that battle content is refused with the exact place of each fault, and that sound content
 * loads and plays. Each test writes small JSON files into a folder of its own, reads the battle b
 * through BattleContent, and compares the whole fault text. One battle file leads to everything
 * else: it names battlers, these name buffs and skills, and faults are looked for along that path.
 * The summoning test goes on to start the battle it has read.
 */
#include "battle/model/headless/BattleContent.h"

#include <gtest/gtest.h>

#include <fstream>

#include "battle/model/headless/HeadlessBattle.h"
#include "engine/core/Error.h"
#include "engine/io/Files.h"

namespace BattleModel {
namespace {

// Starts with the battle b, in which the hero h meets the enemy e. There is no e.json yet, so a
// test has to write one before it reads the battle.
class BattleContentTest : public testing::Test {
protected:
    BattleContentTest() {
        // The folders must exist before the first Write, because an ofstream doesn't create them.
        for (const char* folder : {"battlers", "buffs", "battles"}) std::filesystem::create_directories(root / folder);
        Write("battles/b.json", R"({"Friends": ["h"], "Waves": [["e"]]})");
        Write("battlers/h.json", R"({"$type": "BattleModel.FriendCharacter", "stoneType": "Gold"})");
    }

    // Replaces a file that is already there. The temporary stream closes at the end of the
    // statement, so the text is on disk before anything reads it.
    void Write(const std::string& file, const std::string& text) { std::ofstream(root / file) << text; }
    // Gives "none" when the battle loads, or else the fault text with the folder taken out, so
    // that expectations don't depend on where the folder lies. Each call uses a new BattleContent,
    // so nothing read for an earlier case is reused.
    std::string Faults() {
        try {
            BattleContent(root).ReadBattle(root / "battles/b.json");
            return "none";
        } catch (const Exception& fault) {
            std::string text = fault.what();
            for (auto at = text.find(root.string()); at != text.npos; at = text.find(root.string())) {
                // The extra 1 takes the separator after the folder too, which leaves a path such
                // as "battlers/e.json". The search then starts again, as a text with several
                // faults names the folder several times.
                text.erase(at, root.string().size() + 1);
            }
            return text;
        }
    }

    // Must stay above root, which is initialised from its path; members are set up in the order of
    // their declaration.
    const Engine::PassingFolder passing;
    const std::filesystem::path root = passing.Path();
};

TEST_F(BattleContentTest, RefusesWhatCantWorkAndSaysWhere) {
    // The beginning of a skill whose first unit has an open singleTarget. Each case that uses it
    // adds the value and the closing brackets.
    const std::string rule = R"({"$type": "BattleModel.EnemyCharacter", "skills": {"s": [{"singleTarget": )";
    // The whole text is compared, so order and number of faults count as well. Reading doesn't
    // stop at the first fault: an unknown singleTarget is reported for its type and again for
    // leaving the unit without a target. The paths use the reader's names, which is why a skill
    // written as a plain list shows up as _skillIdentifiers.
    struct {
        std::string battler;
        const char* fault;
    } const cases[] = {
        {R"({"$type": "BattleModel.EnemyCharacter"})", "none"},
        {"", "battlers/e.json: is empty"},
        {"null", "battlers/e.json: is empty"},
        {R"({"$type": "BattleModel.Dragon"})", "battlers/e.json: \"BattleModel.Dragon\" is no BattleCharacter"},
        {R"({"$type": "BattleModel.EnemyCharacter", "hp": "many"})",
         "battlers/e.json: hp: expects whole number, not a text"},
        {R"({"$type": "BattleModel.EnemyCharacter", "health": 5})", "battlers/e.json: health: is no member of this"},
        {rule + R"({"$type": "BattleModel.Fnord"}}]}})",
         "battlers/e.json: skills.s._skillIdentifiers[0].singleTarget: \"BattleModel.Fnord\" is no ISingleCharacter\n"
         "battlers/e.json: skills.s._skillIdentifiers[0]: a unit for one has no singleTarget"},
        {rule + R"({"$type": "BattleModel.FrontOfChars"}}]}})",
         "battlers/e.json: skills.s._skillIdentifiers[0].singleTarget.group: is missing"},
        {rule + "null}]}}", "battlers/e.json: skills.s._skillIdentifiers[0]: a unit for one has no singleTarget"},
        {R"({"$type": "BattleModel.EnemyCharacter", "passiveBuffs": [{"BuffId": "none"}]})",
         "battlers/e.json: passiveBuffs[0].BuffId: there is no buff \"none\""},
        {R"({"$type": "BattleModel.EnemyCharacter", "passiveBuffs": [{"BuffId": "bad"}]})",
         "buffs/bad.json: _actionTable.OnTurnBegin.Actions[0].Actions[0].TargetField.operation: is missing"},
        {R"({"$type": "BattleModel.EnemyCharacter", "passiveBuffs": [{"BuffId": "early"}]})",
         "buffs/early.json: _actionTable: 3 is no timing"},
        {R"({"$type": "BattleModel.EnemyCharacter", "passiveBuffs": [{"BuffId": "icon"}]})",
         "buffs/icon.json: Model: is empty"},
        {R"({"$type": "BattleModel.EnemyCharacter", "hp": -1})",
         "battlers/e.json: power, hp, armor and reviveCount can't be negative"},
        {R"({"$type": "BattleModel.EnemyCharacter", "skillSets": {"a": {"ComboList": [{"SkillList": [{"SkillID": "s"}]}]}},
             "ai": {"$type": "BattleModel.SequenceEnemyAI", "OrderList": ["a", "b"]}})",
         "battlers/e.json: ai.OrderList[1]: there is no skill set \"b\"\n"
         "battlers/e.json: skillSets.a.ComboList[0].SkillList[0].SkillID: there is no skill \"s\""},
    };
    // These three buffs lie in the folder for every case, yet the first case expects "none": a
    // buff is only looked at once a battler names it. Their fault paths start below Model, with
    // _actionTable.
    Write("buffs/bad.json", R"({"buffIcon": "x", "Model": {"_actionTable": {"OnTurnBegin": {"Actions": [{"Actions": [
        {"TargetField": {"$type": "BattleModel.OperateThisBuff"}}]}]}}}})");
    Write("buffs/icon.json", R"({"buffIcon": "x"})");
    Write("buffs/early.json", R"({"Model": {"_actionTable": {"3": {}}}})");
    for (const auto& each : cases) {
        // Overwrites the same battler each time, so the battle file can stay as it is.
        Write("battlers/e.json", each.battler);
        EXPECT_EQ(Faults(), each.fault) << each.battler;
    }
}

TEST_F(BattleContentTest, RefusesBattlesThatCantBeFought) {
    // A sound enemy, so that whatever is reported comes from the battle file.
    Write("battlers/e.json", R"({"$type": "BattleModel.EnemyCharacter"})");
    // Shared by three cases: nothing given at all, no friends, and a second wave without enemies.
    const char* const nobody = "battles/b.json: a battle needs friends, and enemies in each wave";
    // Shared by a board with one row and a board whose second row holds something that is no
    // colour.
    const char* const board = "battles/b.json: A tutorial's board needs one or more colours in each of its two rows";
    // Casters are checked against the hero's own colour: h is Gold, so it passes under Gold and
    // fails under White. A wave entry may be a bare id or an object; faults in a bare one are
    // still reported at its Id.
    struct {
        const char* battle;
        const char* fault;
    } const cases[] = {
        {R"({"Friends": ["h"], "Waves": [["e"]], "Casters": {"Gold": "h"}})", "none"},
        {R"({"Friends": ["h", "x"], "Waves": [["e", "y"]]})",
         "battles/b.json: Friends[1]: there is no battler \"x\"\n"
         "battles/b.json: Waves[0][1].Id: there is no battler \"y\""},
        {R"({"Friends": ["e"], "Waves": [["h"]], "Assistants": ["h"], "Casters": {"White": "h"}})",
         "battles/b.json: Friends[0]: battler \"e\" is no hero\n"
         "battles/b.json: Casters.White: battler \"h\" has another colour\n"
         "battles/b.json: Assistants[0]: battler \"h\" has no skill to assist with\n"
         "battles/b.json: Waves[0][0].Id: battler \"h\" is no enemy"},
        {"null", "battles/b.json: is empty"},
        {"{}", nobody},
        {R"({"Friends": [], "Waves": [["e"]]})", nobody},
        {R"({"Friends": ["h"], "Waves": [["e"], []]})", nobody},
        {R"({"Friends": ["h"], "Waves": [["e"]], "Board": [["Gold"]]})", board},
        {R"({"Friends": ["h"], "Waves": [["e"]], "Board": [["Gold"], [3]]})", board},
        {R"({"Friends": ["h"], "Waves": [[{"Id": "e", "HpRatio": -1}]]})",
         "battles/b.json: Waves[0][0]: HpRatio and ArmorRatio are shares of 1"},
    };
    for (const auto& each : cases) {
        Write("battles/b.json", each.battle);
        EXPECT_EQ(Faults(), each.fault) << each.battle;
    }
    Write("battles/b.json", R"({"Friends": [)");
    // Checks just the start, which names the broken file; the rest of the message is left open.
    EXPECT_TRUE(Faults().starts_with("battles/b.json:")) << Faults();
}

TEST_F(BattleContentTest, TheBattleSaysWhoIsSummoned) {
    // This enemy's skill calls for "Summon-2", a name that depends on the battle's list of summons
    // and not on a battler file.
    Write("battlers/e.json", R"({"$type": "BattleModel.EnemyCharacter", "hp": 50, "skills": {"call": [{
        "singleTarget": {"$type": "BattleModel.FrontOfChars", "group": {"$type": "BattleModel.SelftTeamEmptySlots",
                         "reference": {"$type": "BattleModel.ThisSkillCaster"}}},
        "skillEffects": [{"$type": "BattleModel.SummonEnemySkillEffect", "AssetName": "Summon-2"}]}]}})");
    // One entry gives only "Summon-1". The fault is therefore laid to the battle, with e and the
    // path inside its skill after it.
    Write("battles/b.json", R"({"Friends": ["h"], "Waves": [["e"]], "Summons": ["f"]})");
    Write("battlers/f.json", R"({"$type": "BattleModel.EnemyCharacter", "hp": 100})");
    EXPECT_EQ(Faults(),
              "battles/b.json: e: skills.call._skillIdentifiers[0].skillEffects[0].AssetName: "
              "the battle summons no \"Summon-2\"");
    // Entries are numbered from 1 in their order, so the same battler can stand twice with
    // different health: "Summon-2" is f with 100 * 0.5 = 50.
    Write("battles/b.json", R"({"Friends": ["h"], "Waves": [["e"]], "Summons": ["f", {"Id": "f", "HpRatio": 0.5}]})");
    BattleContent content(root);
    Random random(1);
    HeadlessBattle battle(content, random);
    battle.Start(content.ReadBattle(root / "battles/b.json"));
    const auto spawn = [&](const char* name) { return battle.Manager().BattlerSpawner->Spawn(name); };
    EXPECT_EQ(spawn("Summon-1")->Hp(), 100);
    EXPECT_EQ(spawn("Summon-2")->Hp(), 50);
    // A summon goes by its number in the battle and can't be called by its battler id.
    EXPECT_THROW(spawn("f"), Exception);
    EXPECT_EQ(battle.Data().Enemies[0]->Armor(), 0) << "authored without any";
}

// The two buffs add each other, so a reader that loads every named buff before it remembers the
// first would go round without end.
TEST_F(BattleContentTest, ReadsBuffsThatNameEachOther) {
    // Builds a buff that, when a turn ends, gives its owner the buff with this id.
    const auto adds = [](const std::string& id) {
        return R"({"Model": {"_actionTable": {"OnTurnEnd": {"Actions": [{"Actions": [{"TargetField":
            {"$type": "BattleModel.OperateCharacter", "character": {"$type": "BattleModel.ThisBuffOwner"},
             "operation": {"$type": "BattleModel.AddBuff", "buffToAdd": {"BuffId": ")" +
               id + R"("}}}}]}]}}}})";
    };
    Write("buffs/tick.json", adds("tock"));
    Write("buffs/tock.json", adds("tick"));
    // Names just one of the two; the other is reached through it.
    Write("battlers/e.json", R"({"$type": "BattleModel.EnemyCharacter", "passiveBuffs": [{"BuffId": "tick"}]})");
    EXPECT_EQ(Faults(), "none");
}

}  // namespace
}  // namespace BattleModel
