#include <gtest/gtest.h>

#include "app/samples/PageTest.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "metagame/heroes/HeroSelectInfo.h"
#include "metagame/heroes/HeroSelectPresenter.h"
#include "net/backend/IBackendUser.h"
#include "ui/common/ICustomButton.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/NoTips.h"
#include "ui/shell/ShowHeroCard.h"

namespace {

using namespace Tavrin;
using namespace Tavrin::Omber;
using namespace Tavrin::Omber::GUI;
using Engine::SceneObject;
using Engine::Toggle;

struct Tips : NoTips {
    bool HasResonateTip(const std::string& heroId) const override { return heroId == "18"; }
};

// The rich player has five heroes, 25 keepsakes of Orrin, who comes for 20, and none of Hum and Morrow.
struct HeroListTest : PageTest {
    SceneObject& page = stage.Make("pages/heroes");
    HeroSelectPanel& panel = Part<HeroSelectPanel>(page, "Page/List");
    SceneObject& dialogs = stage.Services().dialogs->Object();
    Tips tips;
    HeroSelectInfo info{stage.Services().data.Heroes, stage.Services().data.HeroSkills};
    HeroSelectPresenter presenter{panel, stage.Services(), info, tips};
    int shown = 0;
    Engine::Connections connections;
    Tessel::MonadPtr<Gyre::Block> visit;

