#include <gtest/gtest.h>

#include "app/samples/PageTest.h"
#include "async/monads/Job.h"
#include "data/player/LevelSelectInfo.h"
#include "data/player/ResonateModel.h"
#include "engine/text/Dates.h"
#include "metagame/home/MainPagePanel.h"
#include "metagame/home/MainPagePresenter.h"
#include "net/backend/IBackendUser.h"
#include "net/http/RequestError.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/TipPresenter.h"
#include "ui/shell/WarningPanels.h"

namespace {

using namespace Tavrin;
using namespace Tavrin::Omber;
using namespace Tavrin::Omber::GUI;
using Engine::ErrorPtr;
using Engine::SceneObject;
using Tessel::IReturn;
using Tessel::None;
using Tessel::Routine;
using testing::ElementsAre;
using testing::IsEmpty;

ErrorPtr ServerError(const char* code) {
    return std::make_shared<Net::RequestException>(std::make_shared<Net::RequestError>(code, ""));
}

// A page that opens from the home page. It fails with these errors, and stays open until it is closed.
struct SubPage {
    ErrorPtr refreshError, error;
    int visits = 0;
    bool isOpen = false;
    bool isSilent = false;  // no answer comes
    bool hasNews = false;

    HomeButton Button(std::string name) {
        return {.name = std::move(name),
                .page = [this](IReturn<None>& ret) -> Routine {
                    ++visits;
                    for (isOpen = true; isOpen;) co_yield Tessel::NextFrame;
                    if (error) ret.Fail(error);
                },
                .refresh = [this](IReturn<None>& ret) -> Routine {
                    while (isSilent) co_yield Tessel::NextFrame;
                    if (refreshError) ret.Fail(refreshError);
                },
                .hasNews = [this] { return hasNews; }};
    }
};

// The rich player has the chapters 1 to 3. The trials are open until the end of the day.
struct MainPageTest : PageTest {
    SceneObject& page = stage.Make("pages/home");
    MainPagePanel& view = *page.Get<MainPagePanel>();
    const Backend::IBackendUser& user = stage.Services().user;
    LocalStorage& storage = stage.Services().storage;
    LevelSelectInfo levels{stage.Services().data.Chapters, storage};
    ResonateModel resonate{storage};
    TipPresenter tips{{user.Player(), stage.Services().data.Heroes, resonate, storage, storage, storage, levels}};
    SubPage mailbox, missions, news, banners;
    int refreshed = 0;
    ErrorPtr refusedChapters;
    bool isInLesson = false, isAsked = false;
    std::unique_ptr<MainPagePresenter> presenter;
    std::vector<std::string> left;  // where the player went
    Gyre::Block leave;              // handed over at the end

    const Engine::Ticks today = *Engine::DateOf({2026, 5, 12, 20});
    Engine::Connections connections;

