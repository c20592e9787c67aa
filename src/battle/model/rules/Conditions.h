#pragma once

// The tests of the rule language. Names ending in B ask about one buff, in C about one battler.

#include "battle/model/rules/CompareOperator.h"
#include "battle/model/rules/RuleTools.h"

namespace BattleModel {

// ---- In all three forms --------------------------------------------------------------------------------------------

template <class Of>
struct AlwaysTrueOf : Of::Condition {
    bool Test(Of::Input) const override { return true; }
};
using AlwaysTrue = AlwaysTrueOf<OfModel>;
using AlwaysTrueB = AlwaysTrueOf<OfBuff>;
using AlwaysTrueC = AlwaysTrueOf<OfCharacter>;

// `lessThan` chances out of `randBase`.
template <class Of>
struct RandomConditionOf : Of::Condition {
    std::int32_t randBase = 0, lessThan = 0;
    void Fields(FieldVisitor& v) override { v({"randBase", 1}, randBase), v({"lessThan", 2}, lessThan); }
    bool Test(Of::Input) const override { return DrawBelow(randBase) < lessThan; }
};
using RandomCondition = RandomConditionOf<OfModel>;
using RandomConditionB = RandomConditionOf<OfBuff>;
using RandomConditionC = RandomConditionOf<OfCharacter>;

template <class Of>
struct InverseOf : Of::Condition {
    Box<typename Of::Condition> condition;
    void Fields(FieldVisitor& v) override { v({"condition", 1}, condition); }
    bool Test(Of::Input input) const override { return Complete(condition) && !condition->Test(input); }
};
using Inverse = InverseOf<OfModel>;
using InverseB = InverseOf<OfBuff>;
using InverseC = InverseOf<OfCharacter>;

template <class Of>
struct AndConditionsOf : Of::Condition {
    Box<typename Of::Condition> cond1, cond2;
    void Fields(FieldVisitor& v) override { v({"cond1", 1}, cond1), v({"cond2", 2}, cond2); }
    bool Test(Of::Input input) const override {
        return Complete(cond1, cond2) && cond1->Test(input) && cond2->Test(input);
    }
};
using AndConditions = AndConditionsOf<OfModel>;
using AndConditionsB = AndConditionsOf<OfBuff>;
using AndConditionsC = AndConditionsOf<OfCharacter>;

template <class Of>
struct OrConditionsOf : Of::Condition {
    Box<typename Of::Condition> cond1, cond2;
    void Fields(FieldVisitor& v) override { v({"cond1", 1}, cond1), v({"cond2", 2}, cond2); }
    bool Test(Of::Input input) const override {
        return Complete(cond1, cond2) && (cond1->Test(input) || cond2->Test(input));
    }
};
using OrConditions = OrConditionsOf<OfModel>;
using OrConditionsB = OrConditionsOf<OfBuff>;
using OrConditionsC = OrConditionsOf<OfCharacter>;

template <class Of>
struct IntCompareOf : Of::Condition {
    Box<typename Of::Integer> left;
    NumericCompareOperator op{};
    Box<typename Of::Integer> right;