    HeroListTest() {
        page.SetActive(true);
        presenter.OnShowHeroInformation.Connect(connections, [this] { ++shown; });
        Enter();
    }
    void Enter() {
        visit = Tessel::Monad::Do<Gyre::Block>(
            [this](Tessel::IReturn<Gyre::Block>& ret) { return presenter.Run("", ret); });
        stage.Work.Add(visit->Do());
        Run(30);
    }
    const SceneObject& CardAt(int index) const { return panel.GetHeroCardRectTransform(index)->Object(); }
    void Touch(int index) {
        CardAt(index).Get<ICustomButton>()->OnClickEvent().Raise();
        Run();
    }
    void Show(const char* colour, bool isShown) {
        Part<Toggle>(page, ("Page/List/Side/" + std::string(colour)).c_str()).SetOn(isShown);
    }
    // Whom the list names, and "-" for those who aren't here.
    std::string Names() const {
        std::string names;
        for (int i = 0; panel.GetHeroCardRectTransform(i); ++i) {
            const SceneObject& card = CardAt(i);
            names += card.FindChild("Hero")->IsActive()      ? Text(card, "Hero/Name") + " "
                     : card.FindChild("Missing")->IsActive() ? "- "
                                                             : ". ";
        }
        return names;
    }
};

TEST_F(HeroListTest, TheBestComeFirstAndThenWhoIsNearest) {
    EXPECT_EQ(Names(), "Tansy Sula Latch Captain Huff Inken - - - . . ");
    EXPECT_TRUE(CardAt(2).FindChild("Hero/New")->IsActive());
    EXPECT_FALSE(CardAt(0).FindChild("Hero/New")->IsActive());
    EXPECT_TRUE(CardAt(5).FindChild("Call")->IsActive()) << "there are keepsakes enough";
    EXPECT_FALSE(CardAt(6).FindChild("Call")->IsActive());
    EXPECT_EQ(presenter.GetHeroCardIndex("27"), 6) << "he comes for fewer than Morrow";
    EXPECT_EQ(presenter.GetHeroCardIndex("1"), 0);
    EXPECT_EQ(presenter.GetHeroCardIndex("10"), 1);
    EXPECT_EQ(presenter.GetHeroCardIndex("nobody"), -1);

    Show("Gold", false);
    EXPECT_EQ(Names(), "Sula Latch Captain Huff Inken - - . . . . ") << "Orrin is black too";
    Show("Black", false);
    Show("White", false);
    EXPECT_EQ(Names(), ". . . . . . . . . . ");
    EXPECT_TRUE(page.FindChild("Page/List/Cards/Tray/Nobody")->IsActive());
}

TEST_F(HeroListTest, ATouchedHeroIsLookedAtAmongTheOthers) {
    Touch(2);
    EXPECT_EQ(shown, 1);
    EXPECT_EQ(info.HeroSelector.CurrentHero()->Hero->HeroId, "18");
    info.HeroSelector.Previous();
    EXPECT_EQ(info.HeroSelector.CurrentHero()->Hero->HeroId, "10");
    Touch(7);
    EXPECT_EQ(info.HeroSelector.CurrentHero()->Hero->HeroId, "40") << "whoever can't be called yet is shown too";
    Touch(9);
    EXPECT_EQ(shown, 2);

    presenter.Interrupt("HeroInformationPanel");
    Run();
    EXPECT_TRUE(visit->Result());
}

TEST_F(HeroListTest, AHeroIsCalledForHisKeepsakes) {
    Touch(5);
    EXPECT_EQ(Text(dialogs, "Questions/Question/Window/Place/Call/Text"),
              "Orrin remembers the way now. Shall we call? It takes 20 keepsakes.");
    Press(dialogs, "Questions/Question/Window/Buttons/No");
    EXPECT_TRUE(app.Http().requests.empty());

    Touch(5);
    Press(dialogs, "Questions/Question/Window/Buttons/Yes");
    Run(10);
    EXPECT_TRUE(dialogs.FindChild("Warnings/Warning")->IsActive()) << "nobody answers";
    PressBack();
    EXPECT_EQ(app.Http().requests.size(), 1u) << "it is for the player to try again";
    EXPECT_EQ(Names(), "Tansy Sula Latch Captain Huff Inken - - - . . ");

    answers["/p/hero/summon"] = R"({"item": {"id": "103", "count": 5}, "hero": {"id": "21", "level": 1, "rank": 3}})";
    Touch(5);
    Press(dialogs, "Questions/Question/Window/Buttons/Yes");
    Run(10);
    EXPECT_EQ(Names(), "Tansy Sula Latch Captain Huff Inken Orrin - - . . ");
    EXPECT_EQ(shown, 0);
}

TEST_F(HeroListTest, KeepsakesAreTradedForRings) {
    Press(page, "Page/List/Side/TradeIn");
    EXPECT_EQ(Text(CardAt(0), "Keepsakes/Count"), "12");
    EXPECT_FALSE(CardAt(5).FindChild("Call")->IsActive());
    Touch(5);
    EXPECT_FALSE(page.FindChild("Popups/TradeIn")->IsActive()) << "he has to come first";

    Touch(0);
    const SceneObject& popup = *page.FindChild("Popups/TradeIn");
    EXPECT_EQ(Text(popup, "Window/Hero/Hero/Name"), "Tansy");
    auto& slider = Part<Engine::Slider>(popup, "Window/Slider");
    slider.SetValue(0.52f);
    EXPECT_FLOAT_EQ(slider.Value(), 0.5f) << "the knob stands on a whole one";
    slider.SetValue(1);
    EXPECT_EQ(Text(popup, "Window/Exchange/Gain"), "120");
    answers["/p/item/exchange"] = R"({"coin": 1, "ring": 1440, "soul": 1, "items": {"100": {"count": 0}}})";
    Press(popup, "Window/Buttons/Yes");
    Press(dialogs, "Questions/SmallQuestion/Window/Buttons/Yes");
    Run(10);
    Press(dialogs, "Questions/SmallNotice/Window/Buttons/Yes");
    EXPECT_EQ(stage.Services().user.Player().Ring(), 1440);
    EXPECT_EQ(Text(CardAt(0), "Keepsakes/Count"), "0");
    EXPECT_EQ(shown, 0);
    Press(page, "Page/List/Side/TradeIn");
    EXPECT_FALSE(CardAt(0).FindChild("Keepsakes")->IsActive());
}

TEST_F(HeroListTest, ALongListShowsThePageOfACard) {
    std::vector<HeroViewData> heroes(27, {.CardKey = "h0001s3", .TotemMidKey = "h0001_M"});
    panel.UpdateHeroes(heroes);
    Run();
    EXPECT_EQ(Names().size(), 2 * 30u) << "rows are whole";
    const auto& list = Part<Engine::ScrollView>(page, "Page/List/Cards/Tray/View");
    const auto isInSight = [&](int index) {
        const Engine::Vector3 place = list.Transform().PointToLocal(CardAt(index).Transform().Position());
        return std::abs(place.y) < list.Object().Rect()->Height() / 2 - 104;
    };
    for (const int index : {26, 0, 13, 19, 22, 5}) {
        panel.MakeCardVisible(index);
        Run(1);
        EXPECT_TRUE(isInSight(index)) << index;
    }
    panel.MakeCardVisible(14);
    const float place = list.VerticalPosition();
    panel.MakeCardVisible(99);
    presenter.Interrupt("");
    Run();
    stage.Work.Add(visit->Result()());
    Run(30);
    EXPECT_FALSE(panel.Object().IsActive());
    panel.Object().SetActive(true);
    Run(1);
    EXPECT_EQ(list.VerticalPosition(), place) << "it is found as it was left";
}

}  // namespace
