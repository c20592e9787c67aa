#include "app/metagame/MetagameInstaller.h"

#include "app/Launch.h"
#include "app/metagame/Lessons.h"
#include "app/metagame/Menu.h"
#include "app/metagame/MetagameFlow.h"
#include "app/metagame/QuestPages.h"
#include "app/metagame/Settings.h"
#include "app/session/Session.h"
#include "async/executors/Coroutine.h"
#include "async/executors/Defer.h"
#include "data/player/ResonateModel.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "metagame/home/FunctionPanel.h"
#include "ui/shell/CheckPanel.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/InformationPanel.h"
#include "ui/shell/PlayerInfoPresenter.h"
#include "ui/shell/TipPresenter.h"

namespace Tavrin::Omber {

using namespace GUI;
using Gyre::Intent;
using Tessel::IReturn;
using Tessel::Routine;

namespace {

Routine FadeCurtain(Engine::Ref<Engine::Image> curtain, float from, float to) {
    constexpr float kSeconds = 0.4f;
    curtain->Object().SetActive(true);
    for (float time = 0; time < kSeconds && curtain; time += Tessel::Coroutine::Delta()) {
        curtain->SetColor({0, 0, 0, Engine::Lerp(from, to, time / kSeconds)});
        co_yield Tessel::NextFrame;
    }
    if (curtain) curtain->SetColor({0, 0, 0, to});
}

}  // namespace

// All that the menus are made of, in the order in which one needs the other.
struct MetagameInstaller::Metagame {
    // The menu outlives it.
    explicit Metagame(const Menu& menu)
        : session(menu.session),
          bar(menu.View<IFunctionalView>()),
          flow(bar),
          playerInfoPresenter(menu.View<IPlayerInfoView>(), session.User().Player(), menu.services.assets,
                              session.GameData->Avatars),
          home(MakeHome(menu)),
          heroes(MakeHeroes(menu)),
          guild(MakeGuild(menu)),
          summon(MakeSummon(menu, summonModel)),
          store(MakeStore(menu)),
          topMenu({.view = menu.View<ITopMenuView>(),
                   .functionalView = bar,
                   .playerInfoPresenter = playerInfoPresenter,
                   .tipPresenter = menu.tips,
                   .audioPresenter = menu.services.audio,
                   .publisher = session.Device.Views.publisherFloat,
                   .mainPresenter = *home,
                   .heroPresenter = *heroes,
                   .guildPresenter = *guild,
                   .summonPagePresenter = *summon,
                   .storePresenter = *store,
                   .selectRegionIntent = flow.RegionQuest("TopMenuPanel"),
                   .selectChallengeQuestIntent = flow.ChallengeQuest("TopMenuPanel"),
                   .selectRollTypeIntent = flow.SummonResult(),
                   .selectHeroIntent = flow.HeroInformation("TopMenuPanel"),
                   .playerSetting = [&menu](IReturn<bool>& restarts) { return ShowSettings(menu, restarts); },
                   .resetIntent = [&menu](IReturn<bool>& restarts) { return ShowDebugConsole(menu, restarts); },
                   .playerName = [&menu] { return ShowFirstName(menu); }}) {
        flow.Pages = {.topMenu = [this](std::string from, IReturn<Intent>& ret) { return topMenu.Run(from, ret); },
                      .regionQuest = MakeRegionQuests(menu, flow, bar),
                      .challengeQuest = MakeChallengeQuests(menu, flow, bar),
                      .heroInformation =
                          [this, &menu](IReturn<Intent>& ret) {
                              return ShowHeroInformation(menu, flow.BackFromHeroInformation(), ret);
                          },
                      .summonResult =
                          [this, &menu](IReturn<Intent>& ret) {
                              return ShowSummonResult(menu, summonModel, flow.TopMenu("SummonSummaryPagePanel"), ret);
                          }};
    }

    Session& session;
    IFunctionalView& bar;
    MetagameFlow flow;
    PlayerInfoPresenter playerInfoPresenter;
    const std::unique_ptr<IMainPagePresenter> home;
    const std::unique_ptr<IHeroPagePresenter> heroes;
    const std::unique_ptr<ITabPresenter> guild;
    SummonModel summonModel;
    const std::unique_ptr<ISummonPagePresenter> summon;
    const std::unique_ptr<IStorePresenter> store;
    TopMenuPresenter topMenu;
};

void MetagameInstaller::Fields(Engine::FieldVisitor& v) {
    v("_dialogs", _dialogs);
    v("_blackCurtain", _blackCurtain);
}

Routine MetagameInstaller::Resolve(Session& session, Dunmore::IAssetSession& assets) {
    const PageServices services = session.ServicesFor(assets, _dialogs);
    _dialogs->Initialize(services.backButton, &services.audio);
    const Engine::Scenes& scenes = Part<Engine::Scenes>();
    for (PagePart* const part : scenes.FindAll<PagePart>()) part->Initialize(services);
    LocalStorage& storage = session.Device.LocalStorage;
    ResonateModel resonateModel(storage);
    const TipPresenter tips({.player = session.User().Player(),
                             .heroTable = session.GameData->Heroes,
                             .resonateModel = resonateModel,
                             .storeLocalStorage = storage,
                             .summonStorage = storage,
                             .guildStorage = storage,
                             .levelSelectInfo = *session.Levels});
    Lessons lessons(session, *_dialogs->lessons);
    const auto panels = scenes.FindAll<UIPanel>();
    const Menu menu{session, services, {panels.begin(), panels.end()}, tips, resonateModel, lessons};
    menu.View<FunctionPanel>().Initialize(services.audio, services.backButton, *_dialogs->checkPanelSmall,
                                          [&app = session.Device.App] { app.Quit(); });
    menu.View<InformationPanel>().Initialize(services.audio);

    Metagame metagame(menu);
    // A run that is cut short leaves pages behind, which would be touched until the next scene comes.
    const Tessel::Defer close([&menu] {
        for (const auto& panel : menu.panels) {
            if (panel) panel->Object().SetActive(false);
        }
    });
    lessons.visitor.Visit(menu.View<FunctionPanel>());
    lessons.visitor.Visit(metagame.topMenu);
    std::shared_ptr<Engine::Button> console;
    if (session.Device.Settings.ShowDebugOverlay) {
        console = menu.OpenView<Engine::Button>("settings/console_button");
        console->Clicked.Connect([&topMenu = metagame.topMenu] { topMenu.ShowDebugConsole(); });
        console->Object().SetActive(true);
    }
    const Intent start = metagame.flow.Start(session.Levels->GameplayArgs.Quest.get(), session.GameData->Chapters);
    session.Device.App.Part<Launch>().Reached.Raise("home");
    co_yield metagame.flow.Run(start, [curtain = _blackCurtain] { return OpenBlackCurtain(curtain); });
}

Routine MetagameInstaller::OpenBlackCurtain(Engine::Ref<Engine::Image> curtain) {
    co_yield FadeCurtain(curtain, 1, 0);
    if (curtain) curtain->Object().SetActive(false);
}

Routine MetagameInstaller::CloseBlackCurtain(Engine::Ref<Engine::Image> curtain) { return FadeCurtain(curtain, 0, 1); }

}  // namespace Tavrin::Omber
