#pragma once

// The numbers of the rule language. Names ending in B are taken of one buff, in C of one battler.

#include "battle/model/rules/RuleTools.h"

namespace BattleModel {

// ---- In all three forms --------------------------------------------------------------------------------------------

template <class Of>
struct ConstantIntOf : Of::Integer {
    std::int32_t constant = 0;

    ConstantIntOf() = default;
    explicit ConstantIntOf(std::int32_t value) : constant(value) {}
    void Fields(FieldVisitor& v) override { v({"constant", 1}, constant); }
    std::int32_t Eval(Of::Input) const override { return constant; }
};
using ConstanctInt = ConstantIntOf<OfModel>;
using ConstantIntB = ConstantIntOf<OfBuff>;
using ConstantIntC = ConstantIntOf<OfCharacter>;

template <class Of>
struct RandomIntOf : Of::Integer {
    std::int32_t randMax = 0;
    void Fields(FieldVisitor& v) override { v({"randMax", 1}, randMax); }
    std::int32_t Eval(Of::Input) const override { return DrawBelow(randMax); }
};
using RandomInt = RandomIntOf<OfModel>;
using RandomIntB = RandomIntOf<OfBuff>;
using RandomIntC = RandomIntOf<OfCharacter>;

// An operation on two numbers, the left one evaluated first.
template <class Of, std::int32_t (*Combine)(std::int32_t, std::int32_t)>
struct BinaryIntOf : Of::Integer {
    Box<typename Of::Integer> left, right;
    void Fields(FieldVisitor& v) override { v({"left", 1}, left), v({"right", 2}, right); }
    std::int32_t Eval(Of::Input input) const override {
        if (!Complete(left, right)) return 0;
        const auto p = left->Eval(input), q = right->Eval(input);
        return Combine(p, q);
    }
};
constexpr std::int32_t Sum(std::int32_t p, std::int32_t q) { return Wrapped(std::int64_t{p} + q); }
constexpr std::int32_t Product(std::int32_t p, std::int32_t q) { return Wrapped(std::int64_t{p} * q); }

using PlusInt = BinaryIntOf<OfModel, Sum>;
using PlusIntB = BinaryIntOf<OfBuff, Sum>;
using PlusIntC = BinaryIntOf<OfCharacter, Sum>;
using MultiplyInt = BinaryIntOf<OfModel, Product>;
using MultiplyIntB = BinaryIntOf<OfBuff, Product>;
using MultiplyIntC = BinaryIntOf<OfCharacter, Product>;
using ModuleInt = BinaryIntOf<OfModel, Remainder>;
using ModuleIntB = BinaryIntOf<OfBuff, Remainder>;
using ModuleIntC = BinaryIntOf<OfCharacter, Remainder>;

// Drops the fraction.
template <class Of>
struct MultiplyFloatOf : Of::Integer {
    Box<typename Of::Integer> left;
    float ratio = 0;
    void Fields(FieldVisitor& v) override { v({"left", 1}, left), v({"ratio", 2}, ratio); }
    std::int32_t Eval(Of::Input input) const override {
        return Complete(left) ? ToInt(static_cast<float>(left->Eval(input)) * ratio) : 0;
    }
};
using MultiplyFloat = MultiplyFloatOf<OfModel>;
using MultiplyFloatB = MultiplyFloatOf<OfBuff>;
using MultiplyFloatC = MultiplyFloatOf<OfCharacter>;

// ---- Of a buff or battler ------------------------------------------------------------------------------------------

struct IntFieldB : ISingleIntegerOfBuff {
    BuffEnums::BuffIntergerField targetField{};
    void Fields(FieldVisitor& v) override { v({"targetField", 1}, targetField); }
    std::int32_t Eval(const IBuff* buff) const override { return BuffValueHelpers::BuffFieldGetter(buff, targetField); }
};

struct IntFieldC : ISingleIntegerOfCharacter {
    BuffEnums::CharacterIntegerField targetField{};

