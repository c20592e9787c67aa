#include "ui/shell/ScreenPanel.h"

#include "ui/shell/UIPanelExtensions.h"

using namespace Tavrin::Omber;
using Tavrin::Tessel::Routine;

Routine ScreenPanel::EnterScreen(std::function<void()> onBack, std::string tag) {
    _back = {Services().backButton, [panel = Engine::Ref(this), onBack] {
                 if (panel) onBack();
             }};
    co_yield GUI::UIPanelExtensions::PlayEnter(this, tag);
}

Routine ScreenPanel::LeaveScreen(std::string tag) {
    _back.TakeBack();
    co_yield GUI::UIPanelExtensions::PlayLeave(this, tag);
}
