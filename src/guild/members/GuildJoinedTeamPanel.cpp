#include "guild/members/GuildJoinedTeamPanel.h"

#include "ui/shell/UIPanelExtensions.h"

namespace Tavrin::Omber::GUI::Guild {

void GuildJoinedTeamPanel::Fields(Engine::FieldVisitor& v) {
    UIPanel::Fields(v);
    v("_memberList", _memberList);
    v("_applicantList", _applicantList);
}

Tessel::Routine GuildJoinedTeamPanel::Enter() { return UIPanelExtensions::PlayEnter(this); }
Tessel::Routine GuildJoinedTeamPanel::Leave() { return UIPanelExtensions::PlayLeave(this); }

}  // namespace Tavrin::Omber::GUI::Guild
