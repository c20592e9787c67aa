#pragma once

// What the rule classes share.

#include "battle/model/buffs/Buff.h"
#include "battle/model/core/IBattleManager.h"
#include "battle/model/core/ModelStat.h"
#include "battle/model/rules/RuleInterfaces.h"

namespace BattleModel {

// The three things that a rule may be asked about. Rules that exist for all of them are templates over these.
struct OfModel {
    using Input = const IModelStat&;
    using Condition = IConditionOfModel;
    using Integer = ISingleInteger;
};
struct OfBuff {
    using Input = const IBuff*;
    using Condition = IConditionOfBuff;
    using Integer = ISingleIntegerOfBuff;
};
struct OfCharacter {
    using Input = const IBattleCharacter*;
    using Condition = IConditionOfCharacter;
    using Integer = ISingleIntegerOfCharacter;
};

// Authored data never stops a battle: a fault is logged, and the rule answers false, 0 or none.
void LogRuleFault(std::string_view text);

// Whether all children of a rule are there.
template <class... I>
bool Complete(const Box<I>&... children) {
    if ((children && ...)) [[likely]]
        return true;
    LogRuleFault("a child is missing");
    return false;
}

// One draw of the battles' chance, from 0 up to but without the end. It is also spent when the end is 0.
std::int32_t DrawBelow(std::int32_t end);

// The low 32 bits, as sums and products wrap.
constexpr std::int32_t Wrapped(std::int64_t value) { return static_cast<std::int32_t>(value); }

// 0 by 0.
std::int32_t Remainder(std::int32_t value, std::int32_t divisor);

inline bool HasBuffOfId(const IBattleCharacter* character, std::string_view buffId) {
    return character && !buffId.empty() && character->GetBuff(buffId);
}

namespace BuffValueHelpers {
// 0 without a buff or battler, and for an unknown field.
std::int32_t BuffFieldGetter(const IBuff* buff, BuffEnums::BuffIntergerField field);
std::int32_t CharacterFieldGetter(const IBattleCharacter* character, BuffEnums::CharacterIntegerField field);
// The number times a ratio, and times the buff's level with a ratio of its own unless that is 0.
Box<ISingleInteger> ConvertIntgerWithRatio(Box<ISingleInteger> orig, float ratio, float levelRatio);
}  // namespace BuffValueHelpers

// Rows of the interfaces' tables.
template <class Interface, class T>
constexpr KindRow Rule(std::string_view name, int number, std::string_view text) {
    KindRow row = KindOf<Interface, T>(name, number);
    row.text = text;
    return row;
}
template <class Interface, class T>
constexpr KindRow ReadAs(std::string_view name) {
    return KindOf<Interface, T>(name, 0, true);
}

}  // namespace BattleModel
