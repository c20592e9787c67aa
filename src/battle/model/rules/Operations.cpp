#include "battle/model/rules/Operations.h"

#include "battle/model/buffs/Transitions.h"
#include "battle/model/core/BattleActions.h"
#include "battle/model/rules/Integers.h"

namespace BattleModel {
namespace {

void Add(std::int32_t& number, std::int32_t value) { number = Sum(number, value); }

void AddPower(IBattleCharacter& who, const ISingleInteger& value, bool isPercent, const IModelStat& data) {
    if (std::int32_t* bonus = isPercent ? who.PowerBonusRate() : who.PowerBonus()) Add(*bonus, value.Eval(data));
}

void Queue(IModelStat& data, IBattleCharacter& target, auto transition) {
    transition.Target = target.shared_from_this();
    data.CascadeTransitionsFromBuff.push_back(std::make_unique<decltype(transition)>(std::move(transition)));
}

void SetField(IBuff& buff, BuffEnums::BuffIntergerField field, std::int32_t value) {
    switch (field) {
        using enum BuffEnums::BuffIntergerField;
        case Duration: buff.SetDuration(value); break;
        case Level: buff.SetLevel(value); break;
        case CoolDown: buff.SetCountDown(value); break;
        case UserDefined: buff.SetUserDefineVariable(value); break;
    }
}

std::int32_t Combined(std::int32_t field, BuffEnums::SetterOp op, std::int32_t value) {
    switch (op) {
        using enum BuffEnums::SetterOp;
        case Overwrite: return value;
        case Plus: return Sum(field, value);
        case Module: return Remainder(field, value);
    }
    return field;
}

}  // namespace

void CharacterAddPower::Execute(IModelStat& data) const {
    if (!Complete(character, value)) return;
    if (IBattleCharacter* who = character->Eval(data)) AddPower(*who, *value, isPercent, data);
}

void CharacterGroupAddPower::Execute(IModelStat& data) const {
    if (!Complete(group, value)) return;
    group->Each(data, [&](IBattleCharacter* who) { return AddPower(*who, *value, isPercent, data), true; });
}

void OperateThisBuff::Execute(IModelStat& data) const {
    if (Complete(operation) && data.TriggerredBuff) operation->Execute(data, data.TriggerredBuff);
}

void OperateCharacter::Execute(IModelStat& data) const {
    if (!Complete(character, operation)) return;
    if (IBattleCharacter* who = character->Eval(data)) operation->Execute(data, *who);
}

void OperateCharacterGroup::Execute(IModelStat& data) const {
    if (!Complete(group, operation)) return;
    group->Each(data, [&](IBattleCharacter* who) { return operation->Execute(data, *who), true; });
}

void BonusEffectForSkillProperty::Execute(IModelStat& data) const {
    SkillEffectModifier* effect = data.FinalEffectModifier;
    if (!effect || !HasAny(data.EffectTag, property) || !Complete(value)) return;
    Add(isPercent ? effect->BonusEffectPercent : effect->BonusEffect, value->Eval(data));
}

void ExtraPowerForSkillEffect::Execute(IModelStat& data) const {
    SkillPowerModifier* power = data.SkillPowerModifer;
    if (!data.FinalEffectModifier || !power || !Complete(value)) return;
    Add(isPercent ? power->ExtraPowerPercent : power->ExtraPower, value->Eval(data));
}

void CastSkillSet::Execute(IModelStat& data, IBattleCharacter& target) const {
    SkillSet* skillSet = target.GetSkillSet(skillsetId);
    if (!skillSet) return;
    data.InternalActionFromBuff.push_back(
        std::make_unique<CastSkillSetBattleAction>(target.shared_from_this(), skillSet, 0, resetCasterCD));
}

void AddBuff::Execute(IModelStat& data, IBattleCharacter& target) const {
    AddBuffTransition transition;
    transition.AddData = buffToAdd;
    transition.WillTriggerAddOrStack = true;
    Queue(data, target, std::move(transition));
}

void RemoveBuff::Execute(IModelStat& data, IBattleCharacter& target) const {
    RemoveBuffTransition transition;
    transition.RemoveBuffId = buffId;
    Queue(data, target, std::move(transition));
}

void AddCharacterCD::Execute(IModelStat& data, IBattleCharacter& target) const {
    if (!Complete(value)) return;
    ModifyCdTransition transition;
    transition.DiffValue = value->Eval(data);
    Queue(data, target, std::move(transition));
}

void SetBuffField::Execute(IModelStat& data, IBuff* targetBuff) const {
    if (!Complete(value)) return;
    const std::int32_t before = BuffValueHelpers::BuffFieldGetter(targetBuff, targetField);
    const std::int32_t after = Combined(before, setOperator, value->Eval(data));
    if (targetBuff) SetField(*targetBuff, targetField, after);
}

void ReplaceBuffTag::Execute(IModelStat&, IBuff* targetBuff) const {
    if (targetBuff) targetBuff->ReplaceTag(newTag);
}

const KindTable& KindsOf(const IBaseOperation*) {
    using I = IBaseOperation;
    static constexpr KindRow rows[] = {
        Rule<I, CharacterAddPower>("CharacterAddPower", 1, "{0}的攻擊力增加{1}%|{0}的攻擊力增加{1}"),
        Rule<I, CharacterGroupAddPower>("CharacterGroupAddPower", 2, "[{0}]的攻擊力增加{1}%|[{0}]的攻擊力增加{1}"),
        Rule<I, OperateThisBuff>("OperateThisBuff", 3, "這個Buff{0}"),
        Rule<I, OperateCharacter>("OperateCharacter", 4, "{0}{1}"),
        Rule<I, OperateCharacterGroup>("OperateCharacterGroup", 5, "[{0}]每人{1}"),
        Rule<I, BonusEffectForSkillProperty>("BonusEffectForSkillProperty", 6,
                                             "屬性為{0}的技能效果增加{1}%|屬性為{0}的技能效果增加{1}"),
        Rule<I, ExtraPowerForSkillEffect>("ExtraPowerForSkillEffect", 7, "技能的威力增加{0}%|技能的威力增加{0}"),
    };
    static constexpr KindTable table{"IBaseOperation", "BattleModel.", rows};
    return table;
}

const KindTable& KindsOf(const IOperationToCharacter*) {
    using I = IOperationToCharacter;
    static constexpr KindRow rows[] = {
        Rule<I, CastSkillSet>("CastSkillSet", 1, "施放技能:{0}:"),
        Rule<I, AddBuff>("AddBuff", 2, "得到Buff:{0}:"),
        Rule<I, RemoveBuff>("RemoveBuff", 3, "失去Buff:{0}:"),
        Rule<I, AddCharacterCD>("AddCharacterCD", 4, "的冷卻增加{0}"),
    };
    static constexpr KindTable table{"IOperationToCharacter", "BattleModel.", rows};
    return table;
}

const KindTable& KindsOf(const IOperationToBuff*) {
    using I = IOperationToBuff;
    static constexpr KindRow rows[] = {
        Rule<I, SetBuffField>("SetBuffField", 1, "的{0} {1} {2}"),
        Rule<I, ReplaceBuffTag>("ReplaceBuffTag", 2, "的標記換成{0}"),
    };
    static constexpr KindTable table{"IOperationToBuff", "BattleModel.", rows};
    return table;
}

}  // namespace BattleModel
