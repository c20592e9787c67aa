#include <gtest/gtest.h>

#include "assets/NoAssets.h"
#include "async/executors/Executor.h"
#include "data/player/Player.h"
#include "engine/testing/TestApp.h"
#include "ui/common/GameAudio.h"
#include "ui/shell/IFunctionalView.h"
#include "ui/shell/IPublisherFloat.h"
#include "ui/shell/InformationPanel.h"
#include "ui/shell/NoTips.h"
#include "ui/shell/PageQueue.h"
#include "ui/shell/PlayerInfoPresenter.h"
#include "ui/shell/Shell.h"
#include "ui/shell/TopMenuPages.h"
#include "ui/shell/TopMenuPresenter.h"

namespace {

using namespace Tavrin;
using namespace Tavrin::Omber;
using namespace Tavrin::Omber::GUI;
using Gyre::Intent;
using Gyre::IntentTool::End;
using Tessel::IReturn;
using Tessel::NextFrame;
using Tessel::Routine;

using Log = std::string;

Routine Write(Log& log, std::string what) {
    co_yield NextFrame;
    log += what + " ";
}

template <class Base>
struct Page : Base {
    Log& log;
    std::string name, leaveTag;
    PageQueue queue;
    int steps = 0;  // frames in which it was alive

    Page(Log& log, std::string name) : log(log), name(std::move(name)) {}
    Routine Run(std::string, IReturn<Gyre::Block>& ret) override {
        queue.Open();
        co_yield Write(log, "+" + name);
        Tessel::Executor executor;
        const auto served = executor.Add(queue.Serve());
        co_yield executor.JoinWhile([&] {
            ++steps;
            return !served->Finished();
        });
        ret.Accept([this] { return Write(log, "-" + name + leaveTag); });
    }
    void Interrupt(std::string tag) override {
        leaveTag = std::move(tag);
        queue.Interrupt();
    }
};
struct SummonPage : Page<ISummonPagePresenter> {
    using Page::Page;
    void SetSelectedPackId(const std::string& id) override { log += "pack=" + id + " "; }
};
struct StorePage : Page<IStorePresenter> {
    using Page::Page;
    void Select(int storeNo) override { log += "store=" + std::to_string(storeNo) + " "; }
};

struct Bar : IFunctionalView {
    int selected = -1;
    std::string tips;
    bool isHome = false;
    Routine Enter() override { return {}; }
    Routine Leave() override { return {}; }
    void Select(int idx) override { selected = idx; }
    void SetSecondaryButton(bool) override {}
    void SetAdventureBallInteractable(bool) override {}
    void EnableAdventureBallMain() override { isHome = true; }
    void EnableAdventureBallFight() override {}
    void PlayGoFightAudio() override {}
    void EnableResonateTip() override { tips += 'H'; }
    void DisableResonateTip() override { tips += 'h'; }
    void EnableGuildTip() override { tips += 'G'; }
    void DisableGuildTip() override { tips += 'g'; }
    void EnableSummonTip() override { tips += 'M'; }
    void DisableSummonTip() override { tips += 'm'; }
    void EnableStoreTip() override { tips += 'S'; }
    void DisableStoreTip() override { tips += 's'; }
};
struct Tips : NoTips {
    bool CheckCharacterTipStatus() const override { return true; }
    bool CheckStoreTipStatus() const override { return true; }
};
struct Menu : ITopMenuView {
    Log& log;
    explicit Menu(Log& log) : log(log) {}
    Routine Enter(std::string tag) override { return Write(log, "+menu" + tag); }
    Routine Leave(std::string tag) override { return Write(log, "-menu" + tag); }
};
struct Float : IPublisherFloat {
    bool isShown = false;
    void showFloat() override { isShown = true; }
    void hideFloat() override { isShown = false; }
};

struct BarView : IPlayerInfoView {
    Log& log;
    std::string name;
    int level = 0, coins = 0, rings = 0, gems = 0;
    explicit BarView(Log& log) : log(log) {}
    Routine Enter() override { return Write(log, "+bar"); }
    Routine Leave() override { return Write(log, "-bar"); }
    Routine LoadAndApplyPortrait(Dunmore::IAssetSession&, std::string id) override { return Write(log, id); }
    void DisplayName(const std::string& value) override { name = value; }
    void DisplayLevel(int value) override { level = value; }
    void DisplayCoins(int value) override { coins = value; }
    void DisplayRings(int value) override { rings = value; }
    void DisplayGems(int value) override { gems = value; }
    void DisplayGemDetail(int system, int bought) override {
        log += std::to_string(system) + "+" + std::to_string(bought) + " ";
    }
};
struct TopMenuTest : testing::Test {
    Engine::TestApp app{RegisterShell};
    Log log;
    Player player{[] {
        PlayerState state;
        state.Username = "Pip";
        state.Level = 3;
        state.Coin = 700;
        state.AvatarId = "1";
        return state;
    }()};
    PlayerInfoPresenter::AvatarTable avatars{{"1", {.Id = "1", .Asset = "face1"}},
                                             {"2", {.Id = "2", .Asset = "face2"}}};
    NoAssets assets;
    BarView barView{log};
    PlayerInfoPresenter topBar{barView, player, assets, avatars};
    Bar bar;
    Tips tips;
    Menu menu{log};
    Float publisher;
    Page<IMainPagePresenter> home{log, "home"};
    Page<IHeroPagePresenter> heroes{log, "heroes"};
    Page<ITabPresenter> guild{log, "guild"};
    SummonPage summon{log, "summon"};
    StorePage store{log, "store"};
    Intent region = Gyre::IntentTool::Wrap({[] { return Routine(); }});
    bool settingsDone = false, restarts = false;
    int settingsOpened = 0;
    TopMenuPresenter presenter{{.view = menu,
                                .functionalView = bar,
                                .playerInfoPresenter = topBar,
                                .tipPresenter = tips,
                                .audioPresenter = app.Part<Common::Audio::GameAudio>().Presenter(),
                                .publisher = publisher,
                                .mainPresenter = home,
                                .heroPresenter = heroes,
                                .guildPresenter = guild,
                                .summonPagePresenter = summon,
                                .storePresenter = store,
                                .selectRegionIntent = region,
                                .selectChallengeQuestIntent = End(),
                                .selectRollTypeIntent = End(),
                                .selectHeroIntent = [] { return End(); },
                                .playerSetting = [this](IReturn<bool>& result) -> Routine {
                                    ++settingsOpened;
                                    while (!settingsDone) co_yield NextFrame;
                                    result.Accept(restarts);
                                },
                                .resetIntent = [](IReturn<bool>& result) -> Routine {
                                    result.Accept(true);
                                    co_return;
                                },
                                .playerName = {[] { return Routine(); }}}};
    Tessel::MonadPtr<Intent> run;
    Tessel::Executor executor;

