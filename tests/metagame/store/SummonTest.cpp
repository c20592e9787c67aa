#include "app/samples/PageTest.h"
#include "data/player/GashaponSelectInfo.h"
#include "engine/ui/Image.h"
#include "metagame/store/HeroBannerView.h"
#include "metagame/store/SummonAnimationPagePanel.h"
#include "metagame/store/SummonPagePanel.h"
#include "metagame/store/SummonResultPresenter.h"
#include "metagame/store/SummonSummaryPagePanel.h"
#include "net/backend/IBackendUser.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/FunctionBar.h"

namespace {

using namespace Tavrin::Omber;
using namespace Tavrin::Omber::GUI;
using Backend::GashaponEffect;
using Tavrin::Tessel::IReturn;
using Tavrin::Tessel::Routine;
using testing::ElementsAre;

constexpr Engine::Ticks kHour = 3600 * Engine::kTicksPerSecond;

struct SummonTest : PageTest {
    FunctionBar bar;
    SummonModel model;
    GashaponSelectInfo packs;

    void SetGems(int gems) {
        answers["/p/store/roll"] = R"({"gashaponOutcomes": [], "gem": )" + std::to_string(gems) + "}";
        Run(1);
        Finish(stage.Services().user.RollGashapon("", false)->Do());
        app.Http().requests.clear();
    }
    std::vector<std::string> Rolls() { return Sent("/p/store/roll"); }
    void Finish(Routine routine) {
        stage.Work.Add(std::move(routine));
        Run(30);
    }
    void Answer(const char* button) {
        Press(stage.Services().dialogs->Object(), button);
        Run(30);
    }
};

// ---- The page of the packs -----------------------------------------------------------------------------------------

struct SummonPageTest : SummonTest {
    Engine::SceneObject& page = stage.Make("pages/summon");
    SummonPagePresenter presenter{*page.Get<SummonPagePanel>(), bar, stage.Services(), model, packs};
    Tavrin::Tessel::MonadPtr<Tavrin::Gyre::Block> visit;
    int called = 0;
    Engine::Connections connections;

