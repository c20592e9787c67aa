/*
 * Checks how a buff behaves on a battler: how it stacks and counts down, how often its actions
 * run, what it adds to power and whether the dead can get it. The fixture holds one battle past
 * its first step; its helpers lay a buff written on the spot under the id b and read from the
 * buff's own variable how often it ran. As the battler is shared within a test, a loop over cases
 * takes the buff off before the next one. The last test sorts plain view data and needs no battle.
 */
#include "battle/model/buffs/Buff.h"

#include <gtest/gtest.h>

#include "battle/model/core/Battle.h"

namespace BattleModel {
namespace {

class BuffTest : public testing::Test {
protected:
    BuffTest() {
        owner = battle.Make("fox", "EnemyCharacter", "'power': 100, 'hp': 50");
        battle.Begin({battle.Make("tansy", "FriendCharacter", "'hp': 50")}, {owner});
        battle.manager.NextStep();
        battle.Told();
    }
    // Redefines b with each call, so a second call with another definition meets the buff that
    // already lies there. The result is null if the owner didn't take it.
    std::shared_ptr<Buff> Put(const std::string& definition, int level = 1, int duration = -1) {
        battle.Define("b", definition);
        AddBuffTransition add;
        // Put takes the level first, AddData the duration. A duration of -1 leaves the
        // definition's own in force, which the cases with '_duration': 0 rely on.
        add.AddData = {"b", duration, level};
        add.Target = owner;
        add.WillTriggerAddOrStack = true;
        add.Apply();
        return owner->GetBuff("b");
    }
    int Trigger(Buff& buff, BuffActiveTiming timing, int times) {
        // The variable is never set back, so only the difference tells how many of these triggers
        // ran.
        const int before = buff.UserDefineVariable();
        ModelStatL2 context;
        context.BattleManager = &battle.manager;
        while (times--) buff.Trigger(context, timing);
        return buff.UserDefineVariable() - before;
    }

    // Counts its triggers.
    static std::string Counting(const std::string& timing) {
        // Gives a member of '_actionTable' without outer braces, so that several can be joined by
        // commas. A run adds 1 to the variable that Trigger reads.
        return "'" + timing +
               "': {'Actions': [{'Actions': [{'TargetField': {#OperateThisBuff, 'operation': {#SetBuffField, "
               "'targetField': 'UserDefined', 'setOperator': 'Plus', 'value': {#ConstanctInt, 'constant': 1}}}}]}]}";
    }
    static std::string Power(int value) {
        // The second action is there to be left undone: if ReplaceBuffTag ran, the buff would lose
        // its Forever tag, which RaisesPowerForAsLongAsItLies looks for.
        return "'OnCalculatePower': {'Actions': [{'Actions': [{'TargetField': {#CharacterAddPower, 'character': "
               "{#ThisBuffOwner}, 'value': {#ConstanctInt, 'constant': " +
               std::to_string(value) + "}}}, {'TargetField': {#OperateThisBuff, 'operation': {#ReplaceBuffTag}}}]}]}";
    }

