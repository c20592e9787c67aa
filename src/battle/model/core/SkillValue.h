#pragma once

#include "battle/model/rules/RuleInterfaces.h"

namespace BattleModel {

// The amount of a skill effect: an integer of the rules times a ratio, plus a constant, raised by the extra power of
// the skill unit being cast.
struct SkillValue {
    Box<ISingleInteger> Parameter;  // none counts as 1
    float Ratio = 1;
    float Constant = 0;

    void Fields(FieldVisitor& v);
    // In JSON: also reads parameters of the older kinds.
    static const MemberConverter& Converter();
    float Calculate(const ModelStatL2& input, float coefficient) const;
};

}  // namespace BattleModel
