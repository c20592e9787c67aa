#include "app/samples/PageStage.h"
#include "app/samples/SamplePages.h"
#include "async/executors/Defer.h"
#include "engine/assets/Assets.h"
#include "engine/math/Random.h"
#include "engine/scene/Templates.h"
#include "guild/members/GuildJoinedTeamPanel.h"
#include "guild/members/GuildPersonalInfoPopupPanel.h"
#include "guild/model/FakeGuildSystem.h"
#include "net/backend/IBackendUser.h"
#include "ui/shell/OpenPage.h"

namespace Tavrin::Omber {

using namespace GUI::Guild;

// The player leads a guild that may grow; everybody has a profile.
Tessel::Routine RunGuildMembersPage(Engine::App& app, Engine::SceneObject& page) {
    PageStage stage(app);
    const GUI::PageServices& services = stage.Services();
    GUI::InitializeParts(page, services);
    Engine::Random random(3);
    const auto guilds = std::make_shared<FakeGuildSystem>(services.user.Player(), services.data, random, app.Clock());
    const GuildModelParams guild{std::make_shared<GuildCache>(), guilds, guilds};
    const auto profilePage = app.Part<Engine::Assets>().Load<Engine::Template>("pages/guild/profile");

    co_yield guilds->CreateGuild("Second Helpings", "en_US");
    guilds->OwnGuild()->Data.GuildInfo.MemberLimit = 30;
    const std::vector<GuildApplicantData> waiting = co_yield guilds->GetInvolvingGuildApplicants(0, 50);
    for (std::size_t i = 0; i + 5 < waiting.size() && i < 24; ++i) {
        co_yield guilds->ApproveGuildApplication(waiting[i].ApplicantId, true);
    }

    GuildPersonalInfoPanelPresenter profile(
        {.openView =
             [&] {
                 const auto open = std::make_shared<const GUI::OpenPage>(services, profilePage);
                 return std::shared_ptr<IGuildPersonalInfoPopupView>(open, &open->View<GuildPersonalInfoPopupPanel>());
             },
         .querySocialId = [](const std::string&) { return Tessel::Monad::Of(std::optional<std::string>("Pia#0742")); },
         .showSid = [](std::string) -> Tessel::Routine { co_return; },
         .guild = guild,
         .services = services});
    GuildJoinedTeamPresenter team({.openView =
                                       [&] {
                                           return std::shared_ptr<IGuildJoinedTeamView>(
                                               std::shared_ptr<void>(), page.Get<GuildJoinedTeamPanel>());
                                       },
                                   .guild = guild,
                                   .services = services,
                                   .personalInfoPresenter = profile});
    const Tessel::Defer end([&] { stage.Work.Clear(); });  // it uses the presenter
    stage.Work.Add(
        Tessel::Monad::Do<Gyre::Block>([&](Tessel::IReturn<Gyre::Block>& leave) { return team.Run(leave); })->Do());
    co_yield stage.Run();
}

}  // namespace Tavrin::Omber
