#include "guild/prestige/Prestige.h"

#include "engine/scene/ClassInfo.h"
#include "guild/prestige/GuildAssistantPagePanel.h"
#include "guild/prestige/GuildAssistantUiView.h"
#include "guild/prestige/GuildDonatePopupPanel.h"

void RegisterPrestige(Engine::Registry& registry) {
    using namespace Tavrin::Omber::GUI::Guild;

    registry.Add<GuildAssistantPagePanel>();
    registry.Add<GuildAssistantUiView>();
    registry.Add<GuildDonatePopupPanel>();
}
