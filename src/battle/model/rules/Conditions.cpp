#include "battle/model/rules/Conditions.h"

#include <algorithm>

namespace BattleModel {

bool HasConditionalBuff::Test(const IBattleCharacter* who) const {
    return who && !buffId.empty() && buffCondition && std::ranges::any_of(who->BuffList(), [&](const auto& buff) {
               return buff->ID() == buffId && buffCondition->Test(buff.get());
           });
}

bool CharacterInside::Test(const IModelStat& input) const {
    if (!Complete(left, group)) return false;
    const IBattleCharacter* wanted = left->Eval(input);
    return !group->Each(input, [&](const IBattleCharacter* member) { return member != wanted; });
}

bool CurrentTurnBelongsTo::Test(const IModelStat& input) const {
    const IBattleCharacter* picked = Complete(character) ? character->Eval(input) : nullptr;
    return picked &&
           input.CurrentTurn == (picked->Team() == BattleTeam::FRIEND ? BattleTurn::FriendTurn : BattleTurn::EnemyTurn);
}

bool CharGroupCondition::Test(const IModelStat& input) const {
    if (!Complete(group, condition)) return false;
    // The visit ends at the first member that decides.
    return group->Each(input, [&](const IBattleCharacter* member) { return condition->Test(member) == everybody; }) ==
           everybody;
}

#define IN_ALL_FORMS(Of, ending)                                                                  \
    Rule<Of::Condition, AlwaysTrueOf<Of>>("AlwaysTrue" ending, 1, "AlwaysTrue"),                  \
        Rule<Of::Condition, RandomConditionOf<Of>>("RandomCondition" ending, 2, "{1}/{0}的機率"), \
        Rule<Of::Condition, OrConditionsOf<Of>>("OrConditions" ending, 3, "({0})或是({1})"),      \
        Rule<Of::Condition, AndConditionsOf<Of>>("AndConditions" ending, 4, "({0})而且({1})"),    \
        Rule<Of::Condition, InverseOf<Of>>("Inverse" ending, 5, "Not({0})"),                      \
        Rule<Of::Condition, IntCompareOf<Of>>("IntCompare" ending, 6, "{0}{1}{2}")

const KindTable& KindsOf(const IConditionOfModel*) {
    using I = IConditionOfModel;
    static constexpr KindRow rows[] = {
        IN_ALL_FORMS(OfModel, ""),
        Rule<I, CharacterCondition>("CharacterCondition", 7, "{0}{1}"),
        Rule<I, CharGroupCondition>("CharGroupCondition", 8, "[{0}]全部人({1})|[{0}]中任一人({1})"),
        Rule<I, BuffCondition>("BuffCondition", 9, "{0}{1}"),
        Rule<I, CharacterEqual>("CharacterEqual", 10, "{0}是{1}"),
        Rule<I, CharacterInside>("CharacterInside", 11, "{0}在{1}裡面"),
        Rule<I, CurrentTurnBelongsTo>("CurrentTurnBelongsTo", 12, "現在是{0}的回合"),
        Rule<I, ThisSkillEffectTagContains>("ThisSkillEffectTagContains", 13, "現在技能的屬性是{0}"),
        Rule<I, ThisSkillSetIdEqual>("ThisSkillSetIdEqual", 14, "現在技能的ID是{0}"),
        Rule<I, CharacterHasBuff>("CharacterHasBuff", 15, "{0}擁有Buff:{1}:"),
    };
    static constexpr KindTable table{"IConditionOfModel", "BattleModel.", rows};
    return table;
}

const KindTable& KindsOf(const IConditionOfBuff*) {
    using I = IConditionOfBuff;
    static constexpr KindRow rows[] = {
        IN_ALL_FORMS(OfBuff, "B"),
        ReadAs<I, AlwaysTrueB>("AlwaysTrue"),
        ReadAs<I, RandomConditionB>("RandomCondition"),
    };
    static constexpr KindTable table{"IConditionOfBuff", "BattleModel.", rows};
    return table;
}

const KindTable& KindsOf(const IConditionOfCharacter*) {
    using I = IConditionOfCharacter;
    static constexpr KindRow rows[] = {
        IN_ALL_FORMS(OfCharacter, "C"),
        ReadAs<I, AlwaysTrueC>("AlwaysTrue"),
        ReadAs<I, RandomConditionC>("RandomCondition"),
        Rule<I, StoneTypeIs>("StoneTypeIs", 10, "的StoneType是{0}:"),
        Rule<I, AssetIdHasSubString>("AssetIdHasSubString", 11, "的ID包含子字串:{0}:"),
        Rule<I, HasBuff>("HasBuff", 12, "擁有Buff:{0}:"),
        Rule<I, HasConditionalBuff>("HasConditionalBuff", 13, "擁有Buff:{0}: 且該Buff滿足[{1}]"),
    };
    static constexpr KindTable table{"IConditionOfCharacter", "BattleModel.", rows};
    return table;
}

#undef IN_ALL_FORMS

}  // namespace BattleModel
