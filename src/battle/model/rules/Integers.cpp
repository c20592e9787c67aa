#include "battle/model/rules/Integers.h"

#include <optional>

namespace BattleModel {
namespace {

template <class Group, class Member>
std::int32_t Count(const Group& group, const IModelStat& input) {
    std::int32_t count = 0;
    group.Each(input, [&](Member*) { return ++count, true; });
    return count;
}

std::int32_t Extreme(const IGroupedInteger& group, const IModelStat& input, const auto& better) {
    std::optional<std::int32_t> best;
    group.Each(input, [&](std::int32_t value) {
        if (!best || better(value, *best)) best = value;
        return true;
    });
    if (!best) LogRuleFault("the largest or smallest of no numbers");
    return best.value_or(0);
}

}  // namespace

std::int32_t CountOf(const IGroupedCharacter& group, const IModelStat& input) {
    return Count<IGroupedCharacter, IBattleCharacter>(group, input);
}
std::int32_t CountOf(const IGroupedBuff& group, const IModelStat& input) {
    return Count<IGroupedBuff, IBuff>(group, input);
}
std::int32_t SumOf(const IGroupedInteger& group, const IModelStat& input) {
    std::int32_t sum = 0;
    group.Each(input, [&](std::int32_t value) { return sum = Sum(sum, value), true; });
    return sum;
}
std::int32_t MaxOf(const IGroupedInteger& group, const IModelStat& input) {
    return Extreme(group, input, std::greater());
}
std::int32_t MinOf(const IGroupedInteger& group, const IModelStat& input) { return Extreme(group, input, std::less()); }

std::int32_t ThisBuffLevel::Eval(const IModelStat& input) const {
    if (input.TriggerredBuff) return input.TriggerredBuff->Level();
    LogRuleFault("the level of this buff, outside a buff");
    return 0;
}

std::int32_t SkillCasterPower::Eval(const IModelStat& input) const {
    if (!input.Caster) return 0;
    return basePower ? input.Caster->BasePower() : input.Caster->FullPower();
}

#define IN_ALL_FORMS(Of, constantName, ending)                                               \
    Rule<Of::Integer, ConstantIntOf<Of>>(constantName, 1, "{0}"),                            \
        Rule<Of::Integer, RandomIntOf<Of>>("RandomInt" ending, 2, "_0到{0-1}的隨機整數_"),   \
        Rule<Of::Integer, BinaryIntOf<Of, Sum>>("PlusInt" ending, 3, "{0} + {1}"),           \
        Rule<Of::Integer, BinaryIntOf<Of, Product>>("MultiplyInt" ending, 4, "{0} x {1}"),   \
        Rule<Of::Integer, BinaryIntOf<Of, Remainder>>("ModuleInt" ending, 5, "{0} Mod {1}"), \
        Rule<Of::Integer, MultiplyFloatOf<Of>>("MultiplyFloat" ending, 6, "{0} x {1}")

const KindTable& KindsOf(const ISingleInteger*) {
    using I = ISingleInteger;
    static constexpr KindRow rows[] = {
        IN_ALL_FORMS(OfModel, "ConstanctInt", ""),
        Rule<I, SumOfInts>("SumOfInts", 7, "_[{0}]的總合_"),
        Rule<I, MinOfInts>("MinOfInts", 8, "_[{0}]的最小值_"),
        Rule<I, MaxOfInts>("MaxOfInts", 9, "_[{0}]的最大值_"),
        Rule<I, CountOfBuffGroup>("CountOfBuffGroup", 10, "_[{0}]的總數_"),
        Rule<I, CountOfCharGroup>("CountOfCharGroup", 11, "_[{0}]的人數_"),
        Rule<I, IntBuffField>("IntBuffField", 12, "_{0}的{1}_"),
        Rule<I, IntCharaterField>("IntCharaterField", 13, "_{0}的{1}_"),
        Rule<I, ThisBuffLevel>("ThisBuffLevel", 14, "_這個Buff的Level_"),
        Rule<I, SkillCasterPower>("SkillCasterPower", 15, "_SkillCaster的BasePower_|_SkillCaster的FullPower_"),
    };
    static constexpr KindTable table{"ISingleInteger", "BattleModel.", rows};
    return table;
}

const KindTable& KindsOf(const ISingleIntegerOfBuff*) {
    using I = ISingleIntegerOfBuff;
    static constexpr KindRow rows[] = {
        IN_ALL_FORMS(OfBuff, "ConstantIntB", "B"),
        Rule<I, IntFieldB>("IntFieldB", 7, "{0}"),
        ReadAs<I, ConstantIntB>("ConstanctInt"),
        ReadAs<I, RandomIntB>("RandomInt"),
    };
    static constexpr KindTable table{"ISingleIntegerOfBuff", "BattleModel.", rows};
    return table;
}

const KindTable& KindsOf(const ISingleIntegerOfCharacter*) {
    using I = ISingleIntegerOfCharacter;
    static constexpr KindRow rows[] = {
        IN_ALL_FORMS(OfCharacter, "ConstantIntC", "C"),
        Rule<I, IntFieldC>("IntFieldC", 7, "{0}"),
        ReadAs<I, ConstantIntC>("ConstanctInt"),
        ReadAs<I, RandomIntC>("RandomInt"),
    };
    static constexpr KindTable table{"ISingleIntegerOfCharacter", "BattleModel.", rows};
    return table;
}

#undef IN_ALL_FORMS

const KindTable& KindsOf(const IGroupedInteger*) {
    using I = IGroupedInteger;
    static constexpr KindRow rows[] = {
        Rule<I, IntsOnBuffGroup>("IntsOnBuffGroup", 1, "_[{0}]的{1}_"),
        Rule<I, IntsOnCharGroup>("IntsOnCharGroup", 2, "_[{0}]的{1}_"),
    };
    static constexpr KindTable table{"IGroupedInteger", "BattleModel.", rows};
    return table;
}

}  // namespace BattleModel