    SummonPageTest() {
        presenter.OnSelectRollType.Connect(connections, [this](RollType) { ++called; });
    }
    static GashaponPackInfo Pack(const char* id, const char* name, int rolls = 0, int limit = 0) {
        GashaponPackInfo pack;
        pack.Id = id;
        pack.Banner = std::string("pack_") + name;
        pack.Background = pack.Banner + "_large";
        pack.RollCount = rolls;
        pack.MaxLimit = limit;
        return pack;
    }
    void Open() {
        visit =
            Tavrin::Tessel::Monad::Do<Tavrin::Gyre::Block>([this](auto& leave) { return presenter.Run("", leave); });
        Finish(visit->Do());
        Run(60);
    }
    bool IsShown(const char* path) const { return page.FindChild(path)->IsActive(); }
    void Call(const char* button) {
        Press(page, button);
        Run(30);
    }
};

TEST_F(SummonPageTest, PaysWhatItShowsAndOnlyOnce) {
    packs.SetPacks({Pack("1", "bread"), Pack("2", "dark")});
    bar.EnableSummonTip();
    Open();
    EXPECT_FALSE(bar.hasSummonTip);
    EXPECT_EQ(Text(page, "Buttons/Normal/One/Price"), "30");
    EXPECT_EQ(Text(page, "Buttons/Normal/Ten/Price"), "300");

    SetGems(299);
    Call("Buttons/Normal/Ten");
    Answer("Questions/Question/Window/Buttons/Yes");
    EXPECT_TRUE(Rolls().empty()) << "one dewdrop is missing";
    Answer("Questions/SmallQuestion/Window/Buttons/Yes");

    SetGems(300);
    Call("Buttons/Normal/Ten");
    Call("Buttons/Normal/Ten");
    Answer("Questions/Question/Window/Buttons/No");
    EXPECT_TRUE(Rolls().empty());
    EXPECT_EQ(model.RollType, RollType::TenRoll);
    Call("Buttons/Normal/Ten");
    Answer("Questions/Question/Window/Buttons/Yes");
    ASSERT_EQ(Rolls().size(), 1u);
    EXPECT_THAT(Rolls()[0], testing::HasSubstr(R"("packId":"1","isBigPack":true)"));
    EXPECT_EQ(called, 1);
    EXPECT_EQ(packs.CurrentPack()->RollCount, 10);
}

TEST_F(SummonPageTest, StaysWhereAPackIsLockedAndEndsAtOtherRefusals) {
    packs.SetPacks({Pack("1", "bread")});
    Open();
    SetGems(900);
    const auto refuse = [&](const char* why) {
        answers["/p/store/roll"] = why;
        Call("Buttons/Normal/One");
        Answer("Questions/Question/Window/Buttons/Yes");
        Answer("Warnings/Warning/Question/Window/Buttons/Yes");
    };
    refuse("GASHAPON_PACK_LOCKED");
    EXPECT_FALSE(visit->Result());
    refuse("INVALID_ARGUMENT");
    EXPECT_TRUE(visit->Result()) << "the page has ended";
    EXPECT_EQ(called, 0);
}

TEST_F(SummonPageTest, TheFirstCallIsAGift) {
    packs.SetPacks({Pack("1", "bread")});
    presenter.SupressRollConfirmationOnce();
    Open();
    EXPECT_EQ(Text(page, "Buttons/Normal/One/Price"), "0");
    answers["/p/tutorial/summon"] = R"({"gashaponOutcomes": [{"itemId": "100"}], "tutorialFlags": ["a"]})";
    Call("Buttons/Normal/One");
    EXPECT_EQ(called, 1);
    EXPECT_EQ(model.RollResult.Outcomes.size(), 1u);
    Call("Buttons/Normal/One");
    EXPECT_EQ(called, 1) << "now he is asked";
}

TEST_F(SummonPageTest, ShowsEachPackAsItIs) {
    const Engine::Ticks now = stage.Services().user.ServerUtcNow();
    struct {
        int rolls, limit;
        Engine::Ticks left;
        const char* time;
        const char* shown;
    } const cases[] = {{0, 0, 101 * 24 * kHour + kHour, "", "Normal"},
                       {0, 0, 100 * 24 * kHour + kHour, "100d 1h left", "Normal"},
                       {0, 5, 24 * kHour + kHour / 2, "1d 0h left", "Limited/Ten"},
                       {5, 5, 2 * kHour + kHour / 2, "2h left", "Limited/Reached"},
                       {5, 5, 2 * kHour - kHour / 30, "1h 58m left", "Limited/Reached"},
                       {0, 0, -kHour, "0h 0m left", "Normal"}};
    std::vector<GashaponPackInfo> all;
    for (const auto& one : cases) {
        all.push_back(Pack(std::to_string(all.size()).c_str(), "dark", one.rolls, one.limit));
        all.back().EndTime = now + one.left + Engine::kTicksPerSecond * 30;
    }
    packs.SetPacks(all);
    for (int i = 0; i < static_cast<int>(all.size()); ++i) {
        packs.SelectByIndex(i);
        Open();
        const auto& wanted = cases[i];
        EXPECT_EQ(IsShown("Lake/Stone/Time"), *wanted.time != 0) << i;
        if (*wanted.time) EXPECT_EQ(Text(page, "Lake/Stone/Time/Text"), wanted.time);
        for (const char* group : {"Normal", "Limited/Ten", "Limited/Reached"}) {
            EXPECT_EQ(IsShown((std::string("Buttons/") + group).c_str()), group == std::string(wanted.shown)) << i;
        }
        presenter.Interrupt("");
        Run(5);
        Finish(visit->Result()());
    }
}

TEST_F(SummonPageTest, PacksComeToTheMiddleByHand) {
    packs.SetPacks({Pack("a", "bread"), Pack("b", "dark"), Pack("c", "work")});
    Open();
    const auto drag = [&](float from, float to) {
        // The carousel's middle is 285 from the left, and a little above the page's.
        constexpr float kX = 285, kY = 544;
        app.PointerDown(kX, kY + from);
        Run(2);
        for (int i = 1; i <= 10 && from != to; ++i) {
            app.PointerMove(kX, kY + from + (to - from) * static_cast<float>(i) / 10);
            Run(1);
        }
        Run(5);
        app.PointerUp(kX, kY + to);
        Run(60);
        return packs.CurrentPack()->Id;
    };
    EXPECT_EQ(drag(0, 230), "b");
    EXPECT_EQ(drag(0, 900), "c") << "the last one, not the empty place behind it";
    EXPECT_EQ(drag(0, -900), "a");
    EXPECT_EQ(drag(-230, -230), "b") << "touched";
    EXPECT_TRUE(IsShown("Lake/Stone/Cover/Cover"));
}

TEST_F(SummonPageTest, WithoutPacksNobodyIsCalled) {
    Open();
    for (const char* ofPack : {"Buttons/Normal", "Buttons/Limited", "Lake/Stone/Time"}) {
        EXPECT_FALSE(IsShown(ofPack)) << ofPack;
    }
    page.Get<SummonPagePanel>()->OnClickRoll.Raise(RollType::TenRoll);
    Run(30);
    EXPECT_FALSE(visit->Result());
    EXPECT_TRUE(Rolls().empty());
}

// ---- Who has come --------------------------------------------------------------------------------------------------

struct SummonResultTest : SummonTest {
    struct Animation : ISummonAnimationView {
        std::vector<SummonElementViewData> elements;
        int times = 0;
        Routine Display(std::vector<SummonElementViewData> all) override {
            elements = std::move(all);
            ++times;
            return {};
        }
    } animation;
    struct Summary : ISummonSummaryView {
        std::vector<SummonBannerViewData> banners;
        std::string left;
        void ShowDetailInformation() override {}
        void HideDetailInformation() override {}
        Routine Enter(std::vector<SummonBannerViewData> all) override {
            banners = std::move(all);
            OnAbortButtonClicked.Raise();  // too early
            co_yield Tavrin::Tessel::NextFrame;
        }
        Routine Leave(std::string tag) override {
            left = tag;
            return {};
        }
        Tavrin::Tessel::MonadPtr<bool> ShowConfirmDialog(RollType, int, int) override {
            return Tavrin::Tessel::Monad::Of(true);
        }
    } summary;
    int back = 0;
    SummonResultPresenter presenter{animation,
                                    summary,
                                    stage.Services(),
                                    model,
                                    packs,
                                    Tavrin::Gyre::Intent([this](IReturn<Tavrin::Gyre::Intent>& next) {
                                        ++back;
                                        next.Accept(Tavrin::Gyre::IntentTool::End());
                                        return Routine();
                                    })};

