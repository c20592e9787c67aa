#include "app/metagame/GuildPages.h"
#include "guild/store/GuildStorePanel.h"

namespace Tavrin::Omber {

using namespace GUI::Guild;

std::unique_ptr<IGuildStorePresenter> MakeGuildStore(const GuildMenu& menu,
                                                     GUI::ILoadingOverlayView& loadingIconCorner) {
    const auto open = [&menu = menu.menu] { return menu.OpenView<GuildStorePanel>("guild/market"); };
    return std::make_unique<GuildStorePresenter>(open, menu.menu.services, menu.guild, &loadingIconCorner);
}

}  // namespace Tavrin::Omber
