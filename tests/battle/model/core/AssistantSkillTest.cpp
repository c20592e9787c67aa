/*
 * Checks the skills of assistants, first alone and then in a fight. Alone, a skill is taken
 * through turns to see how its cool-down turns into charges. In a fight it is loaded into the
 * manager together with a panel of stones, then cast by its index or, if passive, set off by the
 * first step. Casting may wait for a selection that the player records, and only a cast that
 * really happens costs a charge.
 */
#include "battle/model/core/AssistantSkill.h"

#include <gtest/gtest.h>

#include "battle/model/rules/Fight.h"
#include "battle/model/stones/StoneAction.h"
#include "battle/model/stones/StonePanel.h"

namespace BattleModel {
namespace {

TEST(AssistantSkill, GathersChargesWhileItHasRoom) {
    // With 'skillCD' 3 and 'startCD' 1 the first turn brings a charge and starts the count again:
    // 0:1, then 1:3. A 'startCD' of -1 stands for the whole 'skillCD'. At full charges the count
    // still runs down, but stays at 0 as there is no room: 1:2 1:1 1:0 1:0. Too many charges at
    // the start are cut to the maximum, 3 to 2.
    struct {
        const char* authored;
        const char* course;  // charges and cool-down at the start, and after each turn
    } const cases[] = {
        {"'skillCD': 3, 'maxCastStack': 2, 'startCD': 1", "0:1 1:3 1:2 1:1 2:3 2:2"},
        {"'skillCD': 2, 'startCD': -1", "0:2 0:1 1:2 1:1 1:0 1:0"},
        {"'startCastStack': 3, 'maxCastStack': 2", "2:0 2:0 2:0 2:0 2:0 2:0"},
        {"'skillCD': 0", "0:0 1:0 1:0 1:0 1:0 1:0"},
    };
    for (const auto& each : cases) {
        const auto skill = Rule<AssistantSkill>(std::string("{#AssistantActiveCastSkill, ") + each.authored + "}");
        skill->Init();
        std::string course;
        for (int turn = 0; turn < 6; ++turn) {
            if (turn) skill->ReduceCD(1);
            skill->Init();  // a second battle goes on with what there is
            course += (turn ? " " : "") + std::to_string(skill->CastStack()) + ":" + std::to_string(skill->CD());
        }
        EXPECT_EQ(course, each.course) << each.authored;
    }
    // Passive ones don't gather charges: neither the authored 1 nor five turns without cool-down
    // give any.
    const auto passive = Rule<AssistantSkill>("{#AssistantPassiveBonusEffect, 'skillCD': 0, 'startCastStack': 1}");
    passive->Init();
    passive->ReduceCD(5);
    EXPECT_EQ(passive->CastStack(), 0);
    EXPECT_FALSE(passive->CanCast());
}

class AssistantInFight : public testing::Test {
protected:
    void Join(const std::string& authored) {
        _skill = Rule<AssistantSkill>(authored);
        _skill->SetSkillOwner(&fight.Get("sula"));
        fight.manager.SetStonePanel(BattleTurn::FriendTurn, panel);
        fight.manager.LoadAssistants({{std::shared_ptr<void>(), _skill.Get()}});
        _skill->Init();
    }
    int White() const { return static_cast<int>(std::ranges::count(panel->GetStoneList(), StoneType::White)); }

private:
    // The manager gets only a bare pointer from Get(), and members are destroyed in reverse order,
    // so this has to stay declared above the fight.
    Box<AssistantSkill> _skill;  // outlives the fight

protected:
    Fight fight;
    std::shared_ptr<StonePanel> panel = std::make_shared<StonePanel>(std::make_unique<TutorialStoneGenerator>(
        TutorialStoneGenerator::Pattern{{StoneType::Gold}, {StoneType::Black}}));
};

TEST_F(AssistantInFight, WaitsForThePlayersStones) {
    Join("{#AssistantActiveStoneSkill, 'startCastStack': 1, 'skillCD': 4, 'Action': {'Count': 2, 'ChangeTo': 4}}");
    ASSERT_TRUE(fight.manager.IsNeedStoneSelection(0));
    fight.manager.CastAssistantSkill(0);  // nothing is chosen
    const auto selection = fight.manager.GetStoneSelectionClone(0);
    // Hands over an empty selection, which counts as little as none: the charge stays and no rest
    // begins.
    fight.manager.SetStoneSelection(0, selection);
    fight.manager.CastAssistantSkill(0);  // still nothing
    EXPECT_EQ(White(), 0);
    EXPECT_EQ(std::pair(fight.manager.GetAssistantCastStack(0), fight.manager.GetAssistantCd(0)), std::pair(1, 0));

    // The manager works with this very object since SetStoneSelection, so recording into it is
    // enough. The numbers are row and column.
    selection->Record(0, 3);
    selection->Record(1, 0);
    fight.manager.CastAssistantSkill(0);
    EXPECT_EQ(panel->GetStoneType(0, 3), StoneType::White);
    EXPECT_EQ(White(), 2);
    EXPECT_TRUE(panel->IsChanged());
    EXPECT_TRUE(selection->IsEmpty());  // as the view sees it
    // The cast takes the only charge and starts the cool-down at the authored 4.
    EXPECT_EQ(std::pair(fight.manager.GetAssistantCastStack(0), fight.manager.GetAssistantCd(0)), std::pair(0, 4));
}

TEST_F(AssistantInFight, ChoosesStonesItselfIfAuthoredSo) {
    Join(
        "{#AssistantActiveStoneSkill, 'startCastStack': 2, 'maxCastStack': 2, "
        "'Action': {'Count': 3, 'Selection': 1, 'Filter': 2, 'ChangeTo': 4}}");
    fight.manager.CastAssistantSkill(0);
    fight.manager.CastAssistantSkill(0);
    // Two charges with three stones each make six, so the second cast mustn't choose stones that
    // the first has already turned white. The filter leaves the golden row alone.
    EXPECT_EQ(White(), 6);
    for (int column = 0; column < panel->Width(); ++column) EXPECT_EQ(panel->GetStoneType(0, column), StoneType::Gold);
}

TEST_F(AssistantInFight, PassiveOnesActWhenTheBattleStarts) {
    BuffManager::GetInstance().Add("blessing", Buff());
    Join(
        "{#AssistantPassiveBuffSkill, 'BuffData': {'BuffId': 'blessing', 'LevelStack': 2}, "
        "'TargetSelector': {'targetGroup': {#TeamTargetGroup}, 'targetConstraint': {#AllTargetLocator}}}");
    // Nobody casts here: the first step sets the skill off. Both friends get the authored two
    // levels, the enemy none.
    fight.manager.NextStep();
    EXPECT_EQ(fight.Get("tansy").GetBuffLevel("blessing"), 2);
    EXPECT_EQ(fight.Get("latch").GetBuffLevel("blessing"), 2);
    EXPECT_EQ(fight.Get("fox").GetBuffLevel("blessing"), 0);
}

}  // namespace
}  // namespace BattleModel