    IntFieldC() = default;
    explicit IntFieldC(BuffEnums::CharacterIntegerField field) : targetField(field) {}
    void Fields(FieldVisitor& v) override { v({"targetField", 1}, targetField); }
    std::int32_t Eval(const IBattleCharacter* who) const override {
        return BuffValueHelpers::CharacterFieldGetter(who, targetField);
    }
};

// ---- Of the battle's situation -------------------------------------------------------------------------------------

struct IntBuffField : ISingleInteger {
    Box<ISingleBuff> buff;
    BuffEnums::BuffIntergerField targetField{};
    void Fields(FieldVisitor& v) override { v({"buff", 1}, buff), v({"targetField", 2}, targetField); }
    std::int32_t Eval(const IModelStat& input) const override {
        return Complete(buff) ? BuffValueHelpers::BuffFieldGetter(buff->Eval(input), targetField) : 0;
    }
};

struct IntCharaterField : ISingleInteger {
    Box<ISingleCharacter> character;
    BuffEnums::CharacterIntegerField targetField{};
    void Fields(FieldVisitor& v) override { v({"character", 1}, character), v({"targetField", 2}, targetField); }
    std::int32_t Eval(const IModelStat& input) const override {
        return Complete(character) ? BuffValueHelpers::CharacterFieldGetter(character->Eval(input), targetField) : 0;
    }
};

struct ThisBuffLevel : ISingleInteger {
    std::int32_t Eval(const IModelStat& input) const override;
};

// 0 without a caster.
struct SkillCasterPower : ISingleInteger {
    bool basePower = false;
    void Fields(FieldVisitor& v) override { v({"basePower", 1}, basePower); }
    std::int32_t Eval(const IModelStat& input) const override;
};

// What a group comes down to.
template <class Group, std::int32_t (*Reduce)(const Group&, const IModelStat&)>
struct IntOfGroup : ISingleInteger {
    Box<Group> group;
    void Fields(FieldVisitor& v) override { v({"group", 1}, group); }
    std::int32_t Eval(const IModelStat& input) const override { return Complete(group) ? Reduce(*group, input) : 0; }
};
std::int32_t CountOf(const IGroupedCharacter& group, const IModelStat& input);
std::int32_t CountOf(const IGroupedBuff& group, const IModelStat& input);
std::int32_t SumOf(const IGroupedInteger& group, const IModelStat& input);
std::int32_t MaxOf(const IGroupedInteger& group, const IModelStat& input);
std::int32_t MinOf(const IGroupedInteger& group, const IModelStat& input);

using CountOfCharGroup = IntOfGroup<IGroupedCharacter, CountOf>;
using CountOfBuffGroup = IntOfGroup<IGroupedBuff, CountOf>;
using SumOfInts = IntOfGroup<IGroupedInteger, SumOf>;
using MaxOfInts = IntOfGroup<IGroupedInteger, MaxOf>;
using MinOfInts = IntOfGroup<IGroupedInteger, MinOf>;

// ---- Groups of numbers ---------------------------------------------------------------------------------------------

struct IntsOnBuffGroup : IGroupedInteger {
    Box<IGroupedBuff> group;
    BuffEnums::BuffIntergerField targetField{};
    void Fields(FieldVisitor& v) override { v({"group", 1}, group), v({"targetField", 2}, targetField); }
    bool Each(const IModelStat& input, Visit<std::int32_t> visit) const override {
        return !Complete(group) || group->Each(input, [&](const IBuff* buff) {
            return visit(BuffValueHelpers::BuffFieldGetter(buff, targetField));
        });
    }
};

struct IntsOnCharGroup : IGroupedInteger {
    Box<IGroupedCharacter> group;
    BuffEnums::CharacterIntegerField targetField{};
    void Fields(FieldVisitor& v) override { v({"group", 1}, group), v({"targetField", 2}, targetField); }
    bool Each(const IModelStat& input, Visit<std::int32_t> visit) const override {
        return !Complete(group) || group->Each(input, [&](const IBattleCharacter* who) {
            return visit(BuffValueHelpers::CharacterFieldGetter(who, targetField));
        });
    }
};

}  // namespace BattleModel
