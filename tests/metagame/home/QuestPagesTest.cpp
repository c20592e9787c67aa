#include <gtest/gtest.h>

#include "app/samples/PageTest.h"
#include "data/player/PointEventInfo.h"
#include "metagame/heroes/FightArrangementPresenter.h"
#include "metagame/home/ChallengeQuestPagePanel.h"
#include "metagame/home/ChallengeQuestPresenter.h"
#include "metagame/home/IPointEventPresenter.h"
#include "metagame/home/RegionQuestPagePanel.h"
#include "metagame/home/RegionQuestPresenter.h"
#include "net/backend/IBackendUser.h"
#include "net/http/RequestError.h"

namespace {

using namespace Tavrin;
using namespace Tavrin::Omber;
using namespace Tavrin::Omber::GUI;
using Engine::SceneObject;
using Engine::Vector2;
using Gyre::Intent;
using testing::ElementsAre;
using testing::IsEmpty;

// ---- What a sign says ----------------------------------------------------------------------------------------------

QuestInfo QuestOf(const std::string& id, DisplayItemType shows = DisplayItemType::FullItem) {
    QuestInfo quest;
    quest.Id = id;
    quest.LevelId = "main_" + id;
    quest.DisplayItemType = shows;
    return quest;
}

// The rich player has level 17, and has won the first chapters.
struct QuestViewDataTest : PageTest {
    const IPlayer& player = stage.Services().user.Player();
    const FullItemQuestViewData::ItemTable& items = stage.Services().data.Items;
};

TEST_F(QuestViewDataTest, Title) {
    QuestInfo quest = QuestOf("1001");
    quest.LevelId = "main/001/002";
    quest.RecommendLevel = player.Level() + 5;
    EXPECT_EQ(QuestViewData(quest, player).QuestNameKey, "Quest Name/main_001_002");
    EXPECT_FALSE(QuestViewData(quest, player).IsLowerThanRecommendLevel);
    ++quest.RecommendLevel;
    EXPECT_TRUE(QuestViewData(quest, player).IsLowerThanRecommendLevel);
}

TEST_F(QuestViewDataTest, WhatIsFoundOnceIsNotPromisedAgain) {
    using enum DisplayItemType;
    EXPECT_EQ(QuestViewData::GetDisplayItemType(QuestOf("1001", FirstItem), player), NoneItem);
    EXPECT_EQ(QuestViewData::GetDisplayItemType(QuestOf("1001", FullItem), player), FullItem);
    EXPECT_EQ(QuestViewData::GetDisplayItemType(QuestOf("never", FirstItem), player), FullItem);
}

TEST_F(QuestViewDataTest, Things) {
    const auto names = [&](const char* text) {
        std::vector<std::string> keys;
        for (const auto& item : FullItemQuestViewData::ExtractDropItems(text, items)) keys.push_back(item.NameKey);
        return keys;
    };
    EXPECT_THAT(names("-1"), IsEmpty());
    EXPECT_THAT(names("101;-1;100"), ElementsAre("Item/item_name_101", "Item/item_name_100"));
    EXPECT_THAT(names("nothing known;101;"), ElementsAre("Item/item_name_101"));
}

// ---- The pages -----------------------------------------------------------------------------------------------------

std::string QuestJson(const std::string& id, const std::string& place) {
    return R"({"id": ")" + id + R"(", "name": "", "levelId": "main_001_001", "questLocation": ")" + place +
           R"(", "subTitle": "Story", "chapter": "1", "displayDropItem": "101;100",
             "displayDropType": "fourItem", "recommendLevel": 1, "requireLevel": 1, "requireQuestId": "",
             "sceneId": "", "heroLimitId": "-1"})";
}

