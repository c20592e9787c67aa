#include "ui/shell/ScreenPanel.h"

#include "ui/shell/UIPanelExtensions.h"

using namespace Tavrin::Omber;
using Tavrin::Tessel::Routine;

Routine ScreenPanel::EnterScreen(Common::IBackButtonRegister* backButton, std::function<void()> onBack,
                                 std::string tag) {
    return Come(this, backButton, std::move(onBack), std::move(tag));
}

Routine ScreenPanel::LeaveScreen(std::string tag) { return Go(this, std::move(tag)); }

Routine ScreenPanel::Come(Engine::Hold<ScreenPanel> self, Common::IBackButtonRegister* backButton,
                          std::function<void()> onBack, std::string tag) {
    self->_back = {backButton, [panel = Engine::Ref(&*self), onBack] {
                       if (panel) onBack();
                   }};
    co_yield GUI::UIPanelExtensions::PlayEnter(&*self, tag);
}

Routine ScreenPanel::Go(Engine::Hold<ScreenPanel> self, std::string tag) {
    self->_back.TakeBack();
    co_yield GUI::UIPanelExtensions::PlayLeave(&*self, tag);
}
