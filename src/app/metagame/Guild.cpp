#include "app/metagame/GuildPages.h"
#include "app/metagame/VisitTab.h"
#include "app/session/Session.h"
#include "guild/enrollment/GuildCreatePopupPanel.h"
#include "guild/enrollment/GuildEnrollmentPagePanel.h"
#include "guild/home/GuildHomePagePanel.h"
#include "guild/home/GuildInfoPopupPanel.h"
#include "guild/home/GuildUpgradePopupPanel.h"
#include "guild/tab/GuildManagementPagePanel.h"
#include "guild/tab/GuildPageHosts.h"
#include "ui/shell/IFunctionalView.h"

namespace Tavrin::Omber {

using namespace GUI;
using namespace GUI::Guild;

namespace {

template <class View>
auto Page(const GuildMenu& menu, const char* name) {
    return [&menu = menu.menu, name] { return menu.OpenView<View>(name); };
}
template <class View, class Kept>
auto Page(const GuildMenu& menu, const char* name, Kept& kept) {
    return [&menu, name, &kept] { return OpenWith<View>(menu, name, kept); };
}
IWarningView& Warning(const GuildMenu& menu) { return *menu.menu.services.sending.warning; }

// As everywhere, but for a sign of waiting that leaves the other pages within reach.
PageServices WithSign(PageServices services, ILoadingOverlayView& loadingIcon) {
    services.sending.overlay = &loadingIcon;
    return services;
}

// What stays as it was from one visit to the next.
struct Habits {
    bool isEnrolled = false;
    std::string guildName;       // of a guild that nobody has founded yet
    std::string summary, draft;  // what was typed in the dialog about oneself, and isn't said in the room yet
    IGuildInfoPopupView::Board board = IGuildInfoPopupView::Board::Announcement;
};

// All that there is while somebody is in the guild's tab, in the order in which one needs the other.
struct GuildVisit {
    GuildVisit(const Menu& outer, const GuildModelParams& guild, Habits& habits)
        : view(outer.OpenView<GuildManagementPagePanel>("guild/frame")),
          services(WithSign(outer.services, view->LoadingIcon())),
          inner{outer.session, services, outer.panels, outer.tips, outer.resonateModel, outer.lessons},
          menu{inner, guild},
          profile(MakeGuildProfile(menu)),
          chatroom(MakeGuildChatroom(menu, habits.draft)),
          joinedTeam(MakeGuildTeam(menu, *profile, habits.summary)),
          prestige(MakeGuildPrestige(menu)),
          store(MakeGuildStore(menu, view->LoadingIconCorner())),
          upgrade({.openView = Page<GuildUpgradePopupPanel>(menu, "guild/upgrade"),
                   .guild = menu.guild,
                   .levels = menu.menu.services.data.GuildLevels,
                   .warningView = Warning(menu),
                   .backButton = menu.menu.services.backButton,
                   .loadingIcon = &view->LoadingIcon()}),
          info({.openView = Page<GuildInfoPopupPanel>(menu, "guild/info", habits.board),
                .guild = menu.guild,
                .upgradePanel = upgrade,
                .levels = menu.menu.services.data.GuildLevels,
                .warningView = Warning(menu),
                .backButton = menu.menu.services.backButton,
                .loadingIcon = &view->LoadingIcon()}),
          joinedHome({.openView =
                          [this] {
                              const auto home = menu.menu.OpenView<GuildHomePagePanel>("guild/home");
                              home->Initialize(view->BackgroundPanel());
                              return home;
                          },
                      .guild = menu.guild,
                      .infoPanel = info,
                      .chatroom = *chatroom,
                      .personalInfoPanel = *profile,
                      .warningView = Warning(menu)}),
          create({.openView = Page<GuildCreatePopupPanel>(menu, "guild/create", habits.guildName),
                  .guild = menu.guild,
                  .warningView = Warning(menu),
                  .backButton = menu.menu.services.backButton,
                  .loadingIcon = &view->LoadingIcon()}),
          enrollment({.openView = Page<GuildEnrollmentPagePanel>(menu, "guild/enrollment"),
                      .guild = menu.guild,
                      .guildCreatePresenter = create,
                      .warningView = Warning(menu),
                      .loadingIcon = &view->LoadingIcon()}),
          home(menu.guild.Model, Warning(menu), view->LoadingIcon(), joinedHome, enrollment, habits.isEnrolled),
          team(menu.guild.Model, Warning(menu), view->LoadingIcon(), *joinedTeam),
          presenter({.view = *view,
                     .model = menu.guild.Model,
                     .functionalView = menu.menu.View<IFunctionalView>(),
                     .storage = menu.menu.services.storage,
                     .warningView = Warning(menu),
                     .home = home,
                     .team = team,
                     .assistant = *prestige,
                     .store = *store,
                     .guildEnteredChanged = joinedHome.GuildEnteredChanged,
                     .guildDataChanged = info.GuildDataChanged}) {}

    const std::shared_ptr<GuildManagementPagePanel> view;
    const PageServices services;
    const Menu inner;
    const GuildMenu menu;
    const std::unique_ptr<IGuildPersonalInfoPanelPresenter> profile;
    const std::unique_ptr<IGuildChatroomPresenter> chatroom;
    const std::unique_ptr<IGuildJoinedTeamPresenter> joinedTeam;
    const std::unique_ptr<IGuildAssistantPresenter> prestige;
    const std::unique_ptr<IGuildStorePresenter> store;
    GuildUpgradePanelPresenter upgrade;
    GuildInfoPanelPresenter info;
    GuildJoinedHomePresenter joinedHome;
    GuildCreatePanelPresenter create;
    GuildEnrollmentPresenter enrollment;
    GuildHomePresenter home;
    GuildTeamPresenter team;
    GuildPresenter presenter;
};

}  // namespace

std::unique_ptr<ITabPresenter> MakeGuild(const Menu& menu) {
    return std::make_unique<VisitTab<GuildVisit>>(
        [&menu, guild = GuildModelParams::CreateRemote(menu.services.user), habits = Habits()]() mutable {
            return std::make_unique<GuildVisit>(menu, guild, habits);
        });
}

}  // namespace Tavrin::Omber
