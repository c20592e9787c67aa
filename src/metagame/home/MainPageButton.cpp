#include "metagame/home/MainPageButton.h"

#include <algorithm>

#include "async/util/AnimatorExtensions.h"
#include "engine/anim/Animator.h"
#include "engine/ui/Label.h"

namespace Tavrin::Omber::GUI {

using Tessel::Routine;

void MainPageButton::Fields(Engine::FieldVisitor& v) {
    v("_selectedBase", _selectedBase);
    v("_leftWing", _leftWing);
    v("_rightWing", _rightWing);
    v("_underline", _underline);
    v("_fx", _fx);
    v("_text", _text);
    v("_animator", _animator);
}

Routine MainPageButton::OnSelect() {
    constexpr float kFontSize = 48, kWingDistance = 38;
    Show(true);
    _text->Change([](Engine::TextSettings& settings) { settings.size = kFontSize; });
    const float wing = std::max(_text->PreferredWidth(), _text->MinWidth()) / 2 + kWingDistance;
    _leftWing->Transform().SetLocalPosition({-wing, 0, 0});
    _rightWing->Transform().SetLocalPosition({wing, 0, 0});
    co_yield Enlarge(true);
}

Routine MainPageButton::OnDeselect() {
    co_yield Enlarge(false);
    if (_animator->Parameter("Enlarge") == 0) Show(false);  // otherwise it was chosen again meanwhile
}

Routine MainPageButton::Enlarge(bool isLarge) {
    _animator->SetBool("Enlarge", isLarge);
    co_yield Extensions::AnimatorExtensions::WaitForNextState(_animator, 0, 1.0f);
}

void MainPageButton::Show(bool isSelected) {
    for (const auto& part : {_selectedBase, _leftWing, _rightWing, _fx}) part->SetActive(isSelected);
    _underline->SetActive(!isSelected);
}

}  // namespace Tavrin::Omber::GUI
