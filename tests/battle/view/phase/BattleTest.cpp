#include <gtest/gtest.h>

#include "battle/model/rules/Conditions.h"
#include "battle/model/rules/Groups.h"
#include "battle/model/rules/Integers.h"
#include "battle/model/stones/StonePanel.h"
#include "battle/view/phase/Field.h"

namespace GamePlay {
namespace {

using namespace BattleModel;
using Tavrin::Omber::LeaveQuestResult;

struct BattleTest : testing::Test, Field {};

TEST_F(BattleTest, AsksThePlayerBetweenWhatItShows) {
    Add("lamp", friends);
    Body& fox = Add("fox", enemies);
    Begin();
    EXPECT_EQ(Until([&] { return bar.isOpen; }), "open; ");
    Frames(30);
    EXPECT_EQ(film, "") << "it waits";
    // The second erase comes while the enemies decide, and waits for the next turn.
    battle.Player().EnqueueFriendAction({StoneType::Gold, 1});
    battle.Player().EnqueueFriendAction({StoneType::Gold, 4});
    EXPECT_EQ(Until([&] { return fox.isFallen; }),
              "closed; lamp spark; fox -100; fox bite; lamp -60; lamp blaze; fox -150; fox -150; fox falls; ");
    EXPECT_EQ(Until([&] { return IsOver(); }), "");
    EXPECT_TRUE(isLeft);
    EXPECT_EQ(IBattle::Current(), nullptr);
    EXPECT_EQ(data->BattleRecord.Count(StoneType::Gold, 4), 1);
    EXPECT_EQ(data->BattleRecord.TurnCount(), 2);
}

TEST_F(BattleTest, FlashesWhereNoCurtainHidesHowTheyTakeTheirPlaces) {
    Add("lamp", friends).Transform().SetLocalPosition({1, 0, 0});
    Add("fox", enemies);
    bar.hasCurtainFallen = true;
    battle.Enter();
    EXPECT_EQ(scenery.flashes, 0);
    bar.hasCurtainFallen = false;
    battle.Enter();
    EXPECT_EQ(scenery.flashes, 1);
}

TEST_F(BattleTest, ShowsAtOnceHowManyTurnsEnemiesWait) {
    Add("lamp", friends);
    const Body& fox = Add("fox", enemies);
    battle.Enter();
    EXPECT_EQ(fox.shownTurns, 1);
}

TEST(BattleOfBadBodies, GoesOn) {
    const struct {
        void (*spoil)(Body& body);
        const char* error;
    } cases[] = {
        {[](Body& body) { body.breaks = true; }, "no display"},
        {[](Body& body) { body.isReady = false; }, "isn't ready for the battle"},
        {[](Body& body) { body.endsSkills = false; }, "never comes to rest"},
    };
    for (const auto& [spoil, error] : cases) {
        Field field;
        spoil(field.Add("lamp", field.friends));
        spoil(field.Add("fox", field.enemies));
        field.Begin();
        for (int i = 0; i < 3; ++i) field.battle.Player().EnqueueFriendAction({StoneType::Gold, 4});
        field.Until([&] { return field.IsOver(); }, 60);
        EXPECT_TRUE(field.isLeft) << error;
        EXPECT_THAT(field.app.Logged(LogLevel::Error), testing::Contains(testing::HasSubstr(error)));
    }
}

TEST_F(BattleTest, CanBeTakenAwayAtAnyMoment) {
    Add("lamp", friends).endsSkills = false;
    Add("fox", enemies);
    Begin();
    battle.Player().EnqueueFriendAction({StoneType::Gold, 1});
    Frames(10);
    Destroy(&battle.Object());
    Frames(2);
    EXPECT_TRUE(IsOver());
    EXPECT_EQ(IBattle::Current(), nullptr);
    EXPECT_FALSE(isLeft);
}

TEST_F(BattleTest, EndsTheLevelWhenTheRulesBreak) {
    Add("lamp", friends);
    Add("fox", enemies);
    Begin();
    hasData = false;
    battle.Player().EnqueueFriendAction({StoneType::Gold, 1});
    Until([&] { return IsOver(); });
    EXPECT_FALSE(isLeft);
    EXPECT_EQ(data->BattleResult, LeaveQuestResult::QuestError);
}

TEST_F(BattleTest, IsLostWithTheLastFriend) {
    Add("thief", friends);
    Add("fox", enemies);
    Add("fox", enemies);
    Begin();
    for (int i = 0; i < 9; ++i) battle.Player().EnqueueFriendAction({StoneType::Black, 1});
    EXPECT_EQ(Until([&] { return IsOver(); }), "fox bite; thief -60; fox bite; thief -60; thief falls; ");
    EXPECT_FALSE(isLeft);
    EXPECT_EQ(data->BattleResult, LeaveQuestResult::QuestFail);
}

TEST_F(BattleTest, CantBeLostWhenOnlyTheEnemiesCount) {
    Add("thief", friends);
    Add("fox", enemies);
    battle.IgnorePlayerTeamDeathInEndCondition();
    int wins = 0;
    battle.OnWon.Connect([&] { ++wins; });
    Begin();
    Until([&] { return bar.isOpen; });
    EXPECT_FALSE(battle.Model().TestEndCondition());
    enemies[0]->getModel()->ReceiveDamageTransition(*[] {
        auto blow = std::make_unique<DamageTransition>();
        blow->Power = 1000;
        return blow;
    }());
    EXPECT_TRUE(battle.Model().TestEndCondition());
    battle.Player().EnqueueFriendAction({StoneType::Black, 1});
    Until([&] { return IsOver(); });
    EXPECT_TRUE(isLeft);
    EXPECT_EQ(wins, 1) << "in the middle of a turn, too";
    EXPECT_EQ(data->BattleRecord.TurnCount(), 0) << "which doesn't go on then";
}

TEST_F(BattleTest, IsntWonBeforeTheTurnHasEndedInWhichTheLastEnemyFell) {
    Add("candle", friends);
    Add("moth", enemies);
    enemies.push_back(&CreateSummonSlot());
    battle.OnWon.Connect([] { ADD_FAILURE(); });
    Begin();
    EXPECT_EQ(Until([&] { return IsOver(); }),
              "moth burn; moth -100; candle burn; moth falls; candle -100; candle falls; ");
    EXPECT_EQ(data->BattleResult, LeaveQuestResult::QuestFail);
}

TEST_F(BattleTest, SendsAwayWhoeverStillStandsWhenARuleOfItsOwnEndsIt) {
    Add("lamp", friends);
    Body &fallen = Add("fox", enemies), &standing = Add("fox", enemies);
    CountOfCharGroup standingEnemies;
    standingEnemies.group = PVEEnemyTeam();
    battle.SetBattleEndCondition(IntCompare(standingEnemies, NumericCompareOperator::Less, ConstanctInt(2)));
    Begin();
    for (int i = 0; i < 2; ++i) battle.Player().EnqueueFriendAction({StoneType::Gold, 4});
    Until([&] { return IsOver(); });
    EXPECT_TRUE(isLeft);
    EXPECT_TRUE(fallen.isFallen);
    EXPECT_FALSE(standing.isFallen);
    EXPECT_FALSE(standing.Object().IsActive());
}

TEST_F(BattleTest, TakesTheStonesOfTheAssistantForWhomTheyWerePicked) {
    Add("lamp", friends);
    Add("fox", enemies);
    for (int i = 0; i < 2; ++i) Add("painter", assistants);
    Begin();
    Until([&] { return bar.isOpen; });
    StonePanel& board = *bar.Panel();
    for (const int column : {2, 4}) board.SetStoneType(1, column, StoneType::White);

    battle.Player().CastAssistantSkill(0);  // nothing is picked yet
    battle.Player().StartAssistantStonSelection(0);
    ASSERT_TRUE(bar.pick);
    EXPECT_TRUE(battle.Player().IsAssistantSkillCurrentNeedStoneSelection(0));
    bar.pick->Record(1, 2);
    bar.pick->Record(1, 4);
    EXPECT_FALSE(battle.Player().IsAssistantSkillCurrentNeedStoneSelection(0));
    EXPECT_TRUE(battle.Player().IsAssistantSkillCurrentNeedStoneSelection(1));
    battle.Player().CastAssistantSkill(1);
    Frames(2);
    EXPECT_EQ(board.GetStoneType(1, 2), StoneType::White);

    battle.Player().CastAssistantSkill(0);
    battle.Player().EndAssistantStoneSelection();
    Frames(2);
    EXPECT_EQ(board.GetStoneType(1, 2), StoneType::Gold);
    EXPECT_EQ(board.GetStoneType(1, 4), StoneType::Gold);
    EXPECT_EQ(data->BattleRecord.Assistant1Count, 1);
    EXPECT_EQ(data->BattleRecord.Assistant2Count, 0);
}

TEST_F(BattleTest, GivesThePlacesOfTheFallenToTheSummoned) {
    Add("lamp", friends);
    Body& fox = Add("fox", enemies);
    enemies.push_back(&CreateSummonSlot());
    const BattlerPtr fallen = fox.model, place = enemies[1]->getModel();
    enemies[1]->Body().SetPosition({3, 0, 1});
    Begin();
    Frames(2);
    const auto battlers = [&] {
        std::vector<const IBattleCharacter*> all;
        battle.Model().EachEnemy(true, true, [&](IBattleCharacter* each) { return all.push_back(each), true; });
        return all;
    };
    EXPECT_EQ(battle.Model().Summon("nobody", *place), nullptr);
    const BattlerPtr summoned = battle.Model().Summon("fox", *place);
    ASSERT_TRUE(summoned);
    EXPECT_TRUE(enemies[1]->IsEmpty()) << "it isn't shown yet";

    fox.model->Die();
    battle.SetDeadEnemyToSummonSlot(*fox.model);
    EXPECT_TRUE(enemies[0]->IsEmpty());
    EXPECT_FALSE(fox.Object().IsActive());
    EXPECT_EQ(battle.ViewFromModel(*fallen), nullptr);
    EXPECT_EQ(battlers()[0], enemies[0]->getModel().get());
    EXPECT_EQ(battlers()[1], summoned.get()) << "the other place stays as it was decided";

    battle.SummonEnemy(*summoned, *fallen);
    EXPECT_TRUE(enemies[1]->IsEmpty());
    battle.SummonEnemy(*summoned, *place);
    EXPECT_EQ(enemies[1]->getModel(), summoned);
    EXPECT_EQ(enemies[1]->Body().Position(), (Vector3{3, 0, 1}));
    battle.SummonEnemy(*summoned, *place);
    EXPECT_THAT(app.Logged(LogLevel::Error),
                testing::ElementsAre("Summon CANNOT find asset in ANYWHERE. load asset failed.",
                                     "Summon failed because of slot is occupied or not exists.",
                                     "Summon failed: summon table error."));
}

TEST_F(BattleTest, LetsOnlyAllowedTargetsBeAssigned) {
    Add("lamp", friends);
    Body &first = Add("fox", enemies), &second = Add("fox", enemies);
    int changes = 0;
    battle.Player().OnAssignedTargetChanged.Connect([&] { ++changes; });
    Begin();
    Frames(2);
    battle.Player().SetAllowedAssignTargets(Views{&first});
    battle.Player().SetAssignedTarget(second);
    Frames(1);
    EXPECT_EQ(battle.Model().LeftTeamEnemyAssignee(), first.model.get());
    battle.Player().SetAllowedAssignTargets(std::nullopt);
    battle.Player().SetAssignedTarget(second);
    Frames(1);
    EXPECT_EQ(battle.Model().LeftTeamEnemyAssignee(), second.model.get());
    EXPECT_EQ(changes, 1);
}

}  // namespace
}  // namespace GamePlay
