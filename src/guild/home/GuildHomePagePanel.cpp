#include "guild/home/GuildHomePagePanel.h"

#include "engine/ui/Label.h"
#include "ui/common/StringExtension.h"
#include "ui/shell/RootBackgroundPanel.h"
#include "ui/shell/UIPanelExtensions.h"

namespace Tavrin::Omber::GUI::Guild {

void GuildHomePagePanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("_guildName", _guildName);
    v("_infoEffect", _infoEffect);
}

Tessel::Routine GuildHomePagePanel::Enter() {
    if (_backgroundPanel) _backgroundPanel->HideChildLayer(IRootBackgroundPanel::LayerType::A_2);
    return UIPanelExtensions::PlayEnter(this);
}

Tessel::Routine GuildHomePagePanel::Leave() {
    co_yield UIPanelExtensions::PlayLeave(this);
    if (_backgroundPanel) _backgroundPanel->ShowAll();
}

void GuildHomePagePanel::SetGuildName(const std::string& name) {
    _guildName->SetText(StringExtension::Truncate(name, GUILD_NAME_MAX_LENGTH));
}

}  // namespace Tavrin::Omber::GUI::Guild
