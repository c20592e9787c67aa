#pragma once

// The enumerations that the rules of battle share. All are stored as numbers.

#include <cstdint>

#include "battle/model/core/StoneType.h"
#include "engine/data/Fields.h"

namespace BattleModel {

using namespace Engine;

enum class BattleTeam : std::int32_t { FRIEND = 0, ENEMY = 1, LEFT = FRIEND, RIGHT = ENEMY };

enum class BattleTurn : std::int32_t { EnemyTurn = 0, FriendTurn = 1, None = 4 };

// What a skill effect is, as a sum of bits.
enum class SkillProperty : std::int32_t {
    None = 0,
    Attack = 1,
    Defend = 2,
    Special = 4,
    NormalDamage = 8,
    BreakArmor = 16,
    Heal = 32,
    GainArmor = 64,
    AddBuff = 128,
    Summon = 256,
    StoneAction = 512,
    ChangeCD = 1024,
    DismissArmor = 2048,
    RemoveBuff = 4096,
};

// What the player is shown of a skill beforehand, as a sum of bits.
enum class SkillIcon : std::int32_t {
    None = 0,
    Damage = 1,
    BreakArmor = 2,
    TrueDamage = 4,
    Heal = 8,
    GainArmor = 16,
    Buff = 32,
    Debuff = 64,
};

// The moments at which buffs act. A buff has at most one entry for each.
enum class BuffActiveTiming : std::int32_t {
    OnTurnBegin = 1,
    OnTurnEnd = 2,
    OnEachSkillSetStart = 4,
    OnEachSkillSetEnd = 8,
    OnCalculatePower = 32,
    OnEachSkill = 64,
    OnEachSkillTarget = 256,
    OnEachSkillTargetEffect = 1024,
    OnBuffStack = 8192,
    OnBuffAdd = 16384,
    OnBuffFinish = 32768,
    BeforeAnyoneDie = 131072,
    AfterAnyoneRevive = 262144,
};

// Properties of a buff, as a sum of bits.
enum class BuffTag : std::int32_t {
    None = 0,
    Hidden = 1,
    NotRemoveAfterBattle = 2,
    NotRemoveWhenDie = 4,
    TriggerOncePerTurn = 8,
    Taunt = 16,
    TriggerMaxLeveLTimesPerTurn = 32,
    Forever = 64,
    Undead = 128,
    Redirect = 256,
    DoNotAddBackOnRevive = 512,
    StackIndependent = 1024,
    ChangeIdle = 2048,
    DoNotDisplayHit = 4096,
};

enum class NumericCompareOperator : std::int32_t {
    Equal = 0,
    Less = 1,
    Greater = 2,
    LessOrEqual = 3,
    GreaterOrEqual = 4,
    NotEqual = 5,
};

namespace BuffEnums {

enum class CharacterIntegerField : std::int32_t {
    HP = 0,
    MaxHP = 1,
    HpPercent = 2,
    InverseHpPercent = 3,
    Armor = 4,
    MaxArmor = 5,
    ArmorPercent = 6,
    InverseArmorPercent = 7,
    BasePower = 8,
    FullPower = 9,
    EnemyRank = 10,
};

enum class BuffIntergerField : std::int32_t { Duration = 0, Level = 1, CoolDown = 2, UserDefined = 4 };

enum class SetterOp : std::int32_t { Overwrite = 0, Plus = 1, Module = 2 };

const EnumTable& NamesOf(CharacterIntegerField);
const EnumTable& NamesOf(BuffIntergerField);
const EnumTable& NamesOf(SetterOp);

}  // namespace BuffEnums

const EnumTable& NamesOf(BattleTeam);
const EnumTable& NamesOf(SkillProperty);
const EnumTable& NamesOf(SkillIcon);
const EnumTable& NamesOf(BuffActiveTiming);
const EnumTable& NamesOf(BuffTag);
const EnumTable& NamesOf(NumericCompareOperator);

// Sets of flags.
template <class E>
concept FlagSet = std::is_same_v<E, SkillProperty> || std::is_same_v<E, SkillIcon> || std::is_same_v<E, BuffTag>;

template <FlagSet E>
constexpr E operator|(E a, E b) {
    return static_cast<E>(static_cast<std::int32_t>(a) | static_cast<std::int32_t>(b));
}
template <FlagSet E>
constexpr E& operator|=(E& a, E b) {
    return a = a | b;
}
template <FlagSet E>
constexpr bool HasAll(E set, E flags) {
    return (static_cast<std::int32_t>(set) & static_cast<std::int32_t>(flags)) == static_cast<std::int32_t>(flags);
}
template <FlagSet E>
constexpr bool HasAny(E set, E flags) {
    return (static_cast<std::int32_t>(set) & static_cast<std::int32_t>(flags)) != 0;
}

}  // namespace BattleModel
