#pragma once

#include <set>
#include <string>
#include <vector>

#include "battle/model/core/Enums.h"
#include "battle/model/rules/RuleInterfaces.h"

namespace BattleModel {

struct SkillCastInfo {
    Box<ISingleCharacter> assignTarget;  // whom an enemy's side focuses from here on; may be none
    std::string SkillID;

    void Fields(FieldVisitor& v);
};

// The skills of one action, cast in order if all conditions hold.
struct ConditionalSkillList {
    std::vector<Box<IConditionOfModel>> ConditionList;
    Box<ISingleCharacter> assignTarget;
    std::vector<SkillCastInfo> SkillList{1};
    SkillIcon icon = SkillIcon::None;
    int CharacterCoolDown = 0;  // what an enemy waits afterwards; below 1: its default

    void Fields(FieldVisitor& v);
    bool Test(const ModelStatL2& modelStat) const;
};

// What one action casts: the first list whose conditions hold.
struct SkillSet {
    std::vector<ConditionalSkillList> ComboList{1};
    std::string ID;

    void Fields(FieldVisitor& v);

    // The set that a friend casts: "S1" for one stone, "S2" for two, "S3" for four.
    static std::string GetDefaultSkillsetId(int id) { return "S" + std::to_string(id); }
    const ConditionalSkillList* GetAvailableSkillList(const ModelStatL2& modelStat) const;
    std::set<std::string> ReferencedSkillId() const;
};

}  // namespace BattleModel
