#include "battle/model/core/SkillSet.h"

#include <algorithm>

#include "battle/model/core/ModelStat.h"

namespace BattleModel {

void SkillCastInfo::Fields(FieldVisitor& v) {
    v("assignTarget", assignTarget);
    v("SkillID", SkillID);
}

void ConditionalSkillList::Fields(FieldVisitor& v) {
    v("ConditionList", ConditionList);
    v("assignTarget", assignTarget);
    v("SkillList", SkillList);
    v("icon", icon);
    v("_characterCoolDown", CharacterCoolDown);
}

bool ConditionalSkillList::Test(const ModelStatL2& modelStat) const {
    return std::ranges::all_of(ConditionList, [&](const auto& each) { return !each || each->Test(modelStat); });
}

void SkillSet::Fields(FieldVisitor& v) {
    v("ComboList", ComboList);
    v("ID", ID);
}

const ConditionalSkillList* SkillSet::GetAvailableSkillList(const ModelStatL2& modelStat) const {
    const auto found = std::ranges::find_if(ComboList, [&](const auto& list) { return list.Test(modelStat); });
    return found == ComboList.end() ? nullptr : &*found;
}

std::set<std::string> SkillSet::ReferencedSkillId() const {
    std::set<std::string> ids;
    for (const ConditionalSkillList& list : ComboList) {
        for (const SkillCastInfo& cast : list.SkillList) ids.insert(cast.SkillID);
    }
    return ids;
}

}  // namespace BattleModel
