#pragma once

#include <vector>

#include "battle/model/buffs/SkillEffects.h"
#include "battle/model/rules/RuleInterfaces.h"

namespace BattleModel {

// One step of a skill: whom it hits, and what it does to each.
struct SkillUnit {
    bool IsMultiple = false;  // hits a group instead of one battler
    bool CanBeEmpty = false;  // the skill goes on when nobody is found
    Box<ISingleCharacter> singleTarget;
    Box<IGroupedCharacter> multiTargets;
    std::vector<Box<BaseSkillEffect>> skillEffects;

    void Fields(FieldVisitor& v);
    void OnRestored();
    void GetTargets(const IModelStat& modelStat, std::vector<IBattleCharacter*>& targets) const;
};

class IBattleSkill {
public:
    virtual ~IBattleSkill() = default;
    // None, and a line in the log, past the last one.
    virtual const SkillUnit* GetSkillUnit(int index) const = 0;
    virtual int SkillUnitCount() const = 0;
};

class BattleSkill final : public IBattleSkill {
public:
    static constexpr RecordForm kForm = RecordForm::FirstMember;

    BattleSkill();  // with one unit, which hits the caster
    explicit BattleSkill(std::vector<SkillUnit> units) : _skillIdentifiers(std::move(units)) {}

    void Fields(FieldVisitor& v) { v("_skillIdentifiers", _skillIdentifiers); }
    const SkillUnit* GetSkillUnit(int index) const override;
    int SkillUnitCount() const override { return static_cast<int>(_skillIdentifiers.size()); }

private:
    std::vector<SkillUnit> _skillIdentifiers;
};

}  // namespace BattleModel
