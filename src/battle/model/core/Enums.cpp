#include "battle/model/core/Enums.h"

#include "engine/data/EnumNames.h"

namespace BattleModel {

ENUM_NAMES(BattleTeam, Number, FRIEND, ENEMY, LEFT, RIGHT)
ENUM_NAMES(StoneType, Number, None, Gold, Black, White)
ENUM_NAMES(SkillProperty, Flags, Attack, Defend, Special, NormalDamage, BreakArmor, Heal, GainArmor, AddBuff, Summon,
           StoneAction, ChangeCD, DismissArmor, RemoveBuff)
ENUM_NAMES(SkillIcon, Flags, Damage, BreakArmor, TrueDamage, Heal, GainArmor, Buff, Debuff)
ENUM_NAMES(BuffActiveTiming, Number, OnTurnBegin, OnTurnEnd, OnEachSkillSetStart, OnEachSkillSetEnd, OnCalculatePower,
           OnEachSkill, OnEachSkillTarget, OnEachSkillTargetEffect, OnBuffStack, OnBuffAdd, OnBuffFinish,
           BeforeAnyoneDie, AfterAnyoneRevive)
ENUM_NAMES(BuffTag, Flags, Hidden, NotRemoveAfterBattle, NotRemoveWhenDie, TriggerOncePerTurn, Taunt,
           TriggerMaxLeveLTimesPerTurn, Forever, Undead, Redirect, DoNotAddBackOnRevive, StackIndependent, ChangeIdle,
           DoNotDisplayHit)
ENUM_NAMES(NumericCompareOperator, Number, Equal, Less, Greater, LessOrEqual, GreaterOrEqual, NotEqual)

namespace BuffEnums {

ENUM_NAMES(CharacterIntegerField, Number, HP, MaxHP, HpPercent, InverseHpPercent, Armor, MaxArmor, ArmorPercent,
           InverseArmorPercent, BasePower, FullPower, EnemyRank)
ENUM_NAMES(BuffIntergerField, Number, Duration, Level, CoolDown, UserDefined)
ENUM_NAMES(SetterOp, Number, Overwrite, Plus, Module)

}  // namespace BuffEnums

}  // namespace BattleModel
