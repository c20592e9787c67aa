/*
 * Plays whole battles without a screen and checks what they tell. Advance runs the battle until
 * the player has to move and returns true, or returns false once the battle is over; a test
 * answers with an erase and calls it again. Results pass through OnResult into a BattleTrace,
 * whose text is compared. One fight is written out line by line, and the others check repeatable
 * chance, waves and defeat.
 */
#include <gtest/gtest.h>

#include "battle/model/headless/BattleContent.h"
#include "battle/model/headless/BattleTrace.h"
#include "battle/model/headless/HeadlessBattle.h"
#include "battle/model/rules/Conditions.h"
#include "battle/model/stones/StonePanel.h"
#include "engine/core/Error.h"

namespace BattleModel {
namespace {

// A relative path, so the tests have to run from the folder that contains tests.
constexpr const char* kContent = "tests/battle/model/headless/content";

// Compared as a whole, so any change to rules, content or wording shows here. Hits are cut to what
// is left: blaze strikes twice for 150, and guard's 200 armour takes the first and 50 of the
// second, so 100 reaches health. A rest of 2 leaves one enemy turn idle: fox bites in turns 3 and
// 7 but not in 5. Thief needs three black stones to rise, and comes back with 55 of 110 health.
constexpr const char* kRoad = R"(Turn 1, enemies
  guard gets taunt (level 1, for good)
  the friends aim at guard
  the friends look after thief
  thief has 110 health, 0 armour
  lamp has 500 health, 0 armour
  fox has 250 health, 40 armour
  guard has 300 health, 200 armour
  fox-2 has 50 health, 40 armour
Turn 2, friends
  4 Gold stones
  lamp casts blaze
    guard loses 0 health and 150 armour, has 300 left under 50 armour
    guard loses 100 health and 50 armour, has 200 left
Turn 3, enemies
  fox casts bite
    thief loses 60 health, has 50 left
  fox rests for 2 turns
  fox-2 casts bite
    thief loses 50 health, has 0 left
  the friends look after lamp
  fox-2 rests for 2 turns
  thief falls
Turn 4, friends
  4 Gold stones
  lamp casts blaze
    guard loses 150 health, has 50 left
    guard loses 50 health, has 0 left
  the friends aim at fox
  guard is rid of taunt
  guard falls
Turn 5, enemies
Turn 6, friends
  2 Black stones
  thief rises in 1 stone
Turn 7, enemies
  fox casts bite
    lamp loses 60 health, has 440 left
  fox rests for 2 turns
  fox-2 casts bite
    lamp loses 60 health, has 380 left
  fox-2 rests for 2 turns
Turn 8, friends
  1 Black stone
  thief rises with 55 health
Turn 9, enemies
Turn 10, friends
  4 Gold stones
  lamp casts blaze
    fox loses 110 health and 40 armour, has 140 left
    fox loses 140 health, has 0 left
  the friends aim at fox-2
  fox falls
Turn 11, enemies
  fox-2 casts bite
    lamp loses 60 health, has 320 left
  fox-2 rests for 2 turns
Turn 12, friends
  1 Gold stone
  lamp casts spark
    fox-2 loses 50 health and 40 armour, has 0 left
  fox-2 falls
)";

// A fight by moves written by hand, on a board that deals known stones.
class Fight : public testing::Test {
protected:
    void Begin(const char* file, const std::vector<std::vector<StoneType>>& stones = {}) {
        // The listeners are set before Start, so that what happens at the opening, such as guard's
        // taunt, is in the trace too.
        battle.OnResult = [this](const IBattleCommandResult& result) { trace.Add(result); };
        battle.OnErase = [this](const StoneEraseData& erase) { trace.AddErase(erase); };
        BattleFile setup = content.ReadBattle(std::string(kContent) + "/battles/" + file);
        // Takes the place of the file's own board, so that the moves below meet known stones.
        setup.Board = stones;
        battle.Start(setup);
        // Plays the enemies' opening turn and stops at the player's first move.
        battle.Advance();
    }
    // Makes one move and plays on through the enemies' answer to the next choice or the end.
    void Erase(int row, int column, int height, int width) {
        battle.Erase({row, column, height, width});
        battle.Advance();
    }

