/*
 * Checks what skill effects turn into before anything is applied: an effect is read from its
 * authored text, makes its transitions for a prepared fight, and these are compared as short
 * texts. Modifiers are lent to the fight's context for a scope, so the same effect can be tried
 * plain and raised. Further tests cover the keys by which the view finds a transition, the formula
 * of a skill value along with its way through JSON and back, and how lists of results are joined.
 */
#include "battle/model/buffs/SkillEffects.h"

#include <gtest/gtest.h>

#include "battle/model/core/Battle.h"
#include "battle/model/stones/StoneAction.h"
#include "battle/model/stones/StonePanel.h"

namespace BattleModel {
namespace {

// A transition in a few words.
std::string Told(const Transition& transition) {
    const auto text = [](int value) { return std::to_string(value); };
    if (const auto* damage = dynamic_cast<const DamageTransition*>(&transition)) {
        // The words follow in a fixed order, which the expected texts have to keep: breaking,
        // true, draining.
        return "damage " + text(damage->Power) + (damage->BreakArmor ? " breaking" : "") +
               (damage->IgnoreArmor ? " true" : "") + (damage->DrainRate > 0 ? " draining" : "");
    }
    if (const auto* heal = dynamic_cast<const HealTransition*>(&transition)) return "heal " + text(heal->Power);
    if (const auto* armor = dynamic_cast<const ArmorTransition*>(&transition)) return "armour " + text(armor->Power);
    if (const auto* rest = dynamic_cast<const ModifyCdTransition*>(&transition)) return "rest " + text(rest->DiffValue);
    if (const auto* add = dynamic_cast<const AddBuffTransition*>(&transition)) return "add " + add->AddData.BuffId;
    if (const auto* rid = dynamic_cast<const RemoveBuffTransition*>(&transition)) return "rid of " + rid->RemoveBuffId;
    if (const auto* summon = dynamic_cast<const SummonTransition*>(&transition)) return "summon " + summon->AssetName;
    // Whatever matches none of the types above ends here, so a new kind of transition would read
    // as stones until it gets a line of its own.
    return "stones";
}

class SkillEffectTest : public testing::Test {
protected:
    // Returns the transitions joined by commas and leaves the key of the first one in the field,
    // or an empty key if there are none.
    std::string Make(const std::string& effect) {
        TransitionQueue transitions;
        Rule<BaseSkillEffect>("{" + effect + "}")->CreateTransitions(fight.context, transitions);
        std::string text;
        for (const auto& each : transitions) text += (text.empty() ? "" : ", ") + Told(*each);
        key = transitions.empty() ? "" : transitions.front()->UniqueKey;
        return text;
    }

