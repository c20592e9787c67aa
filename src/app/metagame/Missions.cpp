#include "app/metagame/HomePages.h"
#include "metagame/home/MissionPresenter.h"

namespace Tavrin::Omber {

std::unique_ptr<GUI::IMissionPresenter> MakeMissions(const Menu& menu, GUI::MainPageModel& model) {
    return std::make_unique<GUI::MissionPresenter>([&menu] { return menu.OpenView<GUI::MissionPanel>("missions"); },
                                                   menu.services, model);
}

}  // namespace Tavrin::Omber
