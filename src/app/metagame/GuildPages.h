#pragma once

#include "app/metagame/Menu.h"
#include "guild/GuildPresenters.h"
#include "guild/model/GuildModelParams.h"

namespace Tavrin::Omber {

// What the guild's pages are made with. It outlives them.
struct GuildMenu {
    const Menu& menu;
    const GUI::Guild::GuildModelParams& guild;
};

// A page that keeps something for the next time.
template <class View, class Kept>
std::shared_ptr<View> OpenWith(const GuildMenu& menu, const char* name, Kept& kept) {
    const auto view = menu.menu.OpenView<View>(name);
    view->Keep(kept);
    return view;
}

// Each has a file of its own, and opens its pages only while somebody is there.
std::unique_ptr<GUI::Guild::IGuildPersonalInfoPanelPresenter> MakeGuildProfile(const GuildMenu& menu);
std::unique_ptr<GUI::Guild::IGuildJoinedTeamPresenter> MakeGuildTeam(
    const GuildMenu& menu, GUI::Guild::IGuildPersonalInfoPanelPresenter& profile, std::string& summary);
std::unique_ptr<GUI::Guild::IGuildChatroomPresenter> MakeGuildChatroom(const GuildMenu& menu, std::string& draft);
std::unique_ptr<GUI::Guild::IGuildAssistantPresenter> MakeGuildPrestige(const GuildMenu& menu);
std::unique_ptr<GUI::Guild::IGuildStorePresenter> MakeGuildStore(const GuildMenu& menu,
                                                                 GUI::ILoadingOverlayView& loadingIconCorner);

}  // namespace Tavrin::Omber
