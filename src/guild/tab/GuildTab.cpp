#include "guild/tab/GuildTab.h"

#include "engine/scene/ClassInfo.h"
#include "guild/enrollment/GuildCreatePopupPanel.h"
#include "guild/enrollment/GuildEnrollmentPagePanel.h"
#include "guild/home/GuildHomePagePanel.h"
#include "guild/home/GuildInfoPopupPanel.h"
#include "guild/home/GuildUpgradePopupPanel.h"
#include "guild/tab/GuildManagementPagePanel.h"

using namespace Tavrin::Omber::GUI::Guild;

void RegisterGuildTab(Engine::Registry& registry) {
    registry.Add<GuildManagementPagePanel>();
    registry.Add<GuildHomePagePanel>();
    registry.Add<GuildInfoPopupPanel>();
    registry.Add<GuildUpgradePopupPanel>();
    registry.Add<GuildElementView>();
    registry.Add<CheckInvitationCodeContent>();
    registry.Add<GuildEnrollmentPagePanel>();
    registry.Add<GuildCreatePopupPanel>();
}
