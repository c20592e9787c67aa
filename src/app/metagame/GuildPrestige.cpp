#include "app/metagame/GuildPages.h"
#include "app/metagame/PanelPage.h"

namespace Tavrin::Omber {

using namespace GUI::Guild;

std::unique_ptr<IGuildAssistantPresenter> MakeGuildPrestige(const GuildMenu& menu) {
    return std::make_unique<PanelPage<IGuildAssistantPresenter>>(menu.menu.Panel("Guild"));
}

}  // namespace Tavrin::Omber
