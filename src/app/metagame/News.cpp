#include "app/metagame/HomePages.h"
#include "app/session/Session.h"
#include "metagame/home/AnnouncementPresenter.h"

namespace Tavrin::Omber {

std::unique_ptr<GUI::IAnnouncementPresenter> MakeNews(const Menu& menu, GUI::MainPageModel& model) {
    return std::make_unique<GUI::AnnouncementPresenter>(
        [&menu] { return menu.OpenView<GUI::AnnouncementPanel>("news"); }, menu.services, *menu.session.WendleClient,
        model);
}

}  // namespace Tavrin::Omber