    MainPageTest() {
        app.SetUtc(today);
        page.SetActive(false);
        OpenTrialsUntil(today + 4 * 3600 * Engine::kTicksPerSecond);
        storage.SetBannerLastSeenDate(today);
        presenter = std::make_unique<MainPagePresenter>(
            MainPageParts{.view = view,
                          .warningView = *stage.Services().sending.warning,
                          .levels = levels,
                          .user = user,
                          .storage = storage,
                          .tips = tips,
                          .buttons = Buttons(),
                          .isInLesson = [this] { return isInLesson; },
                          .isAsked = [this] { return isAsked; },
                          .refreshChapters =
                              [this] {
                                  ++refreshed;
                                  if (refusedChapters) return Tessel::Monad::Failed<None>(refusedChapters);
                                  levels.RefreshChapterList({}, user.Player().MyQuests());
                                  return Tessel::Monad::NoneMonad();
                              }});
        presenter->OnSelectRegion.Connect(connections, [this] { left.emplace_back("region"); });
        presenter->OnSelectChallengeQuest.Connect(connections, [this] { left.emplace_back("challenge"); });
    }
    std::vector<HomeButton> Buttons() {
        HomeButton offers = banners.Button("Offers/Banner"), optional = news.Button("SubPages/News");
        offers.hasNews = nullptr;
        offers.refresh = nullptr;
        offers.opensDaily = true;
        optional.isOptional = true;
        return {offers, optional, mailbox.Button("SubPages/Mail"), missions.Button("SubPages/Missions")};
    }
    void OpenTrialsUntil(Engine::Ticks end) {
        Backend::EventData event;
        event.EffectValue = "200";
        event.EndTime = end;
        levels.RefreshChapterList({event}, user.Player().MyQuests());
    }
    void Begin() {
        const auto run =
            Tessel::Monad::Do<Gyre::Block>([this](IReturn<Gyre::Block>& ret) { return presenter->Run("", ret); });
        stage.Work.Add(Tessel::Step([this, run]() -> Routine { leave = co_yield run; })->Do());
        Run(60);
    }
    void Leave() {
        presenter->Interrupt("");
        Run();
        stage.Work.Add(leave());
        Run(30);
    }
    void Click(const char* object) {
        Part<Engine::Button>(page, object).Click();
        Run(60);
    }
    bool HasDot(const char* button) const { return page.FindChild(button)->IsActiveSelf(); }
    bool IsWarned() const { return stage.Services().dialogs->warning->Object().FindChild("Question")->IsActive(); }
    std::string Region() const { return Text(page, "Chapter/Name/Region"); }
    std::vector<std::string> Pictures() const {
        std::vector<std::string> names;
        for (const SceneObject* picture : page.FindChild("MainImage")->Children()) names.push_back(picture->Name());
        return names;
    }
};

TEST_F(MainPageTest, ThePlayerGoesIntoTheChapterThatHeSees) {
    Begin();
    EXPECT_EQ(Region(), "Suppermead");
    EXPECT_THAT(Pictures(), ElementsAre("GoldMeadow"));
    Click("Chapter/Later");
    EXPECT_EQ(Region(), "Ferrywait");
    EXPECT_THAT(Pictures(), ElementsAre("Quarnvik"));
    presenter->PressTabAgain();
    EXPECT_THAT(left, ElementsAre("region"));

    Click("Categories/Trials");
    EXPECT_EQ(Region(), "Odd Hours");
    Click("Categories/Trials");
    EXPECT_THAT(left, ElementsAre("region", "challenge"));

    Click("Categories/Regions");
    EXPECT_EQ(Text(page, "Chapter/Name/Number"), "Closed for supper");
    EXPECT_TRUE(page.FindChild("Lock")->IsActiveSelf());
    presenter->PressTabAgain();
    Click("Categories/Events");  // there is none
    EXPECT_EQ(levels.Category(), ChapterCategory::Region);
    EXPECT_EQ(left.size(), 2u) << "a locked chapter was entered";
}

TEST_F(MainPageTest, OfManyChaptersInAHurryOnlyTheLastStays) {
    Begin();
    for (int i = 0; i < 4; ++i) {
        Part<Engine::Button>(page, "Chapter/Later").Click();
        Run(2 + i);
    }
    Run(60);
    EXPECT_THAT(Pictures(), ElementsAre("Quarnvik"));
}

TEST_F(MainPageTest, AChapterThatClosesIsNotEntered) {
    Begin();
    Click("Categories/Trials");
    app.SetUtc(today + 5 * 3600 * Engine::kTicksPerSecond);
    presenter->PressTabAgain();
    Run(60);
    EXPECT_EQ(refreshed, 1);
    EXPECT_THAT(left, IsEmpty());
    EXPECT_EQ(Region(), "Suppermead") << "the only trial is over, so it is the story's turn";
    presenter->PressTabAgain();
    EXPECT_THAT(left, ElementsAre("region"));
}

TEST_F(MainPageTest, ACategoryThatClosesWhileThePlayerIsElsewhereIsLitNoLonger) {
    Begin();
    Click("Categories/Trials");
    Leave();
    levels.RefreshChapterList({}, user.Player().MyQuests());
    Begin();
    EXPECT_TRUE(page.FindChild("Categories/Story/Base")->IsActive());
    EXPECT_FALSE(page.FindChild("Categories/Trials/Base")->IsActive());
}

// The player has been told, and goes on with the story.
TEST_F(MainPageTest, ARefusedListOfChaptersEndsNothing) {
    refusedChapters = ServerError("INVALID_ARGUMENT");
    Begin();
    Click("Categories/Trials");
    app.SetUtc(today + 5 * 3600 * Engine::kTicksPerSecond);
    presenter->PressTabAgain();
    Run(60);
    EXPECT_EQ(Region(), "Suppermead");
    presenter->PressTabAgain();
    EXPECT_THAT(left, ElementsAre("region"));
}

TEST_F(MainPageTest, OnePageOpensAtATime) {
    mailbox.hasNews = true;
    Begin();
    EXPECT_TRUE(HasDot("SubPages/Mail/New"));
    EXPECT_FALSE(HasDot("SubPages/News/New"));
    Click("SubPages/Mail");
    Click("SubPages/News");
    presenter->PressTabAgain();
    Click("Chapter/Later");
    EXPECT_EQ(mailbox.visits, 1);
    EXPECT_EQ(news.visits, 0);
    EXPECT_THAT(left, IsEmpty());
    EXPECT_EQ(Region(), "Suppermead");
    mailbox.hasNews = false;
    mailbox.isOpen = false;
    Run();
    EXPECT_FALSE(HasDot("SubPages/Mail/New"));

    Click("SubPages/Missions");
    missions.error = ServerError("SESSION_EXPIRED");
    missions.isOpen = false;
    Run();
    EXPECT_TRUE(leave) << "without the server's answers there is no going on";
}

TEST_F(MainPageTest, OffersComeOnceADay) {
    storage.SetBannerLastSeenDate(today - 86400 * Engine::kTicksPerSecond);
    Begin();
    ASSERT_TRUE(banners.isOpen);
    // It leads to a chapter, which is shown once the offers have gone.
    levels.LevelSelector().SetToChapterIfExist("200");
    EXPECT_EQ(Region(), "Suppermead");
    banners.isOpen = false;
    Run(60);
    EXPECT_EQ(Region(), "Odd Hours");
    EXPECT_THAT(Pictures(), ElementsAre("OddHours"));
    EXPECT_THAT(left, IsEmpty());
    Leave();
    EXPECT_THAT(Pictures(), IsEmpty());
    Begin();
    EXPECT_EQ(banners.visits, 1);
}

TEST_F(MainPageTest, OffersComeBeforeALessonButNotInOne) {
    storage.SetBannerLastSeenDate(today - 86400 * Engine::kTicksPerSecond);
    int entered = 0;
    presenter->OnEnterEnded.Connect(connections, [&] { ++entered; });
    isInLesson = true;
    Begin();
    EXPECT_FALSE(banners.isOpen);
    EXPECT_EQ(entered, 1);
    Leave();
    isInLesson = false;
    Begin();
    EXPECT_TRUE(banners.isOpen) << "the next time he is free";
    EXPECT_EQ(entered, 1);
    banners.isOpen = false;
    Run();
    EXPECT_EQ(entered, 2) << "now a lesson may begin";
}

TEST_F(MainPageTest, ALessonWaitsUntilTheQuestionWhetherHeLeavesIsAnswered) {
    storage.SetBannerLastSeenDate(today - 86400 * Engine::kTicksPerSecond);
    presenter->OnEnterEnded.Connect(connections, [this] { isInLesson = true; });
    isAsked = true;
    Begin();
    Run(180);
    EXPECT_FALSE(banners.isOpen);
    isAsked = false;
    Run();
    EXPECT_TRUE(banners.isOpen);
    isAsked = true;
    banners.isOpen = false;
    Run();
    EXPECT_FALSE(isInLesson);
    isAsked = false;
    Run();
    EXPECT_TRUE(isInLesson);
}

TEST_F(MainPageTest, WithoutNewsOrNetworkOneCanPlay) {
    news.refreshError = ServerError("NOT_FOUND");
    mailbox.refreshError = ServerError("NETWORK_ERROR");
    Begin();
    for (int i = 0; i < 2; ++i) {
        ASSERT_TRUE(IsWarned());
        PressBack();
        Run(30);
    }
    EXPECT_FALSE(IsWarned());
    presenter->PressTabAgain();
    EXPECT_THAT(left, ElementsAre("region"));
    EXPECT_FALSE(leave);
}

TEST_F(MainPageTest, NobodyWaitsForRedDots) {
    news.isSilent = mailbox.isSilent = missions.isSilent = true;
    Begin();
    Run(120);
    presenter->PressTabAgain();
    EXPECT_THAT(left, ElementsAre("region"));

    Click("SubPages/Mail");  // asks for itself
    mailbox.hasNews = news.hasNews = true;
    news.refreshError = ServerError("NETWORK_ERROR");
    news.isSilent = mailbox.isSilent = false;
    Run();
    EXPECT_TRUE(HasDot("SubPages/News/New")) << "it lights when the answer comes";
    EXPECT_FALSE(HasDot("SubPages/Mail/New"));
    EXPECT_FALSE(IsWarned()) << "he can do without, and is reading his letters";

    missions.refreshError = ServerError("SESSION_EXPIRED");
    missions.isSilent = false;
    mailbox.isOpen = false;
    Run();
    ASSERT_TRUE(IsWarned());
    PressBack();
    Run(30);
    EXPECT_TRUE(leave);
}

TEST_F(MainPageTest, WithoutItsServerThePageLeaves) {
    mailbox.refreshError = ServerError("SESSION_EXPIRED");
    Begin();
    EXPECT_FALSE(leave);
    PressBack();
    Run(30);
    EXPECT_TRUE(leave);
}

// A tab was pressed at once.
TEST_F(MainPageTest, InterruptedAtTheDoorItLeaves) {
    const auto run =
        Tessel::Monad::Do<Gyre::Block>([this](IReturn<Gyre::Block>& ret) { return presenter->Run("", ret); });
    stage.Work.Add(run->Do());
    Run(2);
    presenter->Interrupt("");
    Run(60);
    EXPECT_TRUE(run->Result());
}

}  // namespace
