#include "app/metagame/HomePages.h"
#include "app/session/Session.h"
#include "metagame/home/PointEventPresenter.h"

namespace Tavrin::Omber {

std::unique_ptr<GUI::IPointEventPresenter> MakePointEvents(const Menu& menu) {
    return std::make_unique<GUI::PointEventPresenter>(
        [&menu] { return menu.OpenView<GUI::PointEventPanel>("point_events"); }, menu.services,
        menu.session.PointEvents);
}

}  // namespace Tavrin::Omber
