/*
 * Checks the arithmetic and life cycle of single battlers. The damage and healing tests fill in a
 * transition, call Apply, and compare the returned results with the battler's own state, so that
 * both must tell the same story. Tests that need buffs, skill sets or scripted chance build their
 * battlers through Battle instead, from short authored text.
 */
#include <gtest/gtest.h>

#include "battle/model/core/Battle.h"

namespace BattleModel {
namespace {

// Gives an enemy that starts with full health and armour, so tests can write expected values as a
// plain difference from the maximum.
std::shared_ptr<EnemyCharacter> Enemy(int power, int hp, int armor, int level = 1) {
    auto enemy = std::make_shared<EnemyCharacter>();
    enemy->Init({"e", power, hp, armor, 1, StoneType::None}, level, 1, 1);
    return enemy;
}

TEST(Battler, TakesDamageBehindItsArmour) {
    // Plain hits spend armour first: 10 on 6 leaves 4 for health. Breaking hits count armour at
    // half, with halves going to the even number: 5 counts as 2, so a power of 5 takes 3 health,
    // while 7 counts as 4, so it takes 1. What stays is doubled again: 7 hit by 3 keeps (4 - 3) *
    // 2 = 2. Negative power changes nothing, and 500 takes no more than the 100 health there is.
    struct {
        int armor, power;
        bool breaks, ignores;
        int lost, left;  // health lost, armour left
    } const cases[] = {
        {6, 10, false, false, 4, 0}, {6, 10, true, false, 7, 0},     {6, 2, true, false, 0, 2},
        {5, 5, true, false, 3, 0},   {7, 5, true, false, 1, 0},      {6, 10, false, true, 10, 6},
        {6, -3, false, false, 0, 6}, {6, 500, false, false, 100, 0}, {7, 3, true, false, 0, 2},
    };
    for (const auto& each : cases) {
        // A new enemy for each row, since the health lost in one would spoil the next.
        const auto enemy = Enemy(1, 100, 20);
        enemy->SetArmor(each.armor);
        DamageTransition hit;
        hit.Power = each.power;
        hit.BreakArmor = each.breaks;
        hit.IgnoreArmor = each.ignores;
        hit.Target = enemy;
        const auto damage = FindFirstOrNull<DamageTransitionResult>(hit.Apply());
        const std::string what = std::to_string(each.power) + " on " + std::to_string(each.armor);
        EXPECT_EQ(damage->LifeChange, each.lost) << what;
        EXPECT_EQ(enemy->Hp(), 100 - each.lost) << what;
        EXPECT_EQ(enemy->Armor(), each.left) << what;
        EXPECT_EQ(damage->ArmorChange, each.left - each.armor) << what;
    }
}

TEST(Battler, DrainsWhatItTakes) {
    const auto thief = Enemy(1, 100, 10), victim = Enemy(1, 100, 10);
    thief->SetArmor(0);
    DamageTransition wound;
    // Leaves the thief 3 of 100 health, with room for the drain to show in full.
    wound.Power = 97;
    wound.Target = thief;
    wound.Apply();

    victim->SetArmor(4);
    DamageTransition hit;
    hit.UniqueKey = "hit_0";
    hit.Power = 11;
    hit.DrainRate = 0.5f;
    hit.Sender = thief;
    hit.Target = victim;
    const auto results = hit.Apply();
    // The drain is half of the whole 11, cut from 5.5 to 5, and not half of the 7 that got past
    // the armour.
    EXPECT_EQ(thief->Hp(), 3 + 5);
    EXPECT_EQ(FindFirstOrNull<HealTransitionResult>(results)->UniqueKey, "");
    EXPECT_EQ(static_cast<TransitionResultList&>(*results).Results.size(), 4u) << "the heal's results stand among them";

    HealTransition heal;
    heal.Power = 200;
    heal.Target = thief;
    const auto healed = FindFirstOrNull<HealTransitionResult>(heal.Apply());
    // From 8 health only 92 fit under the maximum of 100; the other 108 of the 200 are reported as
    // overheal.
    EXPECT_EQ(healed->LifeChange, 92);
    EXPECT_EQ(healed->Overheal, 108);
}

TEST(Battler, HasNumbersThatFit) {
    const auto enemy = Enemy(101, 1000, 1000, 11);
    EXPECT_EQ(enemy->MaxHp(), 1791);
    const auto strong = Enemy(101, 30'000'000, 5);
    *strong->PowerBonusRate() = 10;
    *strong->PowerBonus() = 3;
    // The rate is in per cent: 101 * 1.1 + 3 = 114.1, cut to 114. Adding the 3 first would give
    // 114.4, so this doesn't pin the order.
    EXPECT_EQ(strong->FullPower(), 114);
    // 30'000'000 * 100 doesn't fit in 32 bits, so a percentage worked out in plain int would
    // overflow here.
    EXPECT_EQ(strong->HpPercent(), 100);
    EXPECT_EQ(Enemy(30'000'000, 1, 0)->FullPower(), 30'000'000);
    // A maximum of zero must give 0 and not a division by zero.
    EXPECT_EQ(Enemy(1, 1, 0)->ArmorPercent(), 0);
    // Beyond what a float can tell apart.
    const auto vast = Enemy(1, 16'777'219, 16'777'219);
    // Floats above 16'777'216 go in steps of 2, so this odd maximum would come back as 16'777'220
    // after a trip through one.
    EXPECT_EQ(vast->Hp(), vast->MaxHp());
    EXPECT_EQ(vast->Armor(), vast->MaxArmor());
}

TEST(Battler, StartsAnewAsACopy) {
    Battle battle;
    battle.Define("proud", "{}");
    const auto original =
        battle.Make("e", "EnemyCharacter", "'hp': 50, 'passiveBuffs': [{'BuffId': 'proud'}], 'skillSets': {'a': {}}");
    battle.Begin({}, {original});
    battle.Step();
    ASSERT_EQ(original->BuffList().size(), 1u);
    const auto copy = original->Clone();
    EXPECT_TRUE(copy->BuffList().empty());
    // A clone keeps its authored data but has no health until InitCharacter fills it.
    EXPECT_EQ(copy->Hp(), 0);
    copy->InitCharacter();
    EXPECT_EQ(copy->Hp(), 50);
    EXPECT_EQ(copy->AssetId(), "e");
    EXPECT_NE(copy->GetSkillSet("a"), original->GetSkillSet("a"));
}

TEST(Battler, ActsInItsOrderOrByChance) {
    Battle battle;
    const auto next = [](const std::shared_ptr<BattleCharacter>& who, int times) {
        std::string all;
        while (times--) all += who->GetNextAction()->SkillSetId + " ";
        return all;
    };
    // Left open on purpose: each use below adds its order and the closing brackets.
    const std::string sets = "'skillSets': {'A': {}, 'C': {}}, 'ai': {#SequenceEnemyAI, 'OrderList': [";
    // B has no skill set and is passed over, and the order starts again after C.
    EXPECT_EQ(next(battle.Make("e", "EnemyCharacter", sets + "'B', 'A', 'C']}"), 4), "A C A C ");
    // With nothing usable in the order there is still an action, but its id is empty, which leaves
    // just the two spaces.
    EXPECT_EQ(next(battle.Make("e", "EnemyCharacter", sets + "'B']}"), 2), "  ");
    const auto free = battle.Make("e", "EnemyCharacter", sets + "]}");
    battle.Begin({}, {free});
    // An empty order leaves the choice to chance: draw 1 picks the second set, C, and draw 0 the
    // first, A.
    battle.random.Script({1, 0});
    EXPECT_EQ(next(free, 2), "C A ");
}

TEST(Battler, ADummyOnlyLendsItsColour) {
    Battle battle;
    battle.Define("proud", "{'_tag': 'NotRemoveWhenDie'}");
    const auto dummy = std::make_shared<DummyCharacter>();
    dummy->Init({"", 7, 9, 9, 9, StoneType::White}, 1, 1, 1);
    battle.Begin({dummy}, {});
    // Neither alive nor dead, although it was given health, so code can't take one as the opposite
    // of the other.
    EXPECT_FALSE(dummy->IsAlive() || dummy->IsDead() || dummy->IsRealCharacter());
    EXPECT_EQ(dummy->StoneType(), StoneType::White);
    AddBuffTransition add;
    add.AddData.BuffId = "proud";
    add.Target = dummy;
    EXPECT_EQ(add.Apply(), nullptr);
}

}  // namespace
}  // namespace BattleModel
