#include "app/metagame/GuildPages.h"
#include "guild/prestige/GuildAssistantPagePanel.h"
#include "guild/prestige/GuildAssistantPresenter.h"

namespace Tavrin::Omber {

using namespace GUI::Guild;

std::unique_ptr<IGuildAssistantPresenter> MakeGuildPrestige(const GuildMenu& menu) {
    const auto open = [&menu = menu.menu] { return menu.OpenView<GuildAssistantPagePanel>("guild/prestige"); };
    return std::make_unique<GuildAssistantPresenter>(open, menu.menu.services, menu.guild);
}

}  // namespace Tavrin::Omber