    void Start(std::string tag = {}) {
        run = Tessel::Monad::Do<Intent>([this, tag](IReturn<Intent>& ret) { return presenter.Run(tag, ret); });
        executor.Add(run->Do());
        Step();
    }
    void Step(int frames = 8) {
        for (int i = 0; i < frames; ++i) {
            app.Frames(1);
            executor.Resume(1 / 60.0f);
        }
    }
    Log Seen() { return std::exchange(log, {}); }
};

TEST_F(TopMenuTest, ComesAndLeavesForARegion) {
    Start("X");
    EXPECT_THAT(Seen(), testing::AllOf(testing::HasSubstr("+menuX"), testing::HasSubstr("+home"),
                                       testing::HasSubstr("face1 +bar")));
    EXPECT_EQ(bar.tips, "HSgm");
    EXPECT_TRUE(bar.isHome);
    EXPECT_TRUE(publisher.isShown);

    home.OnSelectRegion.Raise();
    Step();
    ASSERT_TRUE(executor.Empty());
    EXPECT_EQ(run->Result(), region);
    EXPECT_THAT(Seen(), testing::AllOf(testing::HasSubstr("-homeRegionQuestPagePanel"),
                                       testing::HasSubstr("-menuRegionQuestPagePanel"), testing::EndsWith("-bar ")));
    EXPECT_FALSE(publisher.isShown);
    EXPECT_FALSE(publisher.userLogout.HasHandlers());
}

TEST_F(TopMenuTest, PagesLeadToEachOther) {
    Start();
    Seen();
    barView.OnAddGemClicked.Raise();
    Step();
    EXPECT_EQ(Seen(), "store=2 -home +store ");
    EXPECT_EQ(bar.selected, 4);
    home.OnSwitchToEventGashapon.Raise("easter");
    Step();
    EXPECT_EQ(Seen(), "pack=easter -store +summon ");
    bar.OnSelect.Raise(2);
    Step();
    EXPECT_EQ(Seen(), "-summon +guild ");
}

TEST_F(TopMenuTest, SettingsPauseThePageAndMayEndTheMenu) {
    Start();
    const int steps = home.steps;
    barView.OnPortraitClicked.Raise();
    barView.OnPortraitClicked.Raise();
    Step();
    EXPECT_EQ(home.steps, steps);
    EXPECT_EQ(settingsOpened, 1);
    settingsDone = true;
    Step();
    EXPECT_GT(home.steps, steps);
    EXPECT_FALSE(executor.Empty());

    restarts = true;
    barView.OnPortraitClicked.Raise();
    Step();
    EXPECT_TRUE(executor.Empty());
    EXPECT_EQ(run->Result(), End());

    Start();
    presenter.ShowDebugConsole();
    Step();
    EXPECT_TRUE(executor.Empty()) << "so may the console";
}

TEST_F(TopMenuTest, ALogOutWaitsForNobody) {
    for (const bool inSettings : {true, false}) {
        Start();
        if (inSettings) barView.OnPortraitClicked.Raise();
        if (!inSettings)
            home.queue.Enqueue([]() -> Routine {
                for (;;) co_yield NextFrame;
            });
        Step();
        publisher.userLogout.Raise();
        Step(70);
        ASSERT_TRUE(executor.Empty()) << inSettings;
        EXPECT_EQ(run->Result(), End());
    }
    EXPECT_EQ(settingsOpened, 1);
}

// In whatever frame of the entrance, or of a change of tabs, it comes.
TEST_F(TopMenuTest, ALogOutEndsTheMenuAtAnyMoment) {
    for (int frame = 1; frame < 12; ++frame) {
        SCOPED_TRACE(frame);
        run = Tessel::Monad::Do<Intent>([this](IReturn<Intent>& ret) { return presenter.Run({}, ret); });
        executor.Add(run->Do());
        Step(frame);
        if (frame > 6) {
            bar.OnSelect.Raise((bar.selected + 1) % 5);
            Step(frame - 6);
        }
        publisher.userLogout.Raise();
        Step(12);
        ASSERT_TRUE(executor.Empty());
        EXPECT_EQ(run->Result(), End());
        const Log seen = Seen();
        EXPECT_EQ(std::ranges::count(seen, '+'), std::ranges::count(seen, '-'));
    }
}

TEST_F(TopMenuTest, TheTopBarFollowsThePlayer) {
    Start();
    EXPECT_EQ(barView.name, "Pip");
    EXPECT_EQ(barView.level, 3);
    EXPECT_EQ(barView.coins, 700);
    Seen();
    player.SetCoin(650);
    player.SetLevel(4);
    player.SetGem(30, 10, 20);
    player.SetPlayerPortrait("2");
    player.SetPlayerPortrait("nobody");
    player.SetPlayerPortrait("1");
    barView.OnGemDetailPressed.Raise();
    Step();
    EXPECT_EQ(barView.coins, 650);
    EXPECT_EQ(barView.level, 4);
    EXPECT_EQ(barView.gems, 30);
    EXPECT_EQ(Seen(), "10+20 face2 face1 ");
    EXPECT_THAT(app.Logged(Engine::LogLevel::Error), testing::Contains("there is no avatar \"nobody\""));

    publisher.userLogout.Raise();
    Step();
    player.SetCoin(1);
    EXPECT_EQ(barView.coins, 650) << "it is gone";
}

}  // namespace
