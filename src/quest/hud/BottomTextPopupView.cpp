#include "quest/hud/BottomTextPopupView.h"

#include "async/util/DeltaTimer.h"
#include "engine/anim/Animator.h"
#include "engine/ui/Label.h"

namespace Tavrin::Omber::QuestGUI {

using Tessel::Routine;

void BottomTextPopupView::Fields(Engine::FieldVisitor& v) {
    v("_panel", _panel);
    v("_meshText", _meshText);
    v("_animator", _animator);
}

void BottomTextPopupView::OnCreate() { _panel->SetActive(false); }

Routine BottomTextPopupView::Show(std::string text) {
    _displayTime = 0;
    _meshText->SetText(std::move(text));
    _panel->SetActive(true);
    _animator->Play("show");
    if (!std::exchange(_isShown, true)) return CountDown();
    return {};
}

Routine BottomTextPopupView::CountDown() {
    for (; _displayTime < kSeconds; _displayTime += DeltaTimer::Timer().DeltaTime()) {
        co_yield Tessel::NextFrame;
        if (IsDying()) co_return;
    }
    _isShown = false;
    _panel->SetActive(false);
}

}  // namespace Tavrin::Omber::QuestGUI
