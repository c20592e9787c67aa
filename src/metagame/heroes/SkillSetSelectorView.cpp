#include "metagame/heroes/SkillSetSelectorView.h"

#include "engine/anim/Animator.h"
#include "engine/text/LocalizedText.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Tavrin::Omber::GUI {

using Tessel::NextFrame;
using Tessel::Routine;

void SkillSetSelectorView::Fields(Engine::FieldVisitor& v) {
    v("_animator", _animator);
    v("_skillSetNameLocalize", _skillSetNameLocalize);
    v("_skillSetName", _skillSetName);
    v("_skillSetNameColor", _skillSetNameColor);
    v("_notAcquiredColor", _notAcquiredColor);
    v("_frameImage", _frameImage);
    v("_acquiredFrame", _acquiredFrame);
    v("_notAcquiredFrame", _notAcquiredFrame);
    v("_notAcquiredText", _notAcquiredText);
    v("_leftArrowButton", _leftArrowButton);
    v("_rightArrowButton", _rightArrowButton);
}

void SkillSetSelectorView::Methods(Engine::MethodList& m) {
    m("SelectLeftSkill", &SkillSetSelectorView::SelectLeftSkill);
    m("SelectRightSkill", &SkillSetSelectorView::SelectRightSkill);
    m("ClickSkillSet", &SkillSetSelectorView::ClickSkillSet);
    m("TextOutOfView", &SkillSetSelectorView::TextOutOfView);
    m("SwitchEnded", &SkillSetSelectorView::SwitchEnded);
}

void SkillSetSelectorView::SetSkillInfo(const SkillSetInfo& info) {
    if (info.Status == SkillSetStatus::EmptyList) return Hide();
    _skillSetNameLocalize->SetTerm("HeroSkills/skill_set_" + info.SkillSetId);
    const bool isAcquired = info.Status == SkillSetStatus::Normal;
    _frameImage->SetSprite(isAcquired ? _acquiredFrame : _notAcquiredFrame);
    _skillSetName->SetColor(isAcquired ? _skillSetNameColor : _notAcquiredColor);
    _notAcquiredText->Object().SetActive(info.Status == SkillSetStatus::NotOwned);
    _notAcquiredText->SetTerm(info.IsOutgrown ? "Team/outgrown" : "Team/notOwned");
    _leftArrowButton->SetInteractable(info.HasPrevious);
    _rightArrowButton->SetInteractable(info.HasNext);
}

void SkillSetSelectorView::Show() {
    Object().SetActive(true);
    Play(AnimationState::FadeIn);
}

void SkillSetSelectorView::Show(const Engine::Vector3& anchorPos) {
    Transform().SetPosition(anchorPos);
    Show();
}

void SkillSetSelectorView::Play(AnimationState state) {
    static constexpr const char* kNames[] = {"FadeIn", "FadeOut", "ShiftLeft", "ShiftRight"};
    _animator->Play(kNames[static_cast<std::size_t>(state)]);
    ++_played;
}

// Nothing moves, and nothing is waited for, while it is hidden. Whoever is shown meanwhile cuts it short.
Routine SkillSetSelectorView::PlaySwitchAnimation(AnimationState animationState, SkillSetInfo info) {
    int own = _played;
    const auto isSeen = [&] { return IsPresent() && IsActiveAndEnabled() && own == _played; };
    if (animationState == AnimationState::ShiftLeft || animationState == AnimationState::ShiftRight) {
        _isTextOutOfView = false;
        _isSwitching = true;
        Play(animationState);
        own = _played;
        while (isSeen() && !_isTextOutOfView) co_yield NextFrame;
    }
    if (!IsPresent() || own != _played) co_return;
    SetSkillInfo(info);
    while (isSeen() && _isSwitching) co_yield NextFrame;
}

}  // namespace Tavrin::Omber::GUI
