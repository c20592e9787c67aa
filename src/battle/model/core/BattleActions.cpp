/*
 * Carries out queued steps by handing them back to the battle manager, which does the real work. A
 * cast by id is looked up only when its turn comes, and is then queued as a further action.
 */
#include "battle/model/core/BattleActions.h"

#include "battle/model/core/IBattleManager.h"

namespace BattleModel {

void CastSkillSetBattleAction::Execute(IBattleManager& manager) {
    if (WhichSkillset) manager.ExecuteSkillSet(Caster, *WhichSkillset, SuggestedTarget, ResetCasterCD);
}

void DirectSkillSetCastBattleAction::Execute(IBattleManager& manager) {
    SkillSet* skillSet = skillSetCaster->GetSkillSet(skillSetId);
    manager.EnqueueCastSkillBattleAction(skillSetCaster, skillSet, skillSetTargetIndex, true);
}

void CastAssistantSkillBattleAction::Execute(IBattleManager& manager) {
    // The selection must be in place before the cast that reads it.
    if (manager.IsNeedStoneSelection(_assistantIndex)) manager.SetStoneSelection(_assistantIndex, _stoneAction);
    manager.CastAssistantSkill(_assistantIndex);
}

}  // namespace BattleModel
