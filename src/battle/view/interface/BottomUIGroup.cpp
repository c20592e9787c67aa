#include "battle/view/interface/BottomUIGroup.h"

#include "async/executors/Coroutine.h"
#include "battle/view/board/StonePanelView.h"
#include "battle/view/interface/AssistantButtonView.h"
#include "engine/ui/Graphic.h"

namespace GamePlay {

using namespace Engine;
using Tavrin::Tessel::Coroutine;
using Tavrin::Tessel::Routine;

namespace {

constexpr float kFadeTime = 0.3f;

void SetAlpha(Graphic& mask, float alpha) {
    Color color = mask.Color();
    color.a = alpha;
    mask.SetColor(color);
}

}  // namespace

void BottomUIGroup::AnchorParameter::SetParamter(const Engine::Transform& from) {
    localposition = from.LocalPosition();
    localscale = from.LocalScale();
    localrotation = from.LocalEulerAngles();
}

void BottomUIGroup::AnchorParameter::SetAnchor(Engine::Transform& to) const {
    to.SetLocalPosition(localposition);
    to.SetLocalScale(localscale);
    to.SetLocalEulerAngles(localrotation);
}

void BottomUIGroup::Fields(FieldVisitor& v) {
    v("_stonePanelView", _stonePanelView);
    v("_firstAssistant", _firstAssistant);
    v("_secondAssistant", _secondAssistant);
    v("_fullPanelMask", _fullPanelMask);
    v("_panelMaskForAssistantSkill", _panelMaskForAssistantSkill);
    v("_panelMaskForStonePicking", _panelMaskForStonePicking);
    v("_assistantSkillFrame", _assistantSkillFrame);
}

void BottomUIGroup::Init(BattleModel::ISkillInfo* skillInfo) {
    _stonePanelView->Init(skillInfo);
    for (const PanelMaskType type : {PanelMaskType::StonePanel, PanelMaskType::Assistant}) HideMaskImmediately(type);
}

void BottomUIGroup::SetVisible(bool visible) {
    Object().SetActive(visible);
    SetClickable(visible);
}

void BottomUIGroup::SetClickable(bool clickable) {
    if (std::exchange(_isClickable, clickable) == clickable) return;
    clickable ? HideMask(PanelMaskType::Full) : ShowMask(PanelMaskType::Full);
}

void BottomUIGroup::OnUpdate() { _maskExecuter.Update(Clock().Delta()); }

// ---- Masks ---------------------------------------------------------------------------------------------------------

Graphic& BottomUIGroup::MaskOf(PanelMaskType type) const {
    switch (type) {
        case PanelMaskType::StonePanel: return *_panelMaskForStonePicking;
        case PanelMaskType::Assistant: return *_panelMaskForAssistantSkill;
        default: return *_fullPanelMask;
    }
}

void BottomUIGroup::ShowMaskImmediately(PanelMaskType type) {
    MaskOf(type).SetEnabled(true);
    if (type == PanelMaskType::Assistant) _assistantSkillFrame->SetActive(true);
}

void BottomUIGroup::HideMaskImmediately(PanelMaskType type) {
    MaskOf(type).SetEnabled(false);
    if (type == PanelMaskType::Assistant) _assistantSkillFrame->SetActive(false);
}

void BottomUIGroup::Fade(PanelMaskType type, float alpha) {
    _maskExecuter.Clear();
    _maskExecuter.Run(Fade(MaskOf(type), alpha));
}

Routine BottomUIGroup::Fade(Graphic& mask, float alpha) {
    mask.SetEnabled(true);
    for (float time = 0; time < kFadeTime; time += Coroutine::Delta()) {
        SetAlpha(mask, Lerp(kMaskAlpha - alpha, alpha, time / kFadeTime));
        co_yield Tavrin::Tessel::NextFrame;
    }
    SetAlpha(mask, alpha);
    mask.SetEnabled(alpha > 0);
}

}  // namespace GamePlay
