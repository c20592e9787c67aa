#include "account/SidPanel.h"
#include "app/metagame/GuildPages.h"
#include "app/session/Session.h"
#include "guild/members/GuildJoinedTeamPanel.h"
#include "guild/members/GuildPersonalInfoPopupPanel.h"
#include "net/nimbra/INimbraUser.h"

namespace Tavrin::Omber {

using namespace GUI::Guild;

namespace {

Tessel::Routine ShowSid(const Menu& menu, std::string sid) {
    const GUI::OpenPage page = menu.Open("settings/social_id");
    co_yield page.View<GUI::SidPanel>().Show(std::move(sid));
}

}  // namespace

std::unique_ptr<IGuildPersonalInfoPanelPresenter> MakeGuildProfile(const GuildMenu& guild) {
    const Menu& menu = guild.menu;
    return std::make_unique<GuildPersonalInfoPanelPresenter>(GuildPersonalInfoPanelPresenter::Parts{
        .openView = [&menu] { return menu.OpenView<GuildPersonalInfoPopupPanel>("guild/profile"); },
        .querySocialId = [&user = *menu.session.Login.NimbraUser](
                             const std::string& memberId) { return user.QuerySocialId(memberId); },
        .showSid = [&menu](std::string sid) { return ShowSid(menu, std::move(sid)); },
        .guild = guild.guild,
        .services = menu.services});
}

std::unique_ptr<IGuildJoinedTeamPresenter> MakeGuildTeam(const GuildMenu& guild,
                                                         IGuildPersonalInfoPanelPresenter& profile,
                                                         std::string& summary) {
    const Menu& menu = guild.menu;
    return std::make_unique<GuildJoinedTeamPresenter>(GuildJoinedTeamPresenter::Parts{
        .openView = [&guild, &summary] { return OpenWith<GuildJoinedTeamPanel>(guild, "guild/members", summary); },
        .guild = guild.guild,
        .services = menu.services,
        .personalInfoPresenter = profile});
}

}  // namespace Tavrin::Omber
