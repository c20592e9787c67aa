#include "ui/shell/PageServices.h"

#include <gtest/gtest.h>

#include "app/samples/PageTest.h"
#include "data/backend/Mail.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Templates.h"
#include "net/backend/IBackendUser.h"
#include "ui/shell/OpenPage.h"
#include "ui/shell/ScreenPanel.h"

namespace {

using namespace Tavrin::Omber;

struct Screen final : ScreenPanel {
    int backs = 0, mails = -1;
    Tavrin::Tessel::Routine Enter() {
        return EnterScreen([this] { ++backs; });
    }
    Tavrin::Tessel::Routine Leave() { return LeaveScreen(); }
    Tavrin::Tessel::Routine CountMails() {
        const auto answer = co_yield Services().Send([this] { return Services().user.GetMails(); });
        mails = static_cast<int>(answer.Data.NewMails.size());
    }
};

struct PageServicesTest : PageTest {
    Engine::SceneObject& page = *app.Create("Page");
    Screen& screen = *app.Create("Screen", &page)->AddComponent<Screen>();

    void Do(Tavrin::Tessel::Routine routine) {
        stage.Work.Add(std::move(routine));
        Run();
    }
};

TEST_F(PageServicesTest, ReachEachPartOfAPage) {
    EXPECT_THROW(Do(screen.Enter()), Engine::Exception) << "who forgets them hears of it";
    screen.Object().SetActive(false);
    GUI::InitializeParts(page, stage.Services());
    Do(screen.Enter());
    EXPECT_TRUE(screen.Object().IsActive());
    PressBack();
    EXPECT_EQ(screen.backs, 1);
    Do(screen.Leave());
    PressBack();
    EXPECT_EQ(screen.backs, 1);
}

TEST_F(PageServicesTest, AskTheServerUntilItAnswers) {
    GUI::InitializeParts(page, stage.Services());
    Do(screen.CountMails());
    EXPECT_EQ(screen.mails, -1);
    answers["/p/mails"] = R"({"newMails": {"a": {"msgId": "a"}}, "readMails": {}})";
    PressBack();  // closes the warning
    Run();
    EXPECT_EQ(screen.mails, 1);
}

TEST_F(PageServicesTest, BelongToAPreparedPlayer) {
    const IPlayer& player = stage.Services().user.Player();
    EXPECT_EQ(player.Name(), "Wren");
    EXPECT_EQ(player.Gem(), player.SystemGem() + player.PurchasedGem());
    EXPECT_FALSE(player.MyHeroes().At("17")->SkillIds.empty());
}

TEST_F(PageServicesTest, APageIsThereWhileItIsOpen) {
    const auto source = app.Part<Engine::Assets>().Load<Engine::Template>("pages/team");
    {
        const GUI::OpenPage team(stage.Services(), source);
        EXPECT_FALSE(team.View<UIPanel>().Object().IsActive());
        EXPECT_THROW(team.View<Screen>(), Engine::Exception);
        Run(1);
        EXPECT_TRUE(app.Scenes().FindByName("Team"));
    }
    Run(1);
    EXPECT_FALSE(app.Scenes().FindByName("Team"));
}

}  // namespace
