#pragma once

// The kinds of skills that assistants lend.

#include <map>

#include "battle/model/core/AssistantSkill.h"
#include "battle/model/core/SkillSet.h"
#include "battle/model/stones/StoneAction.h"
#include "battle/model/targets/TargetPicks.h"

namespace BattleModel {

// Has the hero cast a skill set.
class AssistantActiveCastSkill : public AssistantSkill {
public:
    SkillSet Skill;

    void Fields(FieldVisitor& v) override;
    bool CanGetTargetPreview() const override { return true; }

protected:
    bool CastImplement() override;
};

// Changes stones on the board: those that the player chose, or such as pass the action's filter.
class AssistantActiveStoneSkill : public AssistantSkill {
public:
    AssistantStoneAction Action;

    void Fields(FieldVisitor& v) override;
    bool NeedStoneSelection() const override { return Action.Selection == AssistantStoneAction::Method::PlayerSelect; }
    bool SetStoneSelection(std::shared_ptr<AssistantStoneAction> selection) override;
    std::shared_ptr<AssistantStoneAction> GetStoneActionClone() const override { return Action.Clone(); }

protected:
    bool CastImplement() override;

private:
    std::shared_ptr<AssistantStoneAction> _stoneAction;
};

class AssistantPassiveSkill : public AssistantSkill {
public:
    bool CanCast() const override { return false; }
    bool IsPassive() const override { return true; }
};

// Of a hero who has none to lend: he watches, and says so when he is asked.
class AssistantWithoutSkill : public AssistantPassiveSkill {
public:
    bool IsAvailable() const override { return false; }
};

class AssistantPassiveSupportSkill : public AssistantPassiveSkill {
public:
    BattleModel::TargetSelector TargetSelector;

    void Fields(FieldVisitor& v) override;
    bool CanGetTargetPreview() const override { return true; }
    TargetList GetTargets() const;
};

// Puts a buff on its targets when the battle starts.
class AssistantPassiveBuffSkill : public AssistantPassiveSupportSkill {
public:
    AddBuffData BuffData;

    void Fields(FieldVisitor& v) override;
    void OnBattleStartTakeEffect() override;
};

// The following three are authored and shown, but have no effect in a battle.

class AssistantPassiveBringShieldToNextSkill : public AssistantPassiveSupportSkill {
public:
    int Value = 50;
    bool IsRate = true;
    std::string Now = "Not Implemented YET.";

    void Fields(FieldVisitor& v) override;
};

class AssistantPassiveHealAfterBattleEndSkill : public AssistantPassiveSupportSkill {};

class AssistantPassiveBonusEffect : public AssistantPassiveSkill {
public:
    enum class BonusType : std::int32_t { PlayerExp = 0, FreeExp = 1, GoldDrop = 4, ItemDrop = 8 };
    friend const EnumTable& NamesOf(BonusType);

    std::map<BonusType, int> BonusTable;

    void Fields(FieldVisitor& v) override;
};

}  // namespace BattleModel
