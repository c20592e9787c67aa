#include "app/metagame/Menu.h"
#include "app/metagame/PanelPage.h"

namespace Tavrin::Omber {

std::unique_ptr<GUI::IHeroPagePresenter> MakeHeroes(const Menu& menu) {
    return std::make_unique<PanelPage<GUI::IHeroPagePresenter>>(menu.Panel("Heroes"));
}

}  // namespace Tavrin::Omber
