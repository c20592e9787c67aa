#include "app/samples/PageStage.h"
#include "app/samples/SamplePages.h"
#include "async/executors/Defer.h"
#include "engine/assets/Assets.h"
#include "engine/core/App.h"
#include "engine/math/Random.h"
#include "engine/scene/Templates.h"
#include "guild/enrollment/GuildCreatePopupPanel.h"
#include "guild/enrollment/GuildEnrollmentPagePanel.h"
#include "guild/model/GuildModelParams.h"
#include "guild/prestige/GuildAssistantPagePanel.h"
#include "guild/prestige/GuildAssistantPresenter.h"
#include "guild/store/GuildStorePanel.h"
#include "ui/shell/OpenPage.h"

namespace Tavrin::Omber {

using namespace GUI::Guild;
using Tessel::Routine;

namespace {

// A page of the guild with its presenter, until nobody looks at it any more.
template <class Presenter, class View>
Routine Run(Engine::App& app, Engine::SceneObject& page) {
    PageStage stage(app);
    GUI::InitializeParts(page, stage.Services());
    Engine::Random random(7);
    const auto guild = GuildModelParams::CreateFake(stage.Services().user, stage.Services().data, random, app.Clock());
    co_yield guild.BackendOperation->CreateGuild("Second Helpings", "en_US");
    Presenter presenter([&page] { return std::shared_ptr<View>(std::shared_ptr<void>(), page.Get<View>()); },
                        stage.Services(), guild);
    const Tessel::Defer end([&] { stage.Work.Clear(); });  // it uses the presenter
    stage.Work.Add(Tessel::Monad::Do<Gyre::Block>([&](auto& ret) { return presenter.Run("", ret); })->Do());
    co_yield stage.Run();
}

}  // namespace

Routine RunGuildPrestigePage(Engine::App& app, Engine::SceneObject& page) {
    return Run<GuildAssistantPresenter, GuildAssistantPagePanel>(app, page);
}
Routine RunGuildMarketPage(Engine::App& app, Engine::SceneObject& page) {
    return Run<GuildStorePresenter, GuildStorePanel>(app, page);
}

// Without a guild: a hundred to choose from, and whoever founds another may stay.
Routine RunGuildEnrollmentPage(Engine::App& app, Engine::SceneObject& page) {
    PageStage stage(app);
    const GUI::PageServices& services = stage.Services();
    GUI::InitializeParts(page, services);
    Engine::Random random(7);
    const auto guild = GuildModelParams::CreateFake(services.user, services.data, random, app.Clock());
    const auto popup = app.Part<Engine::Assets>().Load<Engine::Template>("pages/guild/create");
    GuildCreatePanelPresenter create({.openView =
                                          [&] {
                                              const auto open = std::make_shared<const GUI::OpenPage>(services, popup);
                                              return std::shared_ptr<IGuildCreatePopupView>(
                                                  open, &open->View<GuildCreatePopupPanel>());
                                          },
                                      .guild = guild,
                                      .warningView = *services.sending.warning,
                                      .backButton = services.backButton});
    GuildEnrollmentPresenter presenter({.openView =
                                            [&page] {
                                                return std::shared_ptr<IGuildInitView>(
                                                    std::shared_ptr<void>(), page.Get<GuildEnrollmentPagePanel>());
                                            },
                                        .guild = guild,
                                        .guildCreatePresenter = create,
                                        .warningView = *services.sending.warning});
    const Tessel::Defer end([&] { stage.Work.Clear(); });  // it uses the presenter
    stage.Work.Add(Tessel::Monad::Do<Gyre::Block>([&](auto& ret) { return presenter.Run(ret); })->Do());
    co_yield stage.Run();
}

}  // namespace Tavrin::Omber
