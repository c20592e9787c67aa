#include "battle/view/information/SkillInfo.h"

#include "async/executors/Coroutine.h"
#include "battle/view/stage/IBattleCharacterView.h"
#include "engine/core/Log.h"
#include "engine/scene/Scenes.h"
#include "engine/text/Format.h"
#include "engine/text/Localization.h"
#include "engine/text/LocalizedText.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "ui/shell/TextCJKWrapping.h"

namespace Tavrin::Omber::BattleUIView {

using namespace Engine;
using BattleModel::SkillIcon;
using Tessel::Coroutine;
using Tessel::NextFrame;
using Tessel::Routine;

namespace {

// Of the ground behind the text.
constexpr float kBackgroundAlpha = 0.65f;
constexpr std::string_view kDescriptions = "Skill Info/";

}  // namespace

// ---- SkillInfoIconView ---------------------------------------------------------------------------------------------

void SkillInfoIconView::Fields(FieldVisitor& v) {
    v("damageIcon", damageIcon);
    v("breakArmorIcon", breakArmorIcon);
    v("gainArmorIcon", gainArmorIcon);
    v("trueDamageIcon", trueDamageIcon);
    v("healIcon", healIcon);
    v("buffIcon", buffIcon);
    v("debuffIcon", debuffIcon);
    v("leftIconFrame", leftIconFrame);
    v("rightIconFrame", rightIconFrame);
}

void SkillInfoIconView::UpdateSkillIcon(const SkillInfoContent& content) {
    damageIcon->SetActive(content.Is(SkillIcon::Damage));
    breakArmorIcon->SetActive(content.Is(SkillIcon::BreakArmor));
    gainArmorIcon->SetActive(content.Is(SkillIcon::GainArmor));
    trueDamageIcon->SetActive(content.Is(SkillIcon::TrueDamage));
    healIcon->SetActive(content.Is(SkillIcon::Heal));
    buffIcon->SetActive(content.Is(SkillIcon::Buff));
    debuffIcon->SetActive(content.Is(SkillIcon::Debuff));
    for (const auto& frame : {leftIconFrame, rightIconFrame}) frame->SetActive(content.skillIcon != SkillIcon::None);
}

// ---- SkillInfo -----------------------------------------------------------------------------------------------------

void SkillInfo::Fields(FieldVisitor& v) {
    v("_popup", _popup);
    v("_title", _title);
    v("_localize", _localize);
    v("_textCjkWrapping", _textCjkWrapping);
    v("_backgroundGroup", _backgroundGroup);
    v("_contentGroup", _contentGroup);
    v("iconView", iconView);
    _motion.Fields(v);
}

void SkillInfo::OnCreate() {
    _instance = this;
    _popup->SetActive(false);
    ChangeContentAlpha(0);
}

void SkillInfo::OnUpdate() { _executer.Update(Clock().Delta()); }

IBattleUIView* SkillInfo::BattleUI() {
    if (!_battleUI) _battleUI = Part<Scenes>().Find<IBattleUIView>();
    if (!_battleUI) Log::Error("No BattleIndicator on the scene.");
    return _battleUI.Get();
}

void SkillInfo::ShowSkillInfo(BattleModel::StoneType type, int count) {
    IBattleUIView* const battleUI = IsSuppressed ? nullptr : BattleUI();
    if (!battleUI) return;
    battleUI->HideAssignedIndicator();
    Show(battleUI->ShowSkillInformation(type, count));
    auto* const caster = dynamic_cast<GamePlay::IBattleCharacterView*>(battleUI->GetCaster(type));
    if (caster) caster->OnSelect();
}

void SkillInfo::ShowSkillInfo(int assistantIndex) {
    IBattleUIView* const battleUI = IsSuppressed ? nullptr : BattleUI();
    if (!battleUI) return;
    battleUI->HideAssignedIndicator();
    Show(battleUI->ShowSkillInformation(assistantIndex));
}

void SkillInfo::Show(const SkillInfoContent& content) {
    _isActive = true;
    _textCjkWrapping->PreProcess = content.PreProcess;
    const bool hasText = Localization::Current().Translate(content.DescriptionKey).has_value();
    _localize->SetTerm(hasText ? content.DescriptionKey : "");
    _localize->Localize();  // the same skill may have other numbers by now
    if (!hasText) _localize->Get<Label>()->SetText("");
    ShowTitle(content.DescriptionKey);
    iconView->UpdateSkillIcon(content);
    _executer.Clear();
    _popup->SetActive(true);
    _executer.Run(PlayShow());
}

// "Skill Info/h0001_S1_2" is the second text of the skill h0001_S1.
void SkillInfo::ShowTitle(std::string_view descriptionKey) {
    std::string_view skill = descriptionKey;
    if (skill.starts_with(kDescriptions)) skill.remove_prefix(kDescriptions.size());
    const std::size_t kind = skill.find('_');
    if (kind != std::string_view::npos) skill = skill.substr(0, skill.find('_', kind + 1));
    _title->SetText(Localization::Current().Translate(Format("Metagame Skill Info/{0}_name", skill)).value_or(""));
}

void SkillInfo::EndShowSKillInfo() {
    const bool wasActive = std::exchange(_isActive, false);
    if (IBattleUIView* const battleUI = BattleUI()) {
        battleUI->SetBackgroundMask(0);
        battleUI->ShowAssignedIndicator();
        battleUI->CleanfocusAllCharacter();
    }
    if (!wasActive) return;
    OnSkillInfoEnd();
    _executer.Clear();
    _executer.Run(PlayHide());
}

void SkillInfo::ChangeContentAlpha(float rate) {
    _backgroundGroup->SetAlpha(Lerp(0.0f, kBackgroundAlpha, rate));
    _contentGroup->SetAlpha(rate);
}

Routine SkillInfo::PlayShow() {
    Engine::Transform& popup = _popup->Transform();
    const Vector3 floor = popup.LocalScale();
    for (float share = 0; share <= 1;) {
        share += Coroutine::Delta() / _motion._startDuration;
        const auto [scale, alpha] = _motion.Coming(share);
        popup.SetLocalScale({std::max(scale.x, floor.x), std::max(scale.y, floor.y), 1});
        ChangeContentAlpha(alpha);
        co_yield NextFrame;
    }
}

Routine SkillInfo::PlayHide() {
    for (float share = 0; share <= 1;) {
        share += Coroutine::Delta() / _motion._endDuration;
        const auto [scale, alpha] = _motion.Going(share);
        _popup->Transform().SetLocalScale(scale);
        ChangeContentAlpha(alpha);
        co_yield NextFrame;
    }
    _popup->SetActive(false);
}

}  // namespace Tavrin::Omber::BattleUIView