struct QuestPageTest : PageTest {
    LocalStorage storage{app.Part<Engine::Preferences>(), app.Clock()};
    LevelSelectInfo levels{stage.Services().data.Chapters, storage};
    // How the team page ends, and how often it has opened.
    FightArrangementResult::StatusFlag teamAnswers = FightArrangementResult::StatusFlag::None;
    Engine::ErrorPtr teamFails;
    int arranged = 0, refreshed = 0;
    std::function<void()> refresh;  // what the server then lists
    Intent back = Intent([](Tessel::IReturn<Intent>&) { return Tessel::Routine(); });
    Intent hero = Intent([](Tessel::IReturn<Intent>&) { return Tessel::Routine(); });
    QuestPageParts parts{.services = stage.Services(),
                         .levels = levels,
                         .arrangeTeam =
                             [this](Tessel::IReturn<FightArrangementResult>& ret) {
                                 ++arranged;
                                 teamFails ? ret.Fail(teamFails) : ret.Accept({teamAnswers});
                                 return Tessel::Routine();
                             },
                         .refreshChapterList =
                             [this] {
                                 ++refreshed;
                                 if (refresh) refresh();
                                 return Tessel::Monad::NoneMonad();
                             },
                         .heroInformationIntent = [this] { return hero; },
                         .backIntent = back};
    Tessel::MonadPtr<Intent> visit;

    QuestPageTest() {
        levels.RefreshChapterList({}, stage.Services().user.Player().MyQuests());
        levels.LevelSelector().ChangeCategory(ChapterCategory::Main);
        levels.LevelSelector().SetToFirstChapter();
        List({"1001", "9001", "9002"});
    }

    // What the chapter has. The player has won those of the story.
    void List(const std::vector<std::string>& ids) {
        std::string quests;
        for (const std::string& id : ids) quests += (quests.empty() ? "" : ",") + QuestJson(id, "OvenRow");
        Answer(quests);
    }
    void Answer(const std::string& quests) {
        answers["/p/chapter"] = R"({"questInfos": [)" + quests + R"(]}, "meta": {"nextRefreshDuration": 3600})";
    }
    std::string Shown() { return levels.LevelSelector().QuestSelectionCache(); }

    void Visit(QuestPagePresenter& presenter, std::string from = "TopMenuPanel") {
        visit = Tessel::Monad::Do<Intent>(
            [&presenter, from](Tessel::IReturn<Intent>& ret) { return presenter.Run(from, ret); });
        stage.Work.Add(visit->Do());
        Run(150);
    }
    // The page has ended, and goes on with this.
    bool LeadsTo(const Intent& next) {
        Run(40);
        return visit->Result() == next;
    }
};

struct RegionQuestTest : QuestPageTest {
    SceneObject& page = stage.Make("pages/quests/region");
    RegionQuestPagePanel& view = *page.Get<RegionQuestPagePanel>();
    RegionQuestPresenter presenter{view, parts};

    // The middle of the wheel, which is where a lesson says.
    static constexpr Vector2 kMiddle{1436, 664};
};

TEST_F(RegionQuestTest, TheNextQuestIsInTheMiddle) {
    struct {
        std::vector<std::string> quests;
        std::string last, shown;
    } const cases[] = {
        {{"1001", "9001", "9002"}, "", "9001"},     {{"1001", "9001", "9002"}, "1001", "9001"},
        {{"1001", "1002", "9002"}, "1001", "1001"},  // whoever plays an old one again may go on with it
        {{"1001", "9001", "9002"}, "9002", "9002"}, {{"0999", "1001"}, "1001", "1001"},
        {{"9001", "9002"}, "gone", "9001"},         {{"1001", "1002", "9002"}, "gone", "1001"},
    };
    for (const auto& [quests, last, shown] : cases) {
        SCOPED_TRACE(last + " of " + quests[0] + ", " + quests[1]);
        List(quests);
        levels.LevelSelector().SetQuestSelectionCache(last);
        Visit(presenter);
        EXPECT_EQ(Shown(), shown);
        EXPECT_TRUE(page.FindChild("Wheel/Signs/" + shown + "/Light")->IsActive());
        PressBack();
        EXPECT_TRUE(LeadsTo(back));
    }
}

