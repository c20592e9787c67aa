#pragma once

#include <functional>
#include <memory>
#include <string>

#include "battle/model/core/IBattleCharacter.h"

namespace BattleModel {

class AssistantStoneAction;
class IBattleManager;

// One step that the battle manager runs in its turn. Actions may queue further ones.
struct BattleAction {
    virtual ~BattleAction() = default;
    virtual void Execute(IBattleManager& manager) = 0;
    // Whether it still runs when too many follow-up actions are waiting.
    virtual bool IsIndispensable() const { return false; }
};

struct CastSkillSetBattleAction final : BattleAction {
    BattlerPtr Caster;
    SkillSet* WhichSkillset = nullptr;  // the caster's own; none does nothing
    int SuggestedTarget = 0;
    bool ResetCasterCD = true;

    CastSkillSetBattleAction() = default;
    CastSkillSetBattleAction(BattlerPtr caster, SkillSet* skillSet, int target, bool resetCasterCD)
        : Caster(std::move(caster)), WhichSkillset(skillSet), SuggestedTarget(target), ResetCasterCD(resetCasterCD) {}
    void Execute(IBattleManager& manager) override;
};

struct DirectSkillSetCastBattleAction final : BattleAction {
    BattlerPtr skillSetCaster;
    std::string skillSetId;
    int skillSetTargetIndex = 0;

    DirectSkillSetCastBattleAction(BattlerPtr caster, std::string id, int targetIndex)
        : skillSetCaster(std::move(caster)), skillSetId(std::move(id)), skillSetTargetIndex(targetIndex) {}
    void Execute(IBattleManager& manager) override;
};

struct CastAssistantSkillBattleAction final : BattleAction {
    CastAssistantSkillBattleAction(int assistantIndex, std::shared_ptr<AssistantStoneAction> stoneAction)
        : _assistantIndex(assistantIndex), _stoneAction(std::move(stoneAction)) {}
    void Execute(IBattleManager& manager) override;

private:
    int _assistantIndex;
    std::shared_ptr<AssistantStoneAction> _stoneAction;
};

// Follow-up work of the manager itself: a death that waits for the end of the action.
struct InternalDelegateBattleAction final : BattleAction {
    std::function<void()> action;

    explicit InternalDelegateBattleAction(std::function<void()> work) : action(std::move(work)) {}
    void Execute(IBattleManager&) override { action(); }
    bool IsIndispensable() const override { return true; }
};

}  // namespace BattleModel
