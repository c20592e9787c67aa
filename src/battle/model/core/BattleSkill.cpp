/*
 * Holds the steps of a skill and finds whom each one hits. Fields names the members to a visitor,
 * and OnRestored refuses a unit that lacks the target rule its IsMultiple asks for. GetTargets
 * follows the same flag when a skill is cast or previewed.
 */
#include "battle/model/core/BattleSkill.h"

#include "battle/model/core/IBattleCharacter.h"
#include "battle/model/rules/Groups.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"

namespace BattleModel {

void SkillUnit::Fields(FieldVisitor& v) {
    v("IsMultiple", IsMultiple);
    v("CanBeEmpty", CanBeEmpty);
    v("singleTarget", singleTarget);
    v("multiTargets", multiTargets);
    v("skillEffects", skillEffects);
}

void SkillUnit::OnRestored() {
    if (IsMultiple ? !multiTargets : !singleTarget) {
        throw Exception(IsMultiple ? "a unit for many has no multiTargets" : "a unit for one has no singleTarget");
    }
}

void SkillUnit::GetTargets(const IModelStat& modelStat, std::vector<IBattleCharacter*>& targets) const {
    // The list is replaced, not added to, and an empty one means nobody was found.
    targets.clear();
    if (IsMultiple) {
        // A unit built in code needn't have passed OnRestored, so a missing rule gives no targets
        // here.
        if (!multiTargets) return;
        multiTargets->Each(modelStat, [&](IBattleCharacter* target) {
            targets.push_back(target);
            return true;
        });
    } else if (singleTarget && singleTarget->Eval(modelStat)) {
        // The first answer only tells that there is somebody; a pick by chance draws again.
        if (IBattleCharacter* target = singleTarget->Eval(modelStat)) targets.push_back(target);
    }
}

BattleSkill::BattleSkill() { _skillIdentifiers.emplace_back().singleTarget = ThisSkillCaster(); }

const SkillUnit* BattleSkill::GetSkillUnit(int index) const {
    if (index >= 0 && index < SkillUnitCount()) return &_skillIdentifiers[static_cast<std::size_t>(index)];
    Log::Error("Target Identifier index out of range");
    return nullptr;
}

}  // namespace BattleModel