    // Of a hero's keepsakes.
    void Add(GashaponEffect effect, const char* hero, int rank, int count, const char* item = nullptr) {
        const auto& items = stage.Services().data.HeroIdToItemId;
        model.RollResult.Outcomes.push_back({effect, item ? item : items.At(hero), count, hero, rank});
    }
    void Show() {
        stage.Work.Add(Tavrin::Gyre::IntentTool::RunAll(Tavrin::Gyre::Intent([this](auto& next) {
                           return presenter.Run(next);
                       }))->Do());
        Run();
    }
};

TEST_F(SummonResultTest, TellsWhoHasComeAndWhatIsLeftOver) {
    model.HeroesBeforeSummon = stage.Services().user.Player().MyHeroes();  // Sula in rank 4, Latch in rank 3
    Add(GashaponEffect::AddItem, "10", 4, 40);
    Add(GashaponEffect::AddItem, "10", 4, 33);
    Add(GashaponEffect::NewHero, "21", 3, 20);
    Add(GashaponEffect::AddItem, "21", 3, 20, "nothing known");
    Add(GashaponEffect::UpgradeHero, "18", 4, 40);
    Add(GashaponEffect::UpgradeHero, "18", 5, 80);
    Add(GashaponEffect::UpgradeHero, "40", 3, 20);  // was never here
    Show();

    std::vector<std::string> stones, cards;
    for (const auto& one : animation.elements) {
        stones.push_back(one.HeroNameKey + " " + std::to_string(one.EffectiveRank) + " " + one.SplashImageKey +
                         (one.IsNewOrUpgradeHero ? " himself" : ""));
    }
    EXPECT_THAT(
        stones,
        ElementsAre("CharacterName/h0003 4 h0003s4_figure", "CharacterName/h0003 0 h0003s3_figure",
                    "CharacterName/h0004 3 h0004s3_figure himself", "CharacterName/h0002 4 h0002s4_figure himself",
                    "CharacterName/h0002 5 h0002s5_figure himself", "CharacterName/h0008 3 h0008s3_figure himself"));
    for (const auto& one : summary.banners) {
        cards.push_back(std::to_string(one.RankBefore) + ">" + std::to_string(one.RankAfter) + " " +
                        std::to_string(one.ReturnedItemCount));
    }
    EXPECT_THAT(cards, ElementsAre("0>0 0", "0>0 0", "0>0 0", "3>4 20", "4>5 40", "3>3 0"));

    summary.OnAbortButtonClicked.Raise();
    Run();
    EXPECT_EQ(back, 1);
    EXPECT_EQ(summary.left, "SummonPagePanel");
}

TEST_F(SummonResultTest, TheSameCallAgain) {
    SetGems(30);
    model.RollType = RollType::OneRoll;
    Show();
    model.RollResult.IsReachMaxLimit = true;
    const auto again = [&] {
        summary.OnRollAgainButtonClicked.Raise();
        Run(30);
    };
    again();
    EXPECT_TRUE(Rolls().empty()) << "nobody is left there";
    Answer("Warnings/Warning/Question/Window/Buttons/Yes");
    model.RollResult.IsReachMaxLimit = false;
    answers["/p/store/roll"] = R"({"gashaponOutcomes": [], "gem": 0})";
    again();
    EXPECT_EQ(Rolls().size(), 1u);
    EXPECT_EQ(animation.times, 2);
    again();
    EXPECT_EQ(Rolls().size(), 1u) << "no dewdrops are left";
}

TEST_F(SummonTest, ACardForgetsWhoWasOnItBefore) {
    Engine::SceneObject& page = stage.Make("pages/summoned");
    HeroBannerView& card = Part<HeroBannerView>(page, "Summary/One/Card");
    const auto frame = [&](int rank, bool isHero) {
        card.Display({.EffectiveRank = rank, .IsNewOrUpgradeHero = isHero});
        card.ShowDetailInformation();
        EXPECT_EQ(page.FindChild("Summary/One/Card/New")->IsActiveSelf(), isHero);
        return Part<Engine::Image>(page, "Summary/One/Card/Frame").Sprite().Slot()->name;
    };
    const std::string plain = frame(2, true);
    EXPECT_NE(frame(5, true), plain);
    EXPECT_EQ(frame(0, false), plain) << "an odd number of keepsakes";
}

// ---- Stones --------------------------------------------------------------------------------------------------------

TEST_F(SummonTest, StonesAreTouchedAndOpenUntilThePlayerHasSeenEnough) {
    Engine::SceneObject& page = stage.Make("pages/summoned");
    page.SetActive(true);
    SummonAnimationPagePanel& roll = *page.Get<SummonResultPage>()->animation;
    Engine::Connections connections;
    bool areTouched = false;
    roll.OnHoverOnAllStones.Connect(connections, [&] { areTouched = true; });
    const SummonElementViewData orrin{.HeroNameKey = "CharacterName/h0004",
                                      .TotemKey = "h0004_M",
                                      .HeadImageKey = "h0004s5",
                                      .SplashImageKey = "h0004s5_figure",
                                      .SplashOffsetKey = "h0004s5_UIOffset",
                                      .EffectiveRank = 5,
                                      .IsNewOrUpgradeHero = true};
    const SummonElementViewData nobody{
        .HeroNameKey = "x", .TotemKey = "x", .SplashImageKey = "x", .SplashOffsetKey = "x"};
    const auto show = stage.Work.Add(roll.Display({orrin, nobody, orrin}));
    Run(120);
    const auto touch = [&](const char* stone) {
        app.Tap(*page.FindChild(std::string("Roll/Phase1/Stones/") + stone + "/Stone"));
        Run(20);
    };
    touch("8");
    touch("8");
    touch("10");
    EXPECT_FALSE(areTouched) << "one of them twice";
    touch("9");
    EXPECT_TRUE(areTouched);
    Run(260);

    const auto tap = [&] {
        Press(page, "Roll/Phase2/Tap");
        Run(260);
    };
    tap();
    EXPECT_EQ(Text(page, "Roll/Phase2/Who/Slides/Name/Label"), "Orrin");
    EXPECT_TRUE(page.FindChild("Roll/Phase2/Who/Slides/Stars/5")->IsActive());
    tap();
    tap();
    EXPECT_FALSE(page.FindChild("Roll/Phase2/Who/Slides/Stars/5")->IsActive()) << "somebody without pictures";
    EXPECT_FALSE(show->Finished());
    PressBack();
    Run(30);
    EXPECT_TRUE(show->Finished());
    EXPECT_FALSE(roll.Object().IsActive());
}

}  // namespace
