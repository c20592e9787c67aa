#include "battle/model/core/SkillValue.h"

#include "battle/model/core/ModelStat.h"
#include "battle/model/rules/Integers.h"
#include "engine/data/Json.h"

namespace BattleModel {
namespace {

// A number of the older form, which was multiplied by a parameter of its own kinds.
class SkillValueConverter final : public MemberConverter {
public:
    void Read(const Json& value, void* member, const JsonOptions& options) const override {
        auto& result = *static_cast<SkillValue*>(member);
        JsonOptions inner = options;
        inner.file.clear();  // the caller names file and place
        inner.report = {};
        const Json& old = value["_parameter"];
        const std::string kind = old["$type"].Text();
        if (!IsOlderKind(kind)) return FromJson(value, result, inner);

        Json::Object others;
        for (const Json::Member& each : value.Members()) {
            if (each.name != "_parameter") others.push_back(each);
        }
        FromJson(Json(std::move(others)), result, inner);
        result.Parameter.Reset();
        if (kind == "BattleModel.ConstantParameter") {
            float constant = 1;
            if (old.Has("_value")) FromJson(old["_value"], constant, inner);
            result.Ratio *= constant;
        } else if (kind == "BattleModel.CharacterPowerParameter") {
            SkillCasterPower power;
            if (old.Has("UseOriginal")) FromJson(old["UseOriginal"], power.basePower, inner);
            result.Parameter = power;
        }
    }

    Json Write(const void* member, const JsonOptions& options) const override {
        return ToJson(*static_cast<const SkillValue*>(member), options);
    }

private:
    static bool IsOlderKind(std::string_view kind) {
        return kind == "BattleModel.ConstantParameter" || kind == "BattleModel.CharacterPowerParameter" ||
               kind == "BattleModel.CharacterBloodParameter" || kind == "BattleModel.CharacterArmorParameter";
    }
};

}  // namespace

const MemberConverter& SkillValue::Converter() {
    static const SkillValueConverter converter;
    return converter;
}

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
