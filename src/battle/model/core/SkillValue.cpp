#include "battle/model/core/SkillValue.h"

#include "battle/model/core/ModelStat.h"

namespace BattleModel {

void SkillValue::Fields(FieldVisitor& v) {
    v("_ratio", Ratio);
    v("_constant", Constant);
    v("_parameter", Parameter);
}

float SkillValue::Calculate(const ModelStatL2& input, float coefficient) const {
    const SkillPowerModifier extra = input.SkillPowerModifer ? *input.SkillPowerModifer : SkillPowerModifier();
    const float parameter = Parameter ? static_cast<float>(Parameter->Eval(input)) : 1;
    const float percent = static_cast<float>(extra.ExtraPowerPercent) * 0.01f + 1;
    return static_cast<float>(extra.ExtraPower) + (Constant + parameter * coefficient * Ratio * percent);
}

}  // namespace BattleModel