    Battle battle;
    std::shared_ptr<BattleCharacter> owner;
};

// Durations and levels after each turn end, beginning with the enemies'.
TEST_F(BuffTest, CountsDownAtTheEndsOfOneSidesTurns) {
    // Laid twice, levels add up and the longer duration stays: {1, 2} and {3, 1} give 2:4, while a
    // '_maxLevel' of 3 cuts 2 + 2 to 3. StackIndependent keeps the parts apart: of 5 levels for
    // one turn and 2 for three, 3:7 drops to 2:2 at the friends' first end.
    struct {
        const char* definition;
        std::vector<std::pair<int, int>> stacks;  // level and duration
        BattleTurn side;
        const char* course;
    } const cases[] = {
        {"{}", {{1, 2}}, BattleTurn::FriendTurn, "2:1 1:1 1:1 0:1"},
        {"{}", {{1, 2}}, BattleTurn::None, "2:1 2:1 1:1 1:1"},  // the first end only fixes the side
        {"{}", {{1, 2}, {3, 1}}, BattleTurn::FriendTurn, "2:4 1:4 1:4 0:4"},
        {"{'_maxLevel': 3}", {{2, 1}, {2, 5}}, BattleTurn::FriendTurn, "5:3 4:3 4:3 3:3"},
        {"{'_tag': 'Forever'}", {{1, 1}}, BattleTurn::FriendTurn, "1:1 1:1 1:1 1:1"},
        {"{'_tag': 'StackIndependent'}", {{5, 1}, {2, 3}}, BattleTurn::FriendTurn, "3:7 2:2 2:2 1:2"},
    };
    for (const auto& each : cases) {
        for (const auto& [level, duration] : each.stacks) Put(each.definition, level, duration);
        const auto buff = owner->GetBuff("b");
        if (each.side != BattleTurn::None) buff->SetReduceTurn(each.side);
        std::string course;
        for (int end = 0; end < 4; ++end) {
            buff->ReduceDuration(end % 2 ? BattleTurn::FriendTurn : BattleTurn::EnemyTurn);
            course += (end ? " " : "") + std::to_string(buff->Duration()) + ":" + std::to_string(buff->Level());
        }
        EXPECT_EQ(course, each.course) << each.definition;
        // Otherwise the next case would stack on this buff instead of starting afresh.
        buff->RemoveFrom(*owner, battle.manager);
    }
}

TEST_F(BuffTest, HasALimitOfTriggers) {
    const auto timing = BuffActiveTiming::OnTurnBegin;
    // Of 12 triggers a buff without a limit of its own runs 9. The limit of 3 comes from
    // '_maxLevel', as Put lays the buff with level 1. A duration of 0 stops it altogether unless
    // it is Forever.
    struct {
        const char* members;
        int triggers;
    } const cases[] = {
        {"", 9},
        {"'_tag': 'TriggerOncePerTurn', ", 1},
        {"'_tag': 'TriggerMaxLeveLTimesPerTurn', '_maxLevel': 3, ", 3},
        {"'_duration': 0, ", 0},
        {"'_duration': 0, '_tag': 'Forever', ", 9},
    };
    for (const auto& each : cases) {
        const auto buff = Put("{" + std::string(each.members) + "'_actionTable': {" + Counting("OnTurnBegin") + "}}");
        EXPECT_EQ(Trigger(*buff, timing, 12), each.triggers) << each.members;
        EXPECT_EQ(Trigger(*buff, BuffActiveTiming::OnTurnEnd, 1), 0);
        buff->ClearTriggerTimes();
        // The same number again shows that the limit holds between two calls of ClearTriggerTimes,
        // not for the buff's whole life.
        EXPECT_EQ(Trigger(*buff, timing, 12), each.triggers) << each.members;
        buff->RemoveFrom(*owner, battle.manager);
    }
}

TEST_F(BuffTest, CountsOnlyWhatRan) {
    // The condition of OnTurnBegin is never met, so its three triggers mustn't use up the one run
    // that TriggerOncePerTurn allows; OnTurnEnd still gets it.
    const auto buff =
        Put("{'_tag': 'TriggerOncePerTurn', '_actionTable': {'OnTurnBegin': {'Actions': [{'Conditions': "
            "[{#Inverse, 'condition': {#AlwaysTrue}}]}]}, " +
            Counting("OnTurnEnd") + "}}");
    Trigger(*buff, BuffActiveTiming::OnTurnBegin, 3);
    EXPECT_EQ(Trigger(*buff, BuffActiveTiming::OnTurnEnd, 3), 1);
}

TEST_F(BuffTest, RaisesPowerForAsLongAsItLies) {
    const auto buff = Put("{'_tag': 'TriggerOncePerTurn, Forever', '_actionTable': {" + Power(30) + "}}");
    EXPECT_EQ(owner->FullPower(), 130);
    // Twenty is more than both the single run of the tag and the general limit of 9, so counting
    // these as triggers would lose the 30.
    for (int i = 0; i < 20; ++i) owner->RecalculatePower();
    EXPECT_EQ(owner->FullPower(), 130) << "the limits of triggers don't concern it";
    EXPECT_TRUE(buff->HasTag(BuffTag::Forever)) << "other operations don't run while power is calculated";
    Put("{}", 2);
    EXPECT_EQ(owner->BuffList().size(), 1u);
    buff->RemoveFrom(*owner, battle.manager);
    EXPECT_EQ(owner->FullPower(), 100);
}

TEST_F(BuffTest, ReactsToTheArrivalOfOthers) {
    const auto buff = Put("{'_actionTable': {" + Counting("OnBuffAdd") + ", " + Counting("OnBuffStack") + "}}");
    EXPECT_EQ(buff->UserDefineVariable(), 1) << "to its own, too";
    battle.Define("c", "{}");
    AddBuffTransition add;
    add.AddData.BuffId = "c";
    add.Target = owner;
    // WillTriggerAddOrStack is left at its default here: c arrives, but the counting buff isn't
    // told.
    add.Apply();
    EXPECT_EQ(buff->UserDefineVariable(), 1);
    add.WillTriggerAddOrStack = true;
    // c lies there already, so this one stacks and sets off OnBuffStack. The result records the
    // stacking first and then the refresh that the reaction caused.
    const auto result = add.Apply();
    EXPECT_EQ(buff->UserDefineVariable(), 2);
    const auto& records = std::static_pointer_cast<BuffRefreshTransitionResult>(result)->Records;
    ASSERT_EQ(records.size(), 2u);
    EXPECT_EQ(records[0].ID, "c");
    EXPECT_EQ(records[0].Type, BuffTransitionType::Stack);
    EXPECT_EQ(records[1].Type, BuffTransitionType::Refresh);
}

TEST_F(BuffTest, ComesToTheDeadOnlyIfItStaysWithThem) {
    owner->Die();
    // This has to come before the next check: both use the id b, and GetBuff would find the one
    // that stays with the dead.
    EXPECT_EQ(Put("{}"), nullptr);
    EXPECT_NE(Put("{'_tag': 'NotRemoveWhenDie'}"), nullptr);
    AddBuffTransition add;
    add.AddData.BuffId = "unheard-of";
    add.Target = owner;
    EXPECT_EQ(add.Apply(), nullptr);
}

TEST(BuffForView, SortsLastingOnesFirstThenByDuration) {
    // y and x come first although they last longest in numbers, a and b differ in nothing but the
    // id, and z shows that the id counts after the duration.
    std::vector<BuffForView> buffs{{.ID = "b", .Duration = 3},
                                   {.ID = "z", .Duration = 1},
                                   {.ID = "a", .Duration = 3},
                                   {.ID = "y", .Duration = 9, .Tag = BuffTag::Forever | BuffTag::Taunt},
                                   {.ID = "x", .Duration = 10, .Tag = BuffTag::Forever}};
    // std::less asks for operator< alone; the default of std::ranges::sort would demand the other
    // comparisons, too.
    std::ranges::sort(buffs, std::less());
    std::string order;
    for (const auto& buff : buffs) order += buff.ID;
    EXPECT_EQ(order, "yxzab");
}

}  // namespace
}  // namespace BattleModel
