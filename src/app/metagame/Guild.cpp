#include "app/metagame/Menu.h"
#include "app/metagame/PanelPage.h"

namespace Tavrin::Omber {

std::unique_ptr<GUI::ITabPresenter> MakeGuild(const Menu& menu) {
    return std::make_unique<PanelPage<GUI::ITabPresenter>>(menu.Panel("Guild"));
}

}  // namespace Tavrin::Omber
