/*
 * Checks which characters a TargetSelector picks, and in what order, for rules written as text.
 * Each case parses a group and a locator, asks for the targets of one caster and joins their names
 * with spaces. All cases share one Fight, so the assignments and the armour set at the top hold
 * for the whole table. Groups are seen from the caster: the opposite side of tansy is fox, knight
 * and box, that of fox is tansy and latch.
 */
#include "battle/model/targets/TargetPicks.h"

#include <gtest/gtest.h>

#include "battle/model/rules/Fight.h"

namespace BattleModel {
namespace {

TEST(TargetPicks, ChooseAmongASide) {
    Fight fight;
    // Both assignments serve tansy's side: fox, asking for an assigned target, gets nobody.
    fight.manager.SetAssignedEnemy(&fight.Get("knight"));
    fight.manager.SetAssignedFriend(&fight.Get("latch"));
    fight.Get("box").SetArmor(30);
    // Selector and comparator land inside their own braces, so a selector can bring fields along,
    // as ConstantSelector does with 'selectNumber'. Fields for the locator itself go into the last
    // argument and start with a comma.
    const auto byHealth = [](const char* selector, const char* comparator, const char* more = "") {
        return std::string("{#HealthTargetLocator, 'selector': {#") + selector + "}, 'comparator': {#" + comparator +
               "}" + more + "}";
    };
    const std::string own = "{#TeamTargetGroup}", others = "{#OppositeTargetGroup}";

    // Positions count from 1 and a range past the end gives nobody, while an index is pulled back
    // into the side: 5 gives box, -1 gives fox. The knight has the lowest health as a rate but the
    // highest as a number, which tells the two uses of usingRate apart. A health comparison that
    // fits nobody falls back to fox, the first.
    struct {
        const char* caster;
        std::string group, locator;
        const char* targets;
    } const cases[] = {
        {"tansy", others, "{#AllTargetLocator}", "fox knight box"},
        {"fox", others, "{#AllTargetLocator}", "tansy latch"},
        {"tansy", "{#TeamTargetGroup, 'excludeSelf': true}", "{#AllTargetLocator}", "latch"},
        {"tansy", others, "{#SelfTargetLocator}", "tansy"},
        {"tansy", others, "{#FrontTargetLocator}", "fox"},
        {"tansy", others, "{#BackTargetLocator}", "box"},
        {"tansy", others, "{#OrderXToYTargetLocator, 'From': 2}", "knight box"},
        {"tansy", others, "{#OrderXToYTargetLocator, 'From': 2, 'OrderFromBack': true}", "knight fox"},
        {"tansy", others, "{#OrderXToYTargetLocator, 'From': 4}", ""},
        {"tansy", others, "{#OrderXToYTargetLocator, 'From': 0, 'To': 1}", "fox"},
        {"fox", own, "{#EmptySlotForSummonTargetLocator}", "slot"},
        {"fox", own, "{#EmptySlotForSummonTargetLocator, 'From': 3, 'To': 4}", ""},
        {"tansy", others, "{#AssignedTargetLocator}", "knight"},
        {"tansy", own, "{#AssignedTargetLocator}", "latch"},
        {"fox", others, "{#AssignedTargetLocator}", ""},  // nobody yet
        {"tansy", others, "{#AISelectableTargetLocator, 'index': 5}", "box"},
        {"tansy", others, "{#AISelectableTargetLocator, 'index': -1}", "fox"},
        {"tansy", others, "{#BuffDependentTargetLocator, 'BuffID': 'warm'}", "knight"},
        {"tansy", others,
         "{#BuffDependentTargetLocator, 'BuffID': 'sticky', 'JudgeLevel': true, 'LevelOp': 3, 'LevelValue': 1, "
         "'JudgeDuration': false}",
         "knight box"},
        {"tansy", others, "{#BuffDependentTargetLocator, 'BuffID': 'sticky', 'DurationOp': 9}", ""},
        {"tansy", others, byHealth("MinSelector", "EqualPredicate"), "knight"},
        {"tansy", others, byHealth("MaxSelector", "EqualPredicate"), "fox"},
        {"tansy", others, byHealth("MaxSelector", "EqualPredicate", ", 'targetNumber': 1"), "fox box"},
        {"tansy", others, byHealth("MaxSelector", "EqualPredicate", ", 'usingRate': false"), "knight"},
        {"tansy", others, byHealth("ConstantSelector, 'selectNumber': 60.9", "LessPredicate"), "knight"},
        {"tansy", others, byHealth("ConstantSelector, 'selectNumber': 10", "LessPredicate"), "fox"},  // nobody's is
        {"tansy", others, "{#ArmorTargetLocator, 'selector': {#MaxSelector}, 'comparator': {#EqualPredicate}}",
         "knight"},
        {"tansy", others, "{#ArmorTargetLocator}", "fox"},
    };
    for (const auto& each : cases) {
        // Made anew for each case, so no field of an earlier rule stays behind.
        TargetSelector selector;
        selector.targetGroup = Rule<ITargetGroup>(each.group);
        selector.targetConstraint = Rule<ITargetLocator>(each.locator);
        std::string names;
        for (const IBattleCharacter* target : selector.GetTargets(fight.Get(each.caster), fight.manager)) {
            names += (names.empty() ? "" : " ") + (target->IsViewlessPlaceholder() ? "slot" : target->AssetId());
        }
        EXPECT_EQ(names, each.targets) << each.locator;
    }
    // Without any rule set, tansy gets the knight, the enemy assigned above.
    EXPECT_EQ(TargetSelector().GetTargets(fight.Get("tansy"), fight.manager), TargetList{&fight.Get("knight")});
}

TEST(TargetPicks, RandomPicksDrawFromTheRulesOwnChance) {
    Fight fight;
    // The scripted draw is an index from 0 into fox, knight, box, so 2 is the box. The group is
    // left at its default, which gives the opposite side here.
    IBattleManager::GlobalRandom().Script({2});
    TargetSelector selector;
    selector.targetConstraint = RandomTargetLocator();
    EXPECT_EQ(selector.GetTargets(fight.Get("tansy"), fight.manager), TargetList{&fight.Get("box")});
}

}  // namespace
}  // namespace BattleModel
