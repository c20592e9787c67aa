#include "guild/home/GuildHomePagePanel.h"

#include "engine/ui/Label.h"
#include "ui/common/StringExtension.h"
#include "ui/shell/UIPanelExtensions.h"

namespace Tavrin::Omber::GUI::Guild {

void GuildHomePagePanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("_guildName", _guildName);
    v("_infoEffect", _infoEffect);
}

Tessel::Routine GuildHomePagePanel::Enter() { return UIPanelExtensions::PlayEnter(this); }
Tessel::Routine GuildHomePagePanel::Leave() { return UIPanelExtensions::PlayLeave(this); }

void GuildHomePagePanel::SetGuildName(const std::string& name) {
    _guildName->SetText(StringExtension::Truncate(name, GUILD_NAME_MAX_LENGTH));
}

}  // namespace Tavrin::Omber::GUI::Guild