    // Random and content stand above battle because it is built from them, and members are built
    // in this order.
    Random random{1};
    BattleContent content{kContent};
    HeadlessBattle battle{content, random};
    BattleTrace trace;
};

TEST_F(Fight, IsToldLineByLine) {
    constexpr auto G = StoneType::Gold, B = StoneType::Black, W = StoneType::White;
    // The two rows, from the left. Stones close up to the left after an erase: once columns 0 and
    // 1 are gone, the golds from columns 5 and 6 stand in 3 and 4, where the second erase takes
    // them. Changing a stone or a move shifts everything after it.
    Begin("road.json", {{G, G, B, B, W, G, G, B, B, G, W, G, G, W}, {G, G, B, W, B, G, G, W, W, W}});
    auto& manager = battle.Manager();
    auto& player = manager.PlayerCommander();

    player.IssueAssignEnemyCharacterCommand(battle.Data().Enemies[0]);  // refused: somebody taunts
    // These four erases are turns 2, 4, 6 and 8: four gold, four gold, two black and one black.
    Erase(0, 0, 2, 2);
    Erase(0, 3, 2, 2);
    Erase(0, 0, 1, 2);
    Erase(1, 0, 1, 1);

    const auto stones = manager.GetStoneSelectionClone(0);
    stones->Record(1, 5);
    stones->Record(1, 6);
    player.IssueCastAssistantSkillCommand(0, stones);
    // Advance comes back at once with the same player turn, so the next erase still belongs to
    // turn 10.
    EXPECT_TRUE(battle.Advance()) << "an assistant doesn't end the turn";
    EXPECT_TRUE(stones->IsEmpty()) << "the view shares the choice";
    EXPECT_EQ(manager.GetAssistantCastStack(0), 0);
    Erase(0, 5, 2, 2);
    Erase(0, 3, 1, 1);
    EXPECT_EQ(battle.Result(), HeadlessBattle::Outcome::Won);
    EXPECT_EQ(trace.TakeAll(), kRoad);
}

// Plays a battle to its end, with the best erase or a random one each turn, and returns the trace
// followed by a line such as "Won after 24".
std::string PlayByChance(std::uint32_t seed, bool isBest) {
    Random random(seed);
    // The global generator is shared by all battles and outlives this call. Without a new seed a
    // second run would go on from where the first one left it.
    IBattleManager::GlobalRandom().Seed(seed);
    BattleContent content(kContent);
    HeadlessBattle battle(content, random);
    BattleTrace trace;
    battle.OnResult = [&](const IBattleCommandResult& result) { trace.Add(result); };
    battle.Start(content.ReadBattle(std::string(kContent) + "/battles/chance.json"));
    while (battle.Advance()) isBest ? battle.EraseBest() : battle.EraseAny();
    const char* const outcome = battle.Result() == HeadlessBattle::Outcome::Won ? "Won" : "Lost";
    return trace.TakeAll() + outcome + " after " + std::to_string(battle.CompletedTurns());
}

// In every build.
TEST(HeadlessBattle, RepeatsABattleFromItsSeed) {
    for (const bool isBest : {true, false}) {
        const std::string told = PlayByChance(3, isBest);
        EXPECT_EQ(told, PlayByChance(3, isBest));
        // A different seed has to tell a different story, or the equality above would prove
        // nothing.
        EXPECT_NE(told, PlayByChance(4, isBest));
        // Fixes the outcome as well, so a change that alters every run in the same way is still
        // noticed.
        EXPECT_THAT(told, testing::EndsWith(isBest ? "Won after 24" : "Lost after 39"));
    }
}

TEST(HeadlessBattle, GoesThroughItsWavesAndRunsBoardActions) {
    Random random(1);
    BattleContent content(kContent);
    HeadlessBattle battle(content, random);
    BattleFile setup = content.ReadBattle(std::string(kContent) + "/battles/chance.json");
    // With no cooldown, wind acts in the enemies' first turn, before the player has made a move.
    setup.Waves = {{EnemyEntry{.Id = "wind", .InitialCoolDown = 0}}, {EnemyEntry{.Id = "fox", .HpRatio = 0.1f}}};
    // A single colour for each row is dealt over and over, so column 3 is gold as well.
    setup.Board = {{StoneType::Gold}, {StoneType::Gold}};
    battle.Start(setup);
    ASSERT_TRUE(battle.Advance());
    EXPECT_EQ(battle.Board().GetStoneType(0, 0), StoneType::White) << "the enemy's wind";
    EXPECT_EQ(battle.Board().GetStoneType(0, 3), StoneType::Gold);
    // Fells wind, and Advance then brings on the second wave instead of ending the battle.
    battle.Erase({0, 3, 2, 2});
    ASSERT_TRUE(battle.Advance());
    EXPECT_EQ(battle.Data().Enemies[0]->AssetId(), "fox");
    // A refused erase throws but leaves the battle as it was, and the next one goes through.
    EXPECT_THROW(battle.Erase({0, 0, 1, 4}), Exception);
    battle.Erase({1, 3, 1, 1});
    EXPECT_FALSE(battle.Advance());
    EXPECT_EQ(battle.Result(), HeadlessBattle::Outcome::Won);
}

TEST(HeadlessBattle, IsLostWithTheLastFriendUnlessTheStoryWantsIt) {
    Random random(1);
    BattleContent content(kContent);
    HeadlessBattle battle(content, random);
    BattleTrace trace;
    battle.OnResult = [&](const IBattleCommandResult& result) { trace.Add(result); };
    BattleFile setup = content.ReadBattle(std::string(kContent) + "/battles/road.json");
    setup.Friends = {"thief"};
    // The first fox is strong and acts at once, so thief falls in turn 1 and the battle ends
    // before the player can move.
    setup.Waves = {{EnemyEntry{.Id = "fox", .Level = 50, .InitialCoolDown = 0}, EnemyEntry{.Id = "fox"}}};
    battle.Start(setup);
    EXPECT_FALSE(battle.Advance());
    EXPECT_EQ(battle.Result(), HeadlessBattle::Outcome::Lost);
    const std::string told = trace.TakeAll(battle.Manager().CurrentTurn());
    EXPECT_TRUE(told.starts_with("Turn 1, enemies\n") && told.ends_with("thief falls\n")) << told;

    // The same defeat counts as a win when the battle's own end condition holds. Start is called
    // again on the same object, so it also has to clear the lost battle.
    setup.EndCondition = AlwaysTrue();
    battle.Start(setup);
    EXPECT_FALSE(battle.Advance());
    EXPECT_EQ(battle.Result(), HeadlessBattle::Outcome::Won);
}

}  // namespace
}  // namespace BattleModel