TEST_F(RegionQuestTest, TouchesAndDrags) {
    Visit(presenter);
    app.Tap(*page.FindChild("Wheel/Signs/9002"));
    Run(60);
    EXPECT_EQ(Shown(), "9002") << "it comes to the middle first";
    EXPECT_EQ(arranged, 0);
    app.Drag(kMiddle, {kMiddle.x, kMiddle.y - 240}, 30);
    Run(60);
    EXPECT_EQ(Shown(), "9001");

    view.SetIsBlockingCircularScrollDraging(true);
    app.Drag(kMiddle, {kMiddle.x, kMiddle.y - 240}, 30);
    Run(60);
    EXPECT_EQ(Shown(), "9001");
    app.Tap(kMiddle);
    Run();
    EXPECT_EQ(arranged, 1) << "touches still count";
    EXPECT_EQ(levels.GameplayArgs.Quest->Id, "9001");
    EXPECT_FALSE(visit->Result()) << "the player has come back from his team";
}

TEST_F(RegionQuestTest, AFlingGoesFar) {
    List({"9001", "9002", "9003", "9004", "9005", "9006"});
    Visit(presenter);
    app.Drag(kMiddle, {kMiddle.x, kMiddle.y + 216}, 2);
    Run(90);
    EXPECT_EQ(Shown(), "9005") << "a tenth of the screen in the last frame is three quests more";
}

TEST_F(RegionQuestTest, TheMiddleStandsWhereLessonsUncoverIt) {
    constexpr Engine::Rect kUncovered{1120, 480, 650, 290};  // of 1920 x 1080, at that distance from its middle
    struct {
        int width, height;
        float pixels;  // for a unit of the page
    } const screens[] = {{1920, 1080, 1}, {2340, 1080, 1}, {1280, 960, 2 / 3.0f}};
    Visit(presenter);
    for (const auto& [width, height, pixels] : screens) {
        SCOPED_TRACE(width);
        app.SetScreen(width, height);
        Run(5);
        const SceneObject& sign = *page.FindChild("Wheel/Signs/9001");
        for (const char* part : {"Board", "Board/Kind", "Drop/Information"}) {
            for (const Engine::Vector3& corner : sign.FindChild(part)->Rect()->WorldCorners()) {
                const Vector2 place = (corner.XY() - Vector2(width / 2.0f, height / 2.0f)) * (1 / pixels);
                EXPECT_TRUE(kUncovered.Contains(place + Vector2{960, 540})) << part << " " << place.x << " " << place.y;
            }
        }
    }
}

TEST_F(RegionQuestTest, WhereATeamLeads) {
    using enum FightArrangementResult::StatusFlag;
    const auto fail = [](const char* code) -> Engine::ErrorPtr {
        return std::make_shared<const Net::RequestException>(std::make_shared<const Net::RequestError>(code, ""));
    };
    struct {
        FightArrangementResult::StatusFlag status;
        Engine::ErrorPtr error;
        Intent next;
        int refreshed;
    } const cases[] = {
        {Fight, nullptr, Gyre::IntentTool::End(), 0},
        {HeroInformation, nullptr, hero, 0},
        {None, fail("CLOSED_QUEST_ID"), back, 1},
        {None, fail("INVALID_ARGUMENT"), Gyre::IntentTool::End(), 0},
    };
    for (const auto& [status, error, next, refreshes] : cases) {
        teamAnswers = status;
        teamFails = error;
        refreshed = 0;
        Visit(presenter);
        view.OnEnterQuest();
        EXPECT_TRUE(LeadsTo(next));
        EXPECT_EQ(refreshed, refreshes);
    }
    teamAnswers = None;
    teamFails = nullptr;
    arranged = 0;
    Visit(presenter, "HeroInformationPanel");
    EXPECT_EQ(arranged, 1) << "the team is still to go there";
}

