#include "app/metagame/GuildPages.h"
#include "app/metagame/PanelPage.h"

namespace Tavrin::Omber {

using namespace GUI::Guild;

std::unique_ptr<IGuildStorePresenter> MakeGuildStore(const GuildMenu& menu) {
    return std::make_unique<PanelPage<IGuildStorePresenter>>(menu.menu.Panel("Guild"));
}

}  // namespace Tavrin::Omber