    IntCompareOf() = default;
    IntCompareOf(Box<typename Of::Integer> leftHandSide, NumericCompareOperator compareOp,
                 Box<typename Of::Integer> rightHandSide)
        : left(std::move(leftHandSide)), op(compareOp), right(std::move(rightHandSide)) {}
    void Fields(FieldVisitor& v) override { v({"left", 1}, left), v({"op", 2}, op), v({"right", 3}, right); }
    bool Test(Of::Input input) const override {
        if (!Complete(left, right)) return false;
        const auto p = left->Eval(input), q = right->Eval(input);
        return CompareOperatorHelper::Calc(op, p, q);
    }
};
using IntCompare = IntCompareOf<OfModel>;
using IntCompareB = IntCompareOf<OfBuff>;
using IntCompareC = IntCompareOf<OfCharacter>;

// ---- Of a battler --------------------------------------------------------------------------------------------------

struct AssetIdHasSubString : IConditionOfCharacter {
    std::string subString;
    void Fields(FieldVisitor& v) override { v({"subString", 1}, subString); }
    bool Test(const IBattleCharacter* who) const override {
        return who && !subString.empty() && who->AssetId().find(subString) != std::string::npos;
    }
};

struct HasBuff : IConditionOfCharacter {
    std::string buffId;
    void Fields(FieldVisitor& v) override { v({"buffId", 1}, buffId); }
    bool Test(const IBattleCharacter* who) const override { return HasBuffOfId(who, buffId); }
};

struct StoneTypeIs : IConditionOfCharacter {
    BattleModel::StoneType type{};
    void Fields(FieldVisitor& v) override { v({"type", 1}, type); }
    bool Test(const IBattleCharacter* who) const override { return who && who->StoneType() == type; }
};

// True for a battler with such a buff that also passes the test.
struct HasConditionalBuff : IConditionOfCharacter {
    std::string buffId;
    Box<IConditionOfBuff> buffCondition;
    void Fields(FieldVisitor& v) override { v({"buffId", 1}, buffId), v({"buffCondition", 2}, buffCondition); }
    bool Test(const IBattleCharacter* who) const override;
};

// ---- Of the battle's situation -------------------------------------------------------------------------------------

// Also true when both pick nobody.
struct CharacterEqual : IConditionOfModel {
    Box<ISingleCharacter> left, right;
    void Fields(FieldVisitor& v) override { v({"left", 1}, left), v({"right", 2}, right); }
    bool Test(const IModelStat& input) const override {
        if (!Complete(left, right)) return false;
        const IBattleCharacter* first = left->Eval(input);  // either may draw
        return first == right->Eval(input);
    }
};

struct CharacterInside : IConditionOfModel {
    Box<ISingleCharacter> left;
    Box<IGroupedCharacter> group;
    void Fields(FieldVisitor& v) override { v({"left", 1}, left), v({"group", 2}, group); }
    bool Test(const IModelStat& input) const override;
};

struct CurrentTurnBelongsTo : IConditionOfModel {
    Box<ISingleCharacter> character;
    void Fields(FieldVisitor& v) override { v({"character", 1}, character); }
    bool Test(const IModelStat& input) const override;
};

struct ThisSkillEffectTagContains : IConditionOfModel {
    SkillProperty containsAll{};
    void Fields(FieldVisitor& v) override { v({"containsAll", 1}, containsAll); }
    bool Test(const IModelStat& input) const override { return HasAll(input.EffectTag, containsAll); }
};

struct ThisSkillSetIdEqual : IConditionOfModel {
    std::string id;
    void Fields(FieldVisitor& v) override { v({"id", 1}, id); }
    bool Test(const IModelStat& input) const override { return !id.empty() && id == input.SkillsetId; }
};

struct CharacterHasBuff : IConditionOfModel {
    Box<ISingleCharacter> character;
    std::string buffId;
    void Fields(FieldVisitor& v) override { v({"character", 1}, character), v({"buffId", 2}, buffId); }
    bool Test(const IModelStat& input) const override {
        return Complete(character) && HasBuffOfId(character->Eval(input), buffId);
    }
};

struct CharacterCondition : IConditionOfModel {
    Box<ISingleCharacter> character;
    Box<IConditionOfCharacter> condition;
    void Fields(FieldVisitor& v) override { v({"character", 1}, character), v({"condition", 2}, condition); }
    bool Test(const IModelStat& input) const override {
        if (!Complete(character, condition)) return false;
        const IBattleCharacter* picked = character->Eval(input);
        return picked && condition->Test(picked);
    }
};

// Whether all members pass, or at least one.
struct CharGroupCondition : IConditionOfModel {
    Box<IGroupedCharacter> group;
    Box<IConditionOfCharacter> condition;
    bool everybody = false;

    CharGroupCondition() = default;
    CharGroupCondition(Box<IGroupedCharacter> characterGroup, Box<IConditionOfCharacter> groupCondition,
                       bool includeEverybody)
        : group(std::move(characterGroup)), condition(std::move(groupCondition)), everybody(includeEverybody) {}
    void Fields(FieldVisitor& v) override {
        v({"group", 1}, group), v({"condition", 2}, condition), v({"everybody", 3}, everybody);
    }
    bool Test(const IModelStat& input) const override;
};

struct BuffCondition : IConditionOfModel {
    Box<ISingleBuff> buff;
    Box<IConditionOfBuff> condition;
    void Fields(FieldVisitor& v) override { v({"buff", 1}, buff), v({"condition", 2}, condition); }
    bool Test(const IModelStat& input) const override {
        if (!Complete(buff, condition)) return false;
        const IBuff* picked = buff->Eval(input);
        return picked && condition->Test(picked);
    }
};

}  // namespace BattleModel