TEST_F(RegionQuestTest, LessonsPointAtOneQuest) {
    Visit(presenter);
    presenter.FocusQuest("9002");
    presenter.SetIsLockingQuestList(true);
    Run(60);
    app.Tap(*page.FindChild("Wheel/Signs/9001"));
    Run(60);
    EXPECT_EQ(Shown(), "9002");
    app.Tap(kMiddle);
    Run();
    EXPECT_EQ(arranged, 1);
    app.Tap(*page.FindChild("Wheel/Signs/9001"));
    Run(60);
    EXPECT_EQ(Shown(), "9001") << "the player is free again";
}

TEST_F(RegionQuestTest, APlaceIsChosenBeforeTheMapIsSeen) {
    view.DisplayLocation("BarleyGate");
    page.SetActive(true);
    Run(300);
    const Engine::Transform& place = page.FindChild("Chart/Board/Places/BarleyGate")->Transform();
    EXPECT_NEAR(place.Position().x, 960 - 350, 1);
    EXPECT_NEAR(place.Position().y, 540, 1);
}

TEST_F(RegionQuestTest, TheMapFollowsTheHand) {
    Visit(presenter);
    const Engine::Transform& map = page.FindChild("Chart/Board")->Transform();
    const Engine::Vector3 rest = map.LocalPosition();
    app.Drag({500, 500}, {300, 560}, 20);
    Run(120);
    EXPECT_LT(map.LocalPosition().x, rest.x - 150);
    EXPECT_GT(map.LocalPosition().y, rest.y + 50);
    app.Tap(*page.FindChild("Wheel/Signs/9002"));
    Run(240);
    EXPECT_NEAR(map.LocalPosition().x, rest.x, 1) << "all these quests are in the same place";
}

TEST_F(RegionQuestTest, AnEmptyChapter) {
    List({});
    Visit(presenter);
    EXPECT_TRUE(page.FindChild("Empty")->IsActive());
    view.OnEnterQuest();
    Run();
    EXPECT_EQ(arranged, 0);
    PressBack();
    EXPECT_TRUE(LeadsTo(back));
}

TEST_F(RegionQuestTest, ARefusedListCanBeAskedForAgain) {
    answers["/p/chapter"] = "7";  // no list
    Visit(presenter);
    PressBack();  // closes the warning
    Run(60);
    ASSERT_FALSE(visit->Result());
    EXPECT_FALSE(page.FindChild("Empty")->IsActive()) << "nobody has said that there are none";
    ASSERT_TRUE(page.FindChild("AskAgain")->IsActive());
    view.OnEnterQuest();
    Run();
    EXPECT_EQ(arranged, 0);
    List({"9001"});
    Press(page, "AskAgain");
    Run(60);
    EXPECT_FALSE(page.FindChild("AskAgain")->IsActive());
    EXPECT_EQ(Shown(), "9001");
}

TEST_F(RegionQuestTest, WhoeverHasToLogInAgainIsLedThere) {
    const auto answer = app.Http().answer;
    const auto refuse = [](const Engine::HttpRequest&) {
        return Engine::HttpResponse{400, R"({"error": "SESSION_EXPIRED"})"};
    };
    app.Http().answer = refuse;
    Visit(presenter);
    PressBack();  // the warning
    EXPECT_TRUE(LeadsTo(Gyre::IntentTool::End())) << "while the page comes";

    app.Http().answer = answer;
    answers["/p/chapter"] = "7";  // no list
    Visit(presenter);
    PressBack();
    Run(60);
    ASSERT_FALSE(visit->Result());
    app.Http().answer = refuse;
    Press(page, "AskAgain");
    PressBack();
    EXPECT_TRUE(LeadsTo(Gyre::IntentTool::End()));
}

