#include "app/metagame/MetagameInstaller.h"

#include "app/Launch.h"
#include "app/metagame/MetagameFlow.h"
#include "app/metagame/QuestList.h"
#include "app/metagame/TeamPage.h"
#include "app/session/Session.h"
#include "async/executors/Coroutine.h"
#include "data/player/ResonateModel.h"
#include "engine/ui/Image.h"
#include "metagame/home/FunctionPanel.h"
#include "ui/shell/CheckPanel.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/InformationPanel.h"
#include "ui/shell/PlayerInfoPresenter.h"
#include "ui/shell/TabPage.h"
#include "ui/shell/TipPresenter.h"
#include "ui/shell/TopMenuPages.h"
#include "ui/shell/UIPanelExtensions.h"

namespace Tavrin::Omber {

using namespace GUI;
using Gyre::Intent;
using Tessel::IReturn;
using Tessel::Routine;

namespace {

// A tab that only shows its panel.
template <class Base>
class PanelPage : public TabPage<Base> {
public:
    explicit PanelPage(UIPanel& panel) : _panel(panel) {}

protected:
    Routine Enter(std::string tag) override { return UIPanelExtensions::PlayEnter(&_panel, std::move(tag)); }
    Routine Leave(std::string tag) override { return UIPanelExtensions::PlayLeave(&_panel, std::move(tag)); }

private:
    UIPanel& _panel;
};

// The ball, pressed at home, leads to the quests.
struct HomePage final : PanelPage<IMainPagePresenter>, IPressAgainTabPresenter {
    using PanelPage::PanelPage;
    void PressTabAgain() override {
        if (_queue.IsReady()) OnSelectRegion.Raise();
    }
};
struct SummonPage final : PanelPage<ISummonPagePresenter> {
    using PanelPage::PanelPage;
    void SetSelectedPackId(const std::string&) override {}
};
struct StorePage final : PanelPage<IStorePresenter> {
    using PanelPage::PanelPage;
    void Select(int) override {}
};

}  // namespace

// All that the menus are made of, in the order in which one needs the other.
struct MetagameInstaller::Metagame {
    Metagame(const MetagameInstaller& scene, Session& session, Dunmore::IAssetSession& assets)
        : resonateModel(session.Device.LocalStorage),
          tipPresenter({.player = session.User().Player(),
                        .heroTable = session.GameData->Heroes,
                        .resonateModel = resonateModel,
                        .storeLocalStorage = session.Device.LocalStorage,
                        .summonStorage = session.Device.LocalStorage,
                        .guildStorage = session.Device.LocalStorage,
                        .levelSelectInfo = *session.Levels}),
          flow(*scene._functionPanel),
          playerInfoPresenter(*scene._informationPanel, session.User().Player(), assets, session.GameData->Avatars),
          home(*scene._tabPanels.at(0)),
          heroes(*scene._tabPanels.at(1)),
          guild(*scene._tabPanels.at(2)),
          summon(*scene._tabPanels.at(3)),
          store(*scene._tabPanels.at(4)),
          topMenu({.view = *scene._topMenuPanel,
                   .functionalView = *scene._functionPanel,
                   .playerInfoPresenter = playerInfoPresenter,
                   .tipPresenter = tipPresenter,
                   .audioPresenter = session.Device.Audio(),
                   .publisher = session.Device.Views.publisherFloat,
                   .mainPresenter = home,
                   .heroPresenter = heroes,
                   .guildPresenter = guild,
                   .summonPagePresenter = summon,
                   .storePresenter = store,
                   .selectRegionIntent = flow.RegionQuest("TopMenuPanel"),
                   .selectChallengeQuestIntent = flow.ChallengeQuest("TopMenuPanel"),
                   .selectRollTypeIntent = flow.SummonResult(),
                   .selectHeroIntent = flow.HeroInformation("TopMenuPanel"),
                   .playerSetting =
                       [](IReturn<bool>& restarts) {
                           restarts.Accept(false);
                           return Routine();
                       },
                   .playerName = [] { return Routine(); }}),
          team(*scene._fightArrangementPagePanel, *scene._functionPanel, session, assets),
          regionQuest(*scene._regionQuestPagePanel, *scene._functionPanel, session, team.Arrangement,
                      flow.TopMenu("RegionQuestPagePanel")) {
        const auto quests = [this](std::string from, IReturn<Intent>& ret) { return regionQuest.Run(from, ret); };
        const auto straightBack = [this](IReturn<Intent>& ret) {
            ret.Accept(flow.TopMenu({}));
            return Routine();
        };
        flow.Pages = {.topMenu = [this](std::string from, IReturn<Intent>& ret) { return topMenu.Run(from, ret); },
                      .regionQuest = quests,
                      .challengeQuest = quests,
                      .heroInformation = straightBack,
                      .summonResult = straightBack};
    }

    ResonateModel resonateModel;
    TipPresenter tipPresenter;
    MetagameFlow flow;
    PlayerInfoPresenter playerInfoPresenter;
    HomePage home;
    PanelPage<IHeroPagePresenter> heroes;
    PanelPage<ITabPresenter> guild;
    SummonPage summon;
    StorePage store;
    TopMenuPresenter topMenu;
    TeamPage team;
    QuestListPresenter regionQuest;
};

void MetagameInstaller::Fields(Engine::FieldVisitor& v) {
    v("_dialogs", _dialogs);
    v("_functionPanel", _functionPanel);
    v("_informationPanel", _informationPanel);
    v("_topMenuPanel", _topMenuPanel);
    v("_tabPanels", _tabPanels);
    v("_regionQuestPagePanel", _regionQuestPagePanel);
    v("_fightArrangementPagePanel", _fightArrangementPagePanel);
    v("_blackCurtain", _blackCurtain);
}

Routine MetagameInstaller::Resolve(Session& session, Dunmore::IAssetSession& assets) {
    Common::Audio::IAudioManagerPresenter& audio = session.Device.Audio();
    Common::IBackButtonRegister& backButton = session.Device.Views.backButton;
    _dialogs->Initialize(backButton, &audio);
    _functionPanel->Initialize(audio, backButton, *_dialogs->checkPanel, [&app = session.Device.App] { app.Quit(); });
    _informationPanel->Initialize(audio);

    Metagame metagame(*this, session, assets);
    const Intent start = metagame.flow.Start(session.Levels->GameplayArgs.Quest.get(), session.GameData->Chapters);
    session.Device.App.Part<Launch>().Reached.Raise("home");
    co_yield metagame.flow.Run(start, [curtain = _blackCurtain] { return _OpenBlackCurtain(curtain); });
}

Routine MetagameInstaller::_OpenBlackCurtain(Engine::Ref<Engine::Image> curtain) {
    constexpr float kSeconds = 0.4f;
    curtain->Object().SetActive(true);
    for (float time = 0; time < kSeconds && curtain; time += Tessel::Coroutine::Delta()) {
        curtain->SetColor({0, 0, 0, 1 - time / kSeconds});
        co_yield Tessel::NextFrame;
    }
    if (curtain) curtain->Object().SetActive(false);
}

}  // namespace Tavrin::Omber
