#include "battle/model/core/Enums.h"

namespace BattleModel {
namespace {

template <class E>
constexpr EnumName Row(E value, std::string_view name) {
    return {static_cast<std::int64_t>(value), name};
}

}  // namespace

#define NAMES(Enum, form, ...)                                \
    const EnumTable& NamesOf(Enum) {                          \
        using enum Enum;                                      \
        static constexpr EnumName names[] = {__VA_ARGS__};    \
        static constexpr EnumTable table{#Enum, form, names}; \
        return table;                                         \
    }
#define N(name) Row(name, #name)

NAMES(BattleTeam, EnumForm::Number, N(FRIEND), N(ENEMY), N(LEFT), N(RIGHT))
NAMES(BattleTurn, EnumForm::Number, N(EnemyTurn), N(FriendTurn), N(None))
NAMES(StoneType, EnumForm::Number, N(None), N(Gold), N(Black), N(White))
NAMES(SkillProperty, EnumForm::Flags, N(Attack), N(Defend), N(Special), N(NormalDamage), N(BreakArmor), N(Heal),
      N(GainArmor), N(AddBuff), N(Summon), N(StoneAction), N(ChangeCD), N(DismissArmor), N(RemoveBuff))
NAMES(SkillIcon, EnumForm::Flags, N(Damage), N(BreakArmor), N(TrueDamage), N(Heal), N(GainArmor), N(Buff), N(Debuff))
NAMES(BuffActiveTiming, EnumForm::Number, N(OnTurnBegin), N(OnTurnEnd), N(OnEachSkillSetStart), N(OnEachSkillSetEnd),
      N(OnCalculatePower), N(OnEachSkill), N(OnEachSkillTarget), N(OnEachSkillTargetEffect), N(OnBuffStack),
      N(OnBuffAdd), N(OnBuffFinish), N(BeforeAnyoneDie), N(AfterAnyoneRevive))
NAMES(BuffTag, EnumForm::Flags, N(Hidden), N(NotRemoveAfterBattle), N(NotRemoveWhenDie), N(TriggerOncePerTurn),
      N(Taunt), N(TriggerMaxLeveLTimesPerTurn), N(Forever), N(Undead), N(Redirect), N(DoNotAddBackOnRevive),
      N(StackIndependent), N(ChangeIdle), N(DoNotDisplayHit))
NAMES(NumericCompareOperator, EnumForm::Number, N(Equal), N(Less), N(Greater), N(LessOrEqual), N(GreaterOrEqual),
      N(NotEqual))

namespace BuffEnums {

NAMES(CharacterIntegerField, EnumForm::Number, N(HP), N(MaxHP), N(HpPercent), N(InverseHpPercent), N(Armor),
      N(MaxArmor), N(ArmorPercent), N(InverseArmorPercent), N(BasePower), N(FullPower), N(EnemyRank))
NAMES(BuffIntergerField, EnumForm::Number, N(Duration), N(Level), N(CoolDown), N(UserDefined))
NAMES(SetterOp, EnumForm::Number, N(Overwrite), N(Plus), N(Module))

}  // namespace BuffEnums

#undef N
#undef NAMES

}  // namespace BattleModel