TEST_F(RegionQuestTest, UnknownThingsAreLeftOut) {
    std::string quest = QuestJson("9001", "Nowhere");
    quest.replace(quest.find("101;100"), 7, "none;101;404");
    Answer(quest);
    Visit(presenter);
    const SceneObject& things = *page.FindChild("Wheel/Signs/9001/Drop/Information/Full");
    EXPECT_TRUE(things.FindChild("Item1")->IsActive());
    EXPECT_FALSE(things.FindChild("Item2")->IsActive());
    view.OnEnterQuest();
    Run();
    EXPECT_EQ(arranged, 1);
}

struct ChallengeQuestTest : QuestPageTest {
    struct PointEvents : IPointEventPresenter {
        std::string opened;
        bool fails = false;
        Tessel::Routine Run(std::string group, std::function<void()> disableTip) override {
            opened = group;
            if (fails) co_yield Tessel::Monad::Failed<Tessel::None>(Engine::MakeError("nothing to be seen"));
            disableTip();
            co_return;
        }
    };

    SceneObject& page = stage.Make("pages/quests/challenge");
    ChallengeQuestPagePanel& view = *page.Get<ChallengeQuestPagePanel>();
    PointEvents pointEvents;
    PointEventInfo rewards;
    ChallengeQuestPresenter presenter{view, parts, pointEvents, rewards};

    // Open until tomorrow, and played so often today.
    void Open(int played) {
        Backend::EventData event{"Chapter", "200", 0, app.Clock().UtcNow() + 90000 * Engine::kTicksPerSecond, played};
        levels.RefreshChapterList({event}, stage.Services().user.Player().MyQuests());
        levels.LevelSelector().ChangeCategory(ChapterCategory::Challenge);
        Answer(QuestJson("3021", ""));
    }
};

TEST_F(ChallengeQuestTest, SaysHowOftenAndHowLong) {
    Open(1);
    Visit(presenter);
    EXPECT_EQ(Text(page, "Top/Heading/Ribbon/Label"), "Odd Hours");
    EXPECT_EQ(Text(page, "Top/Heading/Limits/Count"), "2 left today");
    EXPECT_EQ(Text(page, "Top/Heading/Limits/Timer/Left"), "1d 0h");
    view.OnEnterQuest();
    Run();
    EXPECT_EQ(arranged, 1);
}

TEST_F(ChallengeQuestTest, IsOverForToday) {
    Open(3);
    Visit(presenter);
    view.OnEnterQuest();
    Run(30);
    EXPECT_EQ(arranged, 0);
    PressBack();  // closes the warning, and not the page
    Run(30);
    EXPECT_FALSE(visit->Result());
    refresh = [this] { Open(0); };  // another day has begun
    view.OnEnterQuest();
    Run(30);
    EXPECT_EQ(arranged, 1);
    EXPECT_EQ(Text(page, "Top/Heading/Limits/Count"), "3 left today");
    PressBack();
    EXPECT_TRUE(LeadsTo(back));
}

TEST_F(ChallengeQuestTest, IsOverForGood) {
    Open(3);
    Visit(presenter);
    refresh = [this] { levels.RefreshChapterList({}, stage.Services().user.Player().MyQuests()); };
    view.OnEnterQuest();
    Run(30);
    PressBack();  // whoever reads that it's over for today would come back tomorrow
    EXPECT_TRUE(LeadsTo(back));
    EXPECT_EQ(arranged, 0);
}

TEST_F(ChallengeQuestTest, RewardsForThingsThatWereFound) {
    rewards.SetRewardGroupStatus("1", {{.Id = "1_1", .Current = 5, .Target = 5}});
    Open(0);
    Visit(presenter);
    ASSERT_TRUE(page.FindChild("Foot/Rewards")->IsActive());
    EXPECT_TRUE(Part<Engine::Component>(page, "Foot/Rewards/New").IsEnabled());
    Press(page, "Foot/Rewards");
    EXPECT_EQ(pointEvents.opened, "1");
    pointEvents.fails = true;
    Press(page, "Foot/Rewards");
    EXPECT_TRUE(LeadsTo(back));
}

}  // namespace
