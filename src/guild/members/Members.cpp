#include "guild/members/Members.h"

#include "engine/scene/ClassInfo.h"
#include "guild/members/GuildBattlerCameraAdjuster.h"
#include "guild/members/GuildJoinedTeamPanel.h"
#include "guild/members/GuildPersonalInfoPopupPanel.h"

using namespace Tavrin::Omber::GUI::Guild;

void RegisterGuildMembers(Engine::Registry& registry) {
    registry.Add<GuildMemberElementView>();
    registry.Add<SetMessagesContent>();
    registry.Add<GuildMemberListPanel>();
    registry.Add<GuildMemberApproveElementView>();
    registry.Add<GuildMemberApproveListPanel>();
    registry.Add<GuildJoinedTeamPanel>();
    registry.Add<GuildPersonalInfoPopupPanel>();
    registry.Add<GuildBattlerCameraAdjuster>();
}
