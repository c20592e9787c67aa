#pragma once

// The verbs of the rule language: what a buff does when it acts. Numbers of the running calculation change at once;
// everything else is left in the context for the battle manager.

#include "battle/model/rules/RuleTools.h"

namespace BattleModel {

// ---- Of a buff's action --------------------------------------------------------------------------------------------

struct CharacterAddPower : IBaseOperation {
    Box<ISingleCharacter> character;
    Box<ISingleInteger> value;
    bool isPercent = false;
    void Fields(FieldVisitor& v) override {
        v({"character", 1}, character), v({"value", 2}, value), v({"isPercent", 3}, isPercent);
    }
    void Execute(IModelStat& data) const override;
    bool IsCalculatePowerOperation() const override { return true; }
};

struct CharacterGroupAddPower : IBaseOperation {
    Box<IGroupedCharacter> group;
    Box<ISingleInteger> value;
    bool isPercent = false;
    void Fields(FieldVisitor& v) override {
        v({"group", 1}, group), v({"value", 2}, value), v({"isPercent", 3}, isPercent);
    }
    void Execute(IModelStat& data) const override;
    bool IsCalculatePowerOperation() const override { return true; }
};

struct OperateThisBuff : IBaseOperation {
    Box<IOperationToBuff> operation;
    void Fields(FieldVisitor& v) override { v({"operation", 1}, operation); }
    void Execute(IModelStat& data) const override;
};

struct OperateCharacter : IBaseOperation {
    Box<ISingleCharacter> character;
    Box<IOperationToCharacter> operation;
    void Fields(FieldVisitor& v) override { v({"character", 1}, character), v({"operation", 2}, operation); }
    void Execute(IModelStat& data) const override;
};

struct OperateCharacterGroup : IBaseOperation {
    Box<IGroupedCharacter> group;
    Box<IOperationToCharacter> operation;
    void Fields(FieldVisitor& v) override { v({"group", 1}, group), v({"operation", 2}, operation); }
    void Execute(IModelStat& data) const override;
};

// Raises the effect being evaluated if it has any of the properties.
struct BonusEffectForSkillProperty : IBaseOperation {
    SkillProperty property{};
    Box<ISingleInteger> value;
    bool isPercent = false;
    void Fields(FieldVisitor& v) override {
        v({"property", 1}, property), v({"value", 2}, value), v({"isPercent", 3}, isPercent);
    }
    void Execute(IModelStat& data) const override;
};

// Raises the skill unit from the effect being evaluated on.
struct ExtraPowerForSkillEffect : IBaseOperation {
    Box<ISingleInteger> value;
    bool isPercent = false;
    void Fields(FieldVisitor& v) override { v({"value", 1}, value), v({"isPercent", 2}, isPercent); }
    void Execute(IModelStat& data) const override;
};

// ---- To a battler --------------------------------------------------------------------------------------------------

struct CastSkillSet : IOperationToCharacter {
    std::string skillsetId;
    bool resetCasterCD = false;
    void Fields(FieldVisitor& v) override { v({"skillsetId", 1}, skillsetId), v({"resetCasterCD", 2}, resetCasterCD); }
    void Execute(IModelStat& data, IBattleCharacter& target) const override;
};

struct AddBuff : IOperationToCharacter {
    AddBuffData buffToAdd;
    void Fields(FieldVisitor& v) override { v({"buffToAdd", 1}, buffToAdd); }
    void Execute(IModelStat& data, IBattleCharacter& target) const override;
};

struct RemoveBuff : IOperationToCharacter {
    std::string buffId;
    void Fields(FieldVisitor& v) override { v({"buffId", 1}, buffId); }
    void Execute(IModelStat& data, IBattleCharacter& target) const override;
};

struct AddCharacterCD : IOperationToCharacter {
    Box<ISingleInteger> value;
    void Fields(FieldVisitor& v) override { v({"value", 1}, value); }
    void Execute(IModelStat& data, IBattleCharacter& target) const override;
};

// ---- To a buff -----------------------------------------------------------------------------------------------------

struct SetBuffField : IOperationToBuff {
    BuffEnums::BuffIntergerField targetField{};
    BuffEnums::SetterOp setOperator{};
    Box<ISingleInteger> value;
    void Fields(FieldVisitor& v) override {
        v({"targetField", 1}, targetField), v({"setOperator", 2}, setOperator), v({"value", 3}, value);
    }
    void Execute(IModelStat& data, IBuff* targetBuff) const override;
};

struct ReplaceBuffTag : IOperationToBuff {
    BuffTag newTag{};
    void Fields(FieldVisitor& v) override { v({"newTag", 1}, newTag); }
    void Execute(IModelStat& data, IBuff* targetBuff) const override;
};

}  // namespace BattleModel
