// Rules as authors write them, and what each answers in one and the same fight.

#include <gtest/gtest.h>

#include "Fight.h"
#include "battle/model/rules/Conditions.h"
#include "battle/model/rules/Groups.h"
#include "battle/model/rules/Integers.h"
#include "battle/model/rules/Operations.h"

namespace BattleModel {
namespace {

struct Row {
    std::string rule;
    std::string answer;
};
using Rows = std::vector<Row>;

std::string Name(const IBattleCharacter* who) { return who ? who->AssetId() : "none"; }
std::string Name(const IBuff* buff) { return buff ? buff->ID() + std::to_string(buff->Level()) : "none"; }
std::string Name(std::int32_t value) { return std::to_string(value); }

// Groups are named member by member.
template <class Interface>
std::string Answer(const Interface& rule, const auto& input) {
    if constexpr (requires { rule.Test(input); }) {
        return rule.Test(input) ? "yes" : "no";
    } else if constexpr (requires { rule.Eval(input); }) {
        return Name(rule.Eval(input));
    } else {
        std::string names;
        rule.Each(input, [&](auto member) {
            names += (names.empty() ? "" : " ") + Name(member);
            return true;
        });
        return names;
    }
}

template <class Interface>
void Expect(const auto& input, const Rows& rows) {
    for (const Row& row : rows) EXPECT_EQ(Answer(*Rule<Interface>(row.rule), input), row.answer) << row.rule;
}

std::string Int(int value) { return "{#ConstanctInt, 'constant': " + std::to_string(value) + "}"; }
const std::string kTansy = "{#ThisSkillCaster}", kFox = "{#ThisSpecifiedTarget}";
const std::string kFriends = "{#PVEPlayerTeam}", kEnemies = "{#PVEEnemyTeam}";
const std::string kEmpty = "{#SelftTeamEmptySlots, 'reference': " + kTansy + "}";
const std::string kNobody = "{#FrontOfChars, 'group': " + kEmpty + "}";
const std::string kIsGold = "{#StoneTypeIs, 'type': 1}";

TEST(Rules, ConditionsOfTheSituation) {
    Fight fight;
    const std::string yes = "{#AlwaysTrue}", no = "{#Inverse, 'condition': {#AlwaysTrue}}";
    const auto both = [](const char* kind, const std::string& a, const std::string& b) {
        return "{#" + std::string(kind) + ", 'cond1': " + a + ", 'cond2': " + b + "}";
    };
    const auto compare = [](int left, int op, int right) {
        return "{#IntCompare, 'left': " + Int(left) + ", 'op': " + std::to_string(op) + ", 'right': " + Int(right) +
               "}";
    };
    const auto everybody = [](const std::string& group, const char* flag) {
        return "{#CharGroupCondition, 'group': " + group + ", 'condition': " + kIsGold + ", 'everybody': " + flag + "}";
    };
    Expect<IConditionOfModel>(
        fight.context,
        {{yes, "yes"},
         {no, "no"},
         {both("AndConditions", yes, yes), "yes"},
         {both("AndConditions", yes, no), "no"},
         {both("OrConditions", no, yes), "yes"},
         {both("OrConditions", no, no), "no"},
         {compare(2, 0, 2), "yes"},
         {compare(2, 1, 2), "no"},
         {compare(3, 2, 2), "yes"},
         {compare(2, 3, 2), "yes"},
         {compare(1, 4, 2), "no"},
         {compare(1, 5, 2), "yes"},
         {compare(1, 7, 1), "no"},  // no such operator
         {"{#CharacterEqual, 'left': " + kTansy + ", 'right': {#FrontOfChars, 'group': " + kFriends + "}}", "yes"},
         {"{#CharacterEqual, 'left': " + kTansy + ", 'right': " + kNobody + "}", "no"},
         {"{#CharacterEqual, 'left': " + kNobody + ", 'right': " + kNobody + "}", "yes"},
         {"{#CharacterInside, 'left': " + kFox + ", 'group': " + kEnemies + "}", "yes"},
         {"{#CharacterInside, 'left': " + kFox + ", 'group': " + kFriends + "}", "no"},
         {"{#CurrentTurnBelongsTo, 'character': " + kTansy + "}", "yes"},
         {"{#CurrentTurnBelongsTo, 'character': " + kFox + "}", "no"},
         {"{#CurrentTurnBelongsTo, 'character': " + kNobody + "}", "no"},
         {"{#ThisSkillEffectTagContains, 'containsAll': 9}", "yes"},
         {"{#ThisSkillEffectTagContains, 'containsAll': 33}", "no"},
         {"{#ThisSkillEffectTagContains}", "yes"},
         {"{#ThisSkillSetIdEqual, 'id': 'S2'}", "yes"},
         {"{#ThisSkillSetIdEqual, 'id': 'S3'}", "no"},
         {"{#CharacterHasBuff, 'character': " + kTansy + ", 'buffId': 'warm'}", "yes"},
         {"{#CharacterHasBuff, 'character': " + kFox + ", 'buffId': 'warm'}", "no"},
         {"{#CharacterHasBuff, 'character': " + kTansy + ", 'buffId': ''}", "no"},
         {"{#CharacterCondition, 'character': " + kTansy + ", 'condition': " + kIsGold + "}", "yes"},
         {"{#CharacterCondition, 'character': " + kNobody + ", 'condition': {#AlwaysTrueC}}", "no"},
         {everybody(kFriends, "false"), "yes"},
         {everybody(kFriends, "true"), "no"},
         {everybody(kEmpty, "false"), "no"},
         {everybody(kEmpty, "true"), "yes"},
         {"{#BuffCondition, 'buff': {#ThisBuff}, 'condition': {#AlwaysTrueB}}", "yes"},
         {"{#BuffCondition, 'buff': {#BuffOnCharater, 'character': " + kFox +
              ", 'buffId': 'warm'}, 'condition': "
              "{#AlwaysTrueB}}",
          "no"}});
    fight.context.CurrentTurn = BattleTurn::None;
    Expect<IConditionOfModel>(fight.context, {{"{#CurrentTurnBelongsTo, 'character': " + kFox + "}", "no"}});
    fight.context.SkillsetId.clear();
    Expect<IConditionOfModel>(fight.context, {{"{#ThisSkillSetIdEqual, 'id': ''}", "no"}});
}

TEST(Rules, ConditionsOfABattlerOrBuff) {
    Fight fight;
    const std::string strong =
        "{#IntCompareB, 'left': {#IntFieldB, 'targetField': 1}, 'op': 2, 'right': {#ConstantIntB, 'constant': 2}}";
    Expect<IConditionOfCharacter>(
        &fight.Get("tansy"),
        {{kIsGold, "yes"},
         {"{#AssetIdHasSubString, 'subString': 'ans'}", "yes"},
         {"{#AssetIdHasSubString, 'subString': 'Ans'}", "no"},
         {"{#AssetIdHasSubString, 'subString': ''}", "no"},
         {"{#HasBuff, 'buffId': 'warm'}", "yes"},
         {"{#HasBuff, 'buffId': 'war'}", "no"},
         {"{#HasConditionalBuff, 'buffId': 'warm', 'buffCondition': " + strong + "}", "yes"},
         {"{#HasConditionalBuff, 'buffId': 'warm', 'buffCondition': {#InverseB, 'condition': " + strong + "}}", "no"},
         {"{#HasConditionalBuff, 'buffId': 'warm'}", "no"},
         {"{#IntCompareC, 'left': {#IntFieldC, 'targetField': 0}, 'op': 1, 'right': {#ConstanctInt, 'constant': 31}}",
          "yes"}});
    const IBattleCharacter* nobody = nullptr;
    Expect<IConditionOfCharacter>(nobody, {{kIsGold, "no"},
                                           {"{#AssetIdHasSubString, 'subString': ''}", "no"},
                                           {"{#HasBuff, 'buffId': 'warm'}", "no"},
                                           {"{#AlwaysTrue}", "yes"}});
    Expect<IConditionOfBuff>(fight.context.SpecifiedBuff, {{strong, "no"}});
}

TEST(Rules, Numbers) {
    Fight fight;
    *fight.Get("tansy").PowerBonus() = 10;
    const auto pair = [](const char* kind, int left, int right) {
        return "{#" + std::string(kind) + ", 'left': " + Int(left) + ", 'right': " + Int(right) + "}";
    };
    const auto scaled = [](int left, const char* ratio) {
        return "{#MultiplyFloat, 'left': " + Int(left) + ", 'ratio': " + ratio + "}";
    };
    const std::string health = "{#IntsOnCharGroup, 'group': " + kEnemies + ", 'targetField': 0}";
    const std::string levels = "{#IntsOnBuffGroup, 'group': {#BuffsOnCharGroup, 'group': " + kEnemies +
                               ", 'buffId': 'warm'}, 'targetField': 1}";
    Expect<IGroupedInteger>(fight.context, {{health, "50 150 50"}, {levels, "1"}});
    Expect<ISingleInteger>(fight.context,
                           {{pair("PlusInt", 2147483647, 1), "-2147483648"},
                            {pair("MultiplyInt", 65536, 65537), "65536"},
                            {pair("ModuleInt", -7, 3), "-1"},
                            {pair("ModuleInt", 7, -3), "1"},
                            {pair("ModuleInt", -2147483647 - 1, -1), "0"},
                            {pair("ModuleInt", 7, 0), "0"},
                            {scaled(5, "0.3"), "1"},
                            {scaled(-5, "0.5"), "-2"},
                            {scaled(2147483647, "9"), "2147483647"},
                            {"{#SumOfInts, 'group': " + health + "}", "250"},
                            {"{#MaxOfInts, 'group': " + health + "}", "150"},
                            {"{#MinOfInts, 'group': " + health + "}", "50"},
                            {"{#MinOfInts, 'group': {#IntsOnCharGroup, 'group': " + kEmpty + "}}", "0"},
                            {"{#CountOfCharGroup, 'group': " + kFriends + "}", "2"},
                            {"{#CountOfBuffGroup, 'group': {#AllBuffsOnChar, 'character': " + kFox + "}}", "1"},
                            {"{#IntBuffField, 'buff': {#ThisBuff}, 'targetField': 0}", "5"},
                            {"{#IntBuffField, 'buff': {#ThisBuff}, 'targetField': 3}", "0"},
                            {"{#IntCharaterField, 'character': " + kTansy + ", 'targetField': 3}", "70"},
                            {"{#IntCharaterField, 'character': " + kNobody + ", 'targetField': 3}", "0"},
                            {"{#ThisBuffLevel}", "3"},
                            {"{#SkillCasterPower, 'basePower': true}", "20"},
                            {"{#SkillCasterPower}", "30"}});
    const auto converted = [&](float ratio, float levelRatio) {
        const auto five = Rule<ISingleInteger>(Int(5));
        return BuffValueHelpers::ConvertIntgerWithRatio(five, ratio, levelRatio)->Eval(fight.context);
    };
    EXPECT_EQ(converted(1, 0), 5);
    EXPECT_EQ(converted(2.5f, 0), 12);
    EXPECT_EQ(converted(2.5f, 1.5f), 12 * 4);  // at level 3
    const std::vector<std::string> ofTansy{"30", "100", "30", "70", "25", "100", "25", "75", "20", "30", "0", "0"};
    for (std::size_t field = 0; field < ofTansy.size(); ++field) {
        Expect<ISingleIntegerOfCharacter>(
            &fight.Get("tansy"), {{"{#IntFieldC, 'targetField': " + std::to_string(field) + "}", ofTansy[field]}});
    }
}

TEST(Rules, GroupsAndPicks) {
    Fight fight;
    fight.manager.SetAssignedEnemy(&fight.Get("knight"));
    const std::string all = "{#UnionCharGroup, 'group1': " + kFriends + ", 'group2': " + kEnemies + "}";
    const auto sliced = [&](int from, int count, const char* backward) {
        return "{#SlicedCharGroup, 'group': " + all + ", 'fromIndex': " + std::to_string(from) +
               ", 'count': " + std::to_string(count) + ", 'backward': " + backward + "}";
    };
    const auto side = [](const char* kind, const std::string& who, const char* more = "") {
        return "{#" + std::string(kind) + ", 'reference': " + who + more + "}";
    };
    Expect<IGroupedCharacter>(
        fight.context,
        {{"{#PVEPlayerTeam, 'includeDead': true}", "tansy latch sula"},
         {all, "tansy latch fox knight box"},
         {"{#ThisSkillEffectTargets}", "tansy latch fox knight box"},
         {side("SelfTeamChars", kTansy), "tansy latch"},
         {side("SelfTeamChars", kTansy, ", 'excludeSelf': true, 'includeDead': true"), "latch sula"},
         {side("SelfTeamChars", kFox, ", 'excludeSelf': true"), "knight box"},
         {side("OppositeTeamChars", kFox, ", 'includeDead': true"), "tansy latch sula"},
         {side("OppositeTeamChars", kTansy), "fox knight box"},
         {side("OppositeTeamChars", kNobody), ""},
         {"{#CharGroupWhere, 'group': " + all + ", 'condition': {#HasBuff, 'buffId': 'warm'}}", "tansy knight"},
         {"{#IntersectCharGroup, 'group1': " + all + ", 'group2': {#PVEEnemyTeam}}", "fox knight box"},
         {"{#UnionCharGroup, 'group1': " + kEnemies + ", 'group2': " + all + "}", "fox knight box tansy latch"},
         {sliced(1, 2, "false"), "latch fox"},
         {sliced(1, 2, "true"), "knight fox"},
         {sliced(4, 3, "false"), "box"},
         {sliced(4, 3, "true"), "tansy"},
         {sliced(-1, 1, "false"), "tansy"},
         {sliced(0, 0, "false"), ""}});
    const auto countOfSlots = [&](const char* kind, const std::string& who) {
        return "{#CountOfCharGroup, 'group': " + side(kind, who) + "}";
    };
    Expect<ISingleInteger>(fight.context, {{countOfSlots("SelftTeamEmptySlots", kFox), "1"},
                                           {countOfSlots("SelftTeamEmptySlots", kTansy), "0"},
                                           {countOfSlots("OppositeTeamEmptySlots", kTansy), "1"}});

    const auto index = [&](int position, const char* backward) {
        return "{#IndexOfChars, 'group': " + kEnemies + ", 'index': " + Int(position) + ", 'backward': " + backward +
               "}";
    };
    const std::string byHealth = ", 'group': " + kEnemies + ", 'field': {#IntFieldC, 'targetField': 0}}";
    Expect<ISingleCharacter>(fight.context, {{"{#ThisBuffOwner}", "tansy"},
                                             {"{#ThisBuffCaster}", "latch"},
                                             {kTansy, "tansy"},
                                             {"{#DeadOrReviveTarget}", "fox"},
                                             {side("EnemyAssignee", kTansy), "knight"},
                                             {side("FriendAssignee", kNobody), "none"},
                                             {"{#FrontOfChars, 'group': " + kEnemies + "}", "fox"},
                                             {"{#BackOfChars, 'group': " + kEnemies + "}", "box"},
                                             {"{#BackOfChars, 'group': " + kEmpty + "}", "none"},
                                             {index(0, "false"), "box"},
                                             {index(0, "true"), "fox"},
                                             {index(3, "false"), "none"},
                                             {index(-1, "true"), "none"},
                                             {"{#FieldMaxChar" + byHealth, "knight"},
                                             {"{#FieldMinChar" + byHealth, "fox"}});  // of equal ones, the first
    Expect<ISingleBuff>(fight.context, {{"{#ThisBuff}", "warm3"},
                                        {"{#SpecifiedBuff}", "sticky2"},
                                        {"{#BuffOnCharater, 'character': " + kFox + ", 'buffId': 'sticky'}", "sticky2"},
                                        {"{#BuffOnCharater, 'character': " + kFox + ", 'buffId': 'warm'}", "none"}});
    Expect<IGroupedBuff>(fight.context, {{"{#BuffsOnCharGroup, 'group': " + all + ", 'buffId': 'warm'}", "warm3 warm1"},
                                         {"{#BuffGroupWhere, 'group': {#AllBuffsOnChar, 'character': " + kTansy +
                                              "}, 'condition': {#InverseB, 'condition': {#AlwaysTrue}}}",
                                          ""}});
}

// ---- Chance --------------------------------------------------------------------------------------------------------

TEST(Rules, EachEvaluationOfARandomRuleDrawsOnce) {
    Fight fight;
    Random& random = IBattleManager::GlobalRandom();
    const std::string chance = "{#RandomCondition, 'randBase': 10, 'lessThan': 3}",
                      no = "{#Inverse, 'condition': {#AlwaysTrue}}";
    struct {
        std::string rule;
        std::size_t draws;
        const char* answer;
    } const cases[] = {
        {chance, 1, "yes"},
        {"{#AndConditions, 'cond1': " + no + ", 'cond2': " + chance + "}", 0, "no"},
        {"{#OrConditions, 'cond1': " + chance + ", 'cond2': " + chance + "}", 1, "yes"},
        {"{#RandomCondition, 'lessThan': 1}", 1, "yes"},
        {"{#RandomCondition, 'randBase': -5}", 1, "no"},
        {"{#CharacterEqual, 'left': {#RandomOfChars, 'group': " + kEnemies + "}, 'right': " + kFox + "}", 1, "no"},
        {"{#CharacterEqual, 'left': {#RandomOfChars, 'group': " + kEmpty + "}, 'right': " + kFox + "}", 1, "no"},
    };
    for (const auto& each : cases) {
        const std::array script{2, 1001, 1002};
        random.Script({2, 1001, 1002});
        EXPECT_EQ(Answer(*Rule<IConditionOfModel>(each.rule), fight.context), each.answer) << each.rule;
        EXPECT_EQ(random.Next(), script[each.draws]) << each.rule;
    }
    random.Script({});
}

// ---- Operations ----------------------------------------------------------------------------------------------------

TEST(Rules, PowerOperationsRaiseBattlers) {
    Fight fight;
    const auto run = [&](const std::string& rule) { Rule<IBaseOperation>(rule)->Execute(fight.context); };
    run("{#CharacterAddPower, 'character': " + kTansy + ", 'value': " + Int(7) + "}");
    run("{#CharacterGroupAddPower, 'group': " + kFriends + ", 'value': {#ThisBuffLevel}, 'isPercent': true}");
    run("{#CharacterAddPower, 'character': " + kNobody + ", 'value': " + Int(7) + "}");
    EXPECT_EQ(*fight.Get("tansy").PowerBonus(), 7);
    EXPECT_EQ(*fight.Get("tansy").PowerBonusRate(), 3);
    EXPECT_EQ(*fight.Get("latch").PowerBonusRate(), 3);
    EXPECT_EQ(*fight.Get("fox").PowerBonusRate(), 0);
}

TEST(Rules, SkillOperationsWorkOnlyWhileAnEffectIsEvaluated) {
    Fight fight;
    SkillPowerModifier power;
    SkillEffectModifier effect;
    const auto run = [&] {
        const std::string value = "'value': " + Int(5);
        for (const std::string& rule :
             {"{#BonusEffectForSkillProperty, 'property': 1, " + value + "}",
              "{#BonusEffectForSkillProperty, 'property': 9, " + value + ", 'isPercent': true}",
              "{#BonusEffectForSkillProperty, 'property': 32, " + value + "}",  // heals
              "{#ExtraPowerForSkillEffect, " + value + "}",
              "{#ExtraPowerForSkillEffect, " + value + ", 'isPercent': true}"}) {
            Rule<IBaseOperation>(rule)->Execute(fight.context);
        }
        return std::array{effect.BonusEffect, effect.BonusEffectPercent, power.ExtraPower, power.ExtraPowerPercent};
    };
    fight.context.SkillPowerModifer = &power;
    EXPECT_EQ(run(), (std::array{0, 0, 0, 0}));
    fight.context.FinalEffectModifier = &effect;
    EXPECT_EQ(run(), (std::array{5, 5, 5, 5}));
}

TEST(Rules, OperationsOnBuffsChangeThemAtOnce) {
    Fight fight;
    const auto set = [&](int field, int op, int value) {
        Rule<IBaseOperation>("{#OperateThisBuff, 'operation': {#SetBuffField, 'targetField': " + std::to_string(field) +
                             ", 'setOperator': " + std::to_string(op) + ", 'value': " + Int(value) + "}}")
            ->Execute(fight.context);
    };
    const IBuff& buff = *fight.context.TriggerredBuff;
    set(0, 1, -2);
    EXPECT_EQ(buff.Duration(), 3);
    set(1, 0, 7);
    set(1, 2, 3);
    EXPECT_EQ(buff.Level(), 1);
    set(4, 0, 9);
    set(4, 2, 0);  // a fault in the data
    EXPECT_EQ(buff.UserDefineVariable(), 0);
    set(3, 0, 9);  // no such field
    Rule<IBaseOperation>("{#OperateThisBuff, 'operation': {#ReplaceBuffTag, 'newTag': 17}}")->Execute(fight.context);
    EXPECT_TRUE(buff.HasTag(BuffTag::Taunt | BuffTag::Hidden));
    fight.context.TriggerredBuff = nullptr;
    set(0, 0, 9);
    EXPECT_EQ(buff.Duration(), 3);
}

TEST(Rules, OtherOperationsLeaveWorkForTheManager) {
    Fight fight;
    const auto run = [&](const std::string& operation) {
        Rule<IBaseOperation>("{#OperateCharacterGroup, 'group': " + kEnemies + ", 'operation': " + operation + "}")
            ->Execute(fight.context);
    };
    run("{#AddBuff, 'buffToAdd': {'BuffId': 'warm', 'LevelStack': 2}}");
    run("{#RemoveBuff, 'buffId': 'warm'}");
    run("{#AddCharacterCD, 'value': " + Int(-1) + "}");
    run("{#CastSkillSet, 'skillsetId': 'S1'}");  // which nobody has
    EXPECT_TRUE(fight.context.InternalActionFromBuff.empty());
    auto& queue = fight.context.CascadeTransitionsFromBuff;
    ASSERT_EQ(queue.size(), 9u);
    EXPECT_EQ(queue[1]->Target->AssetId(), "knight");
    EXPECT_EQ(queue[1]->Sender, nullptr);
    const auto& add = dynamic_cast<AddBuffTransition&>(*queue[0]);
    EXPECT_EQ(std::tuple(add.AddData.BuffId, add.AddData.LevelStack, add.WillTriggerAddOrStack),
              std::tuple("warm", 2, true));
    EXPECT_EQ(dynamic_cast<RemoveBuffTransition&>(*queue[3]).RemoveBuffId, "warm");
    EXPECT_EQ(dynamic_cast<ModifyCdTransition&>(*queue[6]).DiffValue, -1);
}

// ---- All rules -----------------------------------------------------------------------------------------------------

TEST(Rules, TellTheirMeaning) {
    const Rows conditions{
        {"{#RandomCondition, 'randBase': 10, 'lessThan': 3}", "3/10的機率"},
        {"{#AndConditions, 'cond1': {#AlwaysTrue}, 'cond2': {#Inverse, 'condition': {#AlwaysTrue}}}",
         "(AlwaysTrue)而且(Not(AlwaysTrue))"},
        {"{#IntCompare, 'left': {#RandomInt, 'randMax': 6}, 'op': 3, 'right': {#MultiplyFloat, 'left': " + Int(3) +
             ", 'ratio': 0.5}}",
         "_0到5的隨機整數_ <= 3 x 0.50"},
        {"{#IntCompare, 'left': " + Int(1) + ", 'op': 7}", "1<unknown>"},
        {"{#CharGroupCondition, 'group': {#PVEEnemyTeam, 'includeDead': true}, 'condition': " + kIsGold +
             ", 'everybody': true}",
         "[(PVE)所有敵人角色]全部人(的StoneType是Gold:)"},
        {"{#CharGroupCondition, 'group': {#SlicedCharGroup, 'group': " + kEnemies +
             ", 'count': 2, 'backward': true}, 'condition': {#HasBuff, 'buffId': 'warm'}}",
         "[(PVE)所有敵人角色中的倒數第1位起共2人]中任一人(擁有Buff:warm:)"},
        {"{#ThisSkillEffectTagContains, 'containsAll': 33}", "現在技能的屬性是Attack, Heal"},
        {"{#CharacterEqual, 'left': {#ThisBuffOwner}, 'right': {#EnemyAssignee, 'reference': {#ThisBuffOwner}}}",
         "BuffOwner 是敵方指定 "},
        {"{#IntCompare, 'left': {#SkillCasterPower}, 'right': {#IntBuffField, 'buff': {#ThisBuff}, 'targetField': 4}}",
         "_SkillCaster的FullPower_ == _這個Buff的UserDefined_"}};
    for (const Row& row : conditions) EXPECT_EQ(Rule<IConditionOfModel>(row.rule)->ToString(), row.answer);
}

TEST(Rules, ABuffTellsWhatItDoes) {
    const std::string give =
        "{'TargetField': {#OperateCharacter, 'character': {#ThisBuffOwner}, 'operation': {#AddBuff, "
        "'buffToAdd': {'BuffId': 'warm'}}}}";
    const std::string giveAll = "{'TargetField': {#OperateCharacterGroup, 'group': " + kFriends +
                                ", 'operation': {#AddBuff, 'buffToAdd': {'BuffId': 'sticky'}}}}";
    const std::string count =
        "{'TargetField': {#OperateThisBuff, 'operation': {#SetBuffField, 'targetField': 4, "
        "'setOperator': 1, 'value': " +
        Int(1) + "}}}";
    const auto buff = Authored<Buff>("{'_actionTable': {'OnBuffAdd': {'Actions': [{'Actions': [" + giveAll +
                                     "]}]}, 'OnBuffStack': {'Conditions': [{#AlwaysTrue}, {#AlwaysTrue}], 'Actions': "
                                     "[{'Actions': [" +
                                     give + ", " + count +
                                     "]}, {'Conditions': [{#AlwaysTrue}], "
                                     "'Actions': [" +
                                     count + "]}]}}}");
    EXPECT_EQ(BuffDescriptionHelper::GenerateTextDescription(buff.Actions()),
              "OnBuffStack: 當(AlwaysTrue)而且(AlwaysTrue): BuffOwner 得到Buff:warm:, 這個Buff的UserDefined += 1; "
              "當(AlwaysTrue): 這個Buff的UserDefined += 1\nOnBuffAdd: [(PVE)所有玩家角色]每人得到Buff:sticky:");
    EXPECT_EQ(buff.GetAllDependentBuffId({}), (std::set<std::string>{"sticky", "warm"}));
    EXPECT_EQ(buff.GetAllDependentBuffId({"warm"}), std::set<std::string>{"sticky"});
}

// Every class of an interface: an author who leaves children out gets no, 0 or nobody.
template <class Interface>
void ExpectNothingOfEmptyRules(const auto& input) {
    const KindTable& kinds = KindsOf(static_cast<const Interface*>(nullptr));
    for (const KindRow& row : kinds.rows) {
        const auto rule = Rule<Interface>("{#" + std::string(row.name) + "}");
        EXPECT_FALSE(rule->ToString().empty()) << row.name;
        EXPECT_EQ(kinds.ByNumber(row.number), row.alias ? nullptr : &row) << row.name;
        if constexpr (requires { rule->Execute(input); }) {
            rule->Execute(input);
        } else {
            const std::string answer = Answer(*rule, input);
            const bool isNothing = answer == "no" || answer == "0" || answer == "none" || answer.empty();
            EXPECT_TRUE(isNothing || row.name.starts_with("AlwaysTrue")) << row.name << " answers " << answer;
        }
    }
}

TEST(Rules, LackingChildrenNeverStopABattle) {
    Fight fight;
    ModelStatL2 nothing;
    const IBuff* noBuff = nullptr;
    const IBattleCharacter* nobody = nullptr;
    ExpectNothingOfEmptyRules<IConditionOfBuff>(noBuff);
    ExpectNothingOfEmptyRules<IConditionOfCharacter>(nobody);
    ExpectNothingOfEmptyRules<ISingleInteger>(nothing);
    ExpectNothingOfEmptyRules<ISingleIntegerOfBuff>(noBuff);
    ExpectNothingOfEmptyRules<ISingleIntegerOfCharacter>(nobody);
    ExpectNothingOfEmptyRules<IGroupedCharacter>(nothing);
    ExpectNothingOfEmptyRules<IGroupedBuff>(nothing);
    ExpectNothingOfEmptyRules<IGroupedInteger>(nothing);
    ExpectNothingOfEmptyRules<ISingleCharacter>(nothing);
    ExpectNothingOfEmptyRules<ISingleBuff>(nothing);
}

TEST(Rules, AreStoredByTheClassOfTheirPlace) {
    const auto stored = [](const auto& rule) { return WriteJson(rule); };
    EXPECT_EQ(stored(Rule<IConditionOfBuff>("{#IntCompareB, 'left': {#ConstanctInt, 'constant': 3}, 'op': 4}")),
              R"({"$type":"BattleModel.IntCompareB","left":{"$type":"BattleModel.ConstantIntB","constant":3},)"
              R"("op":4,"right":null})");
    EXPECT_EQ(stored(Rule<ISingleInteger>("{#ConstanctInt, 'constant': 3}")),
              R"({"$type":"BattleModel.ConstanctInt","constant":3})");
    EXPECT_EQ(
        stored(Rule<IConditionOfCharacter>("{#AndConditionsC, 'cond1': {#RandomCondition, 'randBase': 4, "
                                           "'lessThan': 1}, 'cond2': {#InverseC, 'condition': {#AlwaysTrue}}}")),
        R"({"$type":"BattleModel.AndConditionsC","cond1":{"$type":"BattleModel.RandomConditionC","randBase":4,)"
        R"("lessThan":1},"cond2":{"$type":"BattleModel.InverseC","condition":{"$type":"BattleModel.AlwaysTrueC"}}})");
    // Only the interface's own classes are built from data.
    EXPECT_THROW(Rule<IConditionOfModel>("{#ConstanctInt}"), Exception);
    EXPECT_THROW(Rule<ISingleInteger>("{#ConstantIntB}"), Exception);
    EXPECT_THROW(Rule<IConditionOfModel>("{#StonePanel}"), Exception);
}

}  // namespace
}  // namespace BattleModel