    // The caster Tansy has power 20, the fox as target health and greatest armour 50.
    Fight fight;
    std::string key;
};

TEST_F(SkillEffectTest, MakesTransitions) {
    // Extra power is added after the ratio and before the bonus of the effect: (20 + 10) * 1.5 + 3
    // = 48, and for breaking (15 + 10) * 1.5 + 3 = 40.5, cut to 40. Reducing armour takes the
    // extra power but not the bonus. For shares of health or armour the 10 goes onto the ratio
    // itself: (0.25 + 10) * 50 = 512.5, cut to 512. With several hits the last takes the rest: 48
    // * 0.3 gives 14, then 34. A ratio of 0 still makes 1.
    struct {
        const char* effect;
        const char* plain;   // as it is
        const char* raised;  // with 50 % and 3 more for the effect, and 10 more power
    } const cases[] = {
        {"#HpDamageSkillEffect", "damage 20", "damage 48"},
        {"#TrueDamageSkillEffect", "damage 20 true", "damage 48 true"},
        {"#HpDamageDrainSkillEffect, '_drainRatio': 0.5", "damage 20 draining", "damage 48 draining"},
        {"#AmrBreakSkillEffect", "damage 15 breaking", "damage 40 breaking"},
        {"#AmrBreakDrainSkillEffect, '_drainRatio': 0.5", "damage 15 breaking draining", "damage 40 breaking draining"},
        {"#HpHealSkillEffect", "heal 18", "heal 45"},
        {"#AmrGainSkillEffect", "armour 24", "armour 54"},
        {"#AmrReduceSkillEffect", "armour -20", "armour -30"},
        {"#HpDamageRatioMaxSkillEffect, '_skillModifier': {'_parameter': null, '_ratio': 0.25}", "damage 12",
         "damage 512"},
        {"#HpDamageRatioCurrentSkillEffect, '_skillModifier': {'_parameter': null, '_ratio': 0.5}", "damage 20",
         "damage 420"},
        {"#AmrReduceRatioSkillEffect, '_skillModifier': {'_parameter': null, '_ratio': 0.5}", "armour -25",
         "armour -525"},
        {"#HpDamageSkillEffect, '_multiHitRate': [0.3, 0.3]", "damage 6, damage 14", "damage 14, damage 34"},
        {"#HpDamageSkillEffect, '_multiHitRate': [0.6, 0.6]", "damage 12, damage 8", "damage 28, damage 20"},
        {"#HpDamageSkillEffect, '_skillModifier': {'_ratio': 0}", "damage 1", "damage 18"},
        {"#AmrReduceSkillEffect, '_skillModifier': {'_ratio': 0}", "armour -1", "armour -10"},
        {"#ChangeCDSkillEffect", "rest 1", "rest 1"},
        {"#AddBuffSkillEffect, '_buffData': [{'BuffId': 'a'}, {'BuffId': 'b'}]", "add a, add b", "add a, add b"},
        {"#RemoveBuffSkillEffect, '_buffID': 'a'", "rid of a", "rid of a"},
        {"#SummonEnemySkillEffect, 'AssetName': 'e'", "summon e", "summon e"},
        {"#StoneActionSkillEffect, '_stoneAction': {}", "stones", "stones"},
    };
    // Brings the fox from 50 to 40, so that shares of the greatest and of the current health
    // differ: half of the current is 20, not 25.
    fight.Get("fox").Heal(-10);
    for (const auto& each : cases) {
        EXPECT_EQ(Make(each.effect), each.plain) << each.effect;
        SkillEffectModifier effect{.BonusEffect = 3, .BonusEffectPercent = 50};
        SkillPowerModifier power{.ExtraPower = 10};
        // Both pointers have to be back in place at the end of the round, since the next case
        // begins with the plain check. The modifiers are declared first and so outlive the scopes
        // that refer to them.
        const Scoped setEffect(fight.context.FinalEffectModifier, &effect);
        const Scoped setPower(fight.context.SkillPowerModifer, &power);
        EXPECT_EQ(Make(each.effect), each.raised) << each.effect;
    }
}

TEST_F(SkillEffectTest, NamesTheStepThatShowsIt) {
    // The index of the target is appended to the key of the damage; the action on stones has no
    // such target and keeps its key bare.
    fight.context.SpecifiedTargetIndex = 1;
    Make("#HpDamageSkillEffect, '_keyString': 'hit'");
    EXPECT_EQ(key, "hit_1");
    Make("#StoneActionSkillEffect, '_keyString': 'wind', '_stoneAction': {}");
    EXPECT_EQ(key, "wind");
}

TEST_F(SkillEffectTest, CalculatesItsValue) {
    // The percentage raises only ratio times parameter, and the constant and the extra power are
    // added afterwards: 1.5 * 200 * 1.2 + 10 + 5 = 375. The blood parameter as a rate is 1 for the
    // unhurt caster, hence 2 * 1.2 + 5 = 7.4.
    struct {
        const char* stored;
        float worth;
    } const cases[] = {
        {"{'_ratio': 1.5, '_constant': 10, '_parameter': {#ConstanctInt, 'constant': 200}}", 375},
        {"{'_ratio': 30}", 41},  // the caster's power isn't asked for: 5 + 30 * 1.2
        {"{'_ratio': 2, '_parameter': {#ConstantParameter, '_value': 3}}", 12.2f},
        {"{'_ratio': 2, '_parameter': {#CharacterBloodParameter, 'IsRate': true}}", 7.4f},
        {"{'_ratio': 1, '_parameter': {#CharacterPowerParameter, 'UseOriginal': true}}", 29},
    };
    SkillPowerModifier power{.ExtraPower = 5, .ExtraPowerPercent = 20};
    const Scoped setPower(fight.context.SkillPowerModifer, &power);
    // SkillValue is read through its converter, which needs a member to be attached to.
    struct Holder {
        SkillValue value;
        void Fields(FieldVisitor& v) { v({"value", SkillValue::Converter()}, value); }
    };
    for (const auto& each : cases) {
        const auto read = Authored<Holder>("{'value': " + std::string(each.stored) + "}");
        EXPECT_FLOAT_EQ(read.value.Calculate(fight.context, 1), each.worth) << each.stored;
        // Written and read again, the value must be worth the same, so the kind of its parameter
        // has to survive in the JSON.
        const auto again = ReadJson<Holder>(WriteJson(read));
        EXPECT_FLOAT_EQ(again.value.Calculate(fight.context, 1), each.worth) << each.stored;
    }
    // An unknown kind of parameter is an error, not a value without parameter.
    EXPECT_THROW(Authored<Holder>("{'value': {'_parameter': {#Unheard}}}"), Exception);
}

TEST(TransitionResult, ListsTakeOverOtherLists) {
    const auto inner = std::make_shared<TransitionResultList>("inner");
    inner->AddTransitionResultIfNotNull(std::make_shared<DieTransitionResult>());
    inner->AddTransitionResultIfNotNull(nullptr);
    TransitionResultList outer("outer");
    outer.AddTransitionResultIfNotNull(std::make_shared<ArmorTransitionResult>());
    outer.AddTransitionResultIfNotNull(inner);
    ASSERT_EQ(outer.Results.size(), 2u);
    // The size alone wouldn't tell: a list kept whole inside the other would also make two. Only
    // the type shows that its content was taken over, and the null was dropped before.
    EXPECT_NE(std::dynamic_pointer_cast<DieTransitionResult>(outer.Results[1]), nullptr);
}

}  // namespace
}  // namespace BattleModel
