#include "quest/texts/FloatingTextAction.h"

#include "engine/text/Format.h"

namespace Tavrin::Omber::QuestGUI::FloatingText {

using Engine::Vector3;

namespace {

constexpr int FONT_SIZE = 6;
constexpr float kWay = 2;  // that a text rises, in the world

FloatingTextParameter Rising(const Vector3& position, float height, int change, ColorType color, bool withBackground,
                             const UIProjectFunc& project) {
    return {.Text = ValueChangeToString(change),
            .Size = FONT_SIZE,
            .Position = project(position + Vector3(0, height), false),
            .TargetPos = project(position + Vector3(0, height + kWay), false),
            .ColorType = color,
            .WithBackground = withBackground};
}

ColorType GetHPChangeColorType(int change) { return change < 0 ? ColorType::Damage : ColorType::Heal; }
ColorType GetArmorChangeColorType(int change) { return change < 0 ? ColorType::ArmorDown : ColorType::ArmorUp; }

}  // namespace

std::string ValueChangeToString(int change) { return Engine::FormatNumber(change, "+#;-#;+0"); }

std::vector<FloatingTextParameter> CharacterBloodChangeFloatingTextAction::EvaluateParameter() const {
    return {Rising(_position, 1, _hpChange, GetHPChangeColorType(_hpChange), false, _project)};
}

std::vector<FloatingTextParameter> CharacterArmorChangeFloatingTextAction::EvaluateParameter() const {
    return {Rising(_position, 1, _armorChange, GetArmorChangeColorType(_armorChange), _isBreakArmor, _project)};
}

std::vector<FloatingTextParameter> CharacterDamageWithArmorFloatingTextAction::EvaluateParameter() const {
    return {Rising(_position, 1.17f, _hpChange, GetHPChangeColorType(_hpChange), false, _project),
            Rising(_position, 0.8f, _armorChange, GetArmorChangeColorType(_armorChange), _isBreakArmor, _project)};
}

}  // namespace Tavrin::Omber::QuestGUI::FloatingText
