#include "metagame/heroes/HeroInformationPresenter.h"

#include <gtest/gtest.h>

#include "app/samples/PageTest.h"
#include "data/player/ResonateModel.h"
#include "engine/ui/Image.h"
#include "metagame/heroes/HeroInformationPanel.h"
#include "metagame/heroes/HeroInformationRankUpPresenter.h"
#include "net/backend/IBackendUser.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/HintPanel.h"
#include "ui/shell/InformPanel.h"
#include "ui/shell/NoTips.h"

namespace {

using namespace Tavrin;
using namespace Tavrin::Omber;
using namespace Tavrin::Omber::GUI;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct Tips final : NoTips {
    bool HasResonateTip(const std::string& heroId) const override { return heroId == "17"; }
};

// The rich player is of level 17, and has Tansy (17, level 17), Latch (18, level 15) and 12400 souls.
struct HeroInformationTest : PageTest {
    const GameData& data = stage.Services().data;
    const IPlayer& player = stage.Services().user.Player();
    Engine::SceneObject& page = stage.Make("pages/hero");
    HeroInformationPanel& panel = *page.Get<HeroInformationPanel>();
    HeroSelectInfo heroes{data.Heroes, data.HeroSkills};
    Tips tips;
    ResonateModel resonateModel{stage.Services().storage};
    HeroInformationRankUpPresenter rankUp{panel.RankUp(), stage.Services(), resonateModel};
    HeroInformationPresenter presenter{
        {panel, panel.Skills(), panel.SkillSets(), rankUp, tips, heroes}, stage.Services(), Gyre::IntentTool::End()};
    Tessel::MonadPtr<Gyre::Intent> run;
    Engine::Connections connections;

    void Open(int index = 0) {
        heroes.SetHeroListFromHeroIds({"18", "17", "40"}, player);
        heroes.HeroSelector.SetIndex(index);
        run = Tessel::Monad::Do<Gyre::Intent>([this](auto& next) { return presenter.Run(next); });
        stage.Work.Add(run->Do());
        Run(40);
        app.Http().requests.clear();
    }
    std::string Shown(const std::string& label) { return Text(page, ("Reading/Book/" + label).c_str()); }
    std::string Sent() {
        std::string bodies;
        for (const auto& request : app.Http().requests) bodies += request.body.value_or("");
        return bodies;
    }
    // Of the orb, for so many frames.
    void Hold(int frames) {
        const Engine::Vector2 orb = Engine::TouchPointOf(*page.FindChild("Reading/Book/Character/Lend/Orb"));
        app.PointerDown(orb.x, orb.y);
        Run(frames);
        app.PointerUp(orb.x, orb.y);
        Run(10);
    }
};

// Tansy is to rise, and there is enough for many steps.
struct RiseTest : HeroInformationTest {
    void Rises(int rank, int subrank) {
        answers["/p/hero/rankup"] = R"({"coin": 90000, "items": [{"id": "111", "count": 9}, {"id": "115", "count": 9},
            {"id": "112", "count": 9}], "parties": [], "avatarIds": [], "hero": {"id": "17", "level": 17, "rank": )" +
                                    std::to_string(rank) + R"(, "subrank": )" + std::to_string(subrank) +
                                    R"(, "skillIds": ["h0001_)" + std::to_string(rank) + R"(", "h0001_6"]}})";
    }
    // With what the server has said last.
    void OpenRanks(int rank, int subrank, int index = 1) {
        Rises(rank, subrank);
        stage.Work.Add(stage.Services().user.RankUpHero("17")->Do());
        Run(10);
        Open(index);
        Press(page, "Reading/Book/Character/RankUp");
    }
    void Rise() {
        Press(page, "Reading/Book/Character/Rise/Go");
        Run(150);
    }
};

TEST_F(HeroInformationTest, SoulsFlowWhileTheOrbIsHeld) {
    answers["/p/hero/levelup"] = R"({"soul": 9000, "usedSoul": 3400, "hero": {"id": "18", "level": 17, "exp": 5000,
        "rank": 3, "skillIds": ["h0002_3"]}})";
    std::vector<int> levels;
    presenter.OnHeroLevelUp.Connect(connections, [&](int level) { levels.push_back(level); });
    Open();
    EXPECT_EQ(Shown("Level"), "Level 15");
    Hold(400);
    EXPECT_THAT(levels, ElementsAre(16, 17)) << "and not beyond the player's own";
    ASSERT_EQ(app.Http().requests.size(), 1u) << "one request for all levels";
    EXPECT_THAT(Sent(), HasSubstr(R"("heroId":"18")"));
    EXPECT_EQ(Shown("Level"), "Level 17");
    EXPECT_EQ(Shown("Character/Lend/Owned/Amount"), "9,000") << "as the server says";
}

TEST_F(HeroInformationTest, LentSoulsComeBackWhenTheServerIsAway) {
    Open();
    const std::string before = Shown("Character/Lend/Owned/Amount");
    Hold(100);
    EXPECT_NE(Shown("Character/Lend/Owned/Amount"), before) << "the page waits with the warning";
    EXPECT_EQ(app.Http().requests.size(), 1u);
    PressBack();  // reads the warning
    Run(20);
    EXPECT_EQ(app.Http().requests.size(), 2u) << "asked once more, under the same name";
    EXPECT_EQ(app.Http().requests[0].body, app.Http().requests[1].body);
    EXPECT_EQ(Shown("Character/Lend/Owned/Amount"), before);
    EXPECT_EQ(Shown("Level"), "Level 15");
    PressBack();
    Run(30);
    EXPECT_FALSE(page.IsActive()) << "the page can be left";
}

TEST_F(HeroInformationTest, WhoeverGoesBackLendsNoMore) {
    answers["/p/hero/levelup"] = R"({"soul": 9000, "usedSoul": 3400, "hero": {"id": "18", "level": 15, "exp": 3000,
        "rank": 3, "skillIds": ["h0002_3"]}})";
    Open();
    const Engine::Vector2 orb = Engine::TouchPointOf(*page.FindChild("Reading/Book/Character/Lend/Orb"));
    app.PointerDown(orb.x, orb.y);
    Run(60);
    PressBack();
    Run(10);
    EXPECT_EQ(app.Http().requests.size(), 1u) << "what has flowed is sent";
    EXPECT_EQ(Shown("Character/Lend/Owned/Amount"), "9,000") << "though the finger is still there";
    app.PointerUp(orb.x, orb.y);
}

TEST_F(HeroInformationTest, AFingerThatSlipsHasTouchedHerAllTheSame) {
    Open();
    const Engine::Vector2 her = Engine::TouchPointOf(*page.FindChild("Touch/Her"));
    app.Drag(her, {her.x + 20, her.y}, 5);
    Run(60);
    EXPECT_FALSE(page.FindChild("Reading")->IsActive()) << "she is alone on the screen";
    app.Tap(her);
    Run(60);
    app.Drag(her, {her.x - 200, her.y}, 5);
    Run(60);
    EXPECT_EQ(Shown("Name"), "Tansy") << "that was a swipe";
    EXPECT_TRUE(page.FindChild("Reading")->IsActive());
}

TEST_F(HeroInformationTest, SomebodyWhoIsntThereTakesNothing) {
    Open(2);
    EXPECT_EQ(Shown("Character/Lend/Owned/Amount"), "-");
    Hold(30);
    EXPECT_THAT(app.Http().requests, IsEmpty());
    Press(page, "Buttons/Later");
    EXPECT_EQ(heroes.HeroSelector.CurrentHero()->Hero->HeroId, "40") << "she is the last";
    Press(page, "Buttons/Earlier");
    EXPECT_EQ(Shown("Level"), "Level 17");
    EXPECT_TRUE(Part<Engine::Image>(page, "Reading/Book/Character/New").IsEnabled());
}

TEST_F(HeroInformationTest, AHeroWithoutSkillSetsIsPassedBy) {
    heroes.SetHeroListFromHeroIds({"18", "0", "17"}, player);
    run = Tessel::Monad::Do<Gyre::Intent>([this](auto& next) { return presenter.Run(next); });
    stage.Work.Add(run->Do());
    Run(40);
    Press(page, "Buttons/Later");
    Run(40);
    ASSERT_EQ(heroes.HeroSelector.CurrentHero()->Hero->HeroId, "0");
    Hold(30);
    EXPECT_THAT(app.Http().requests, IsEmpty());
    Press(page, "Buttons/Later");
    EXPECT_EQ(Shown("Level"), "Level 17");
    PressBack();
    Run(30);
    EXPECT_FALSE(page.IsActive());
}

TEST_F(HeroInformationTest, RisesInRank) {
    answers["/p/hero/rankup"] = R"({"coin": 43450, "items": [{"id": "111", "count": 11}, {"id": "115", "count": 0}],
        "hero": {"id": "17", "level": 17, "rank": 5, "skillIds": ["h0001_5", "h0001_6"]}, "parties": [], "avatarIds": []})";
    Open(1);
    EXPECT_EQ(heroes.HeroSelector.CurrentHero()->UsingSkillSetId, "h0001_4");
    Press(page, "Reading/Book/Character/RankUp");
    EXPECT_EQ(Shown("Character/Rise/Items/1/Count"), "14/3");
    EXPECT_EQ(Shown("Character/Rise/Items/2/Count"), "3/4") << "one too few";
    Press(page, "Reading/Book/Character/Rise/Go");
    EXPECT_THAT(app.Http().requests, IsEmpty());
    EXPECT_TRUE(resonateModel.ContainsInLastNotRankUpList("17"));
}

TEST_F(HeroInformationTest, AnotherCoatIsWornWhereverTheListComesFrom) {
    std::vector<Team> teams;
    player.LoadTeamToBuffer(teams);
    heroes.SetHeroListFromTeam(teams[0], *teams[0][0]->Hero);
    run = Tessel::Monad::Do<Gyre::Intent>([this](auto& next) { return presenter.Run(next); });
    stage.Work.Add(run->Do());
    Run(40);
    EXPECT_EQ(Shown("Skills/Text/Name"), "Spark");
    panel.SkillSets().OnClickRightArrow.Raise();
    Run(40);
    EXPECT_EQ(teams[0][0]->UsingSkillSetId, "h0001_6");
    EXPECT_EQ(Text(page, "Buttons/SkillSets/Window/Name"), "Light for Everyone");
    EXPECT_EQ(Shown("Skills/Text/Name"), "A Light for You");
    panel.SkillSets().OnClickRightArrow.Raise();
    Run(40);
    EXPECT_TRUE(Part<Engine::Component>(page, "Buttons/SkillSets/NotOwned").Object().IsActive()) << "not any more";
}

// A step in rank brings its own skill set; one within the last rank leaves the coat on.
TEST_F(RiseTest, KeepsTheCoatWithinARank) {
    const auto rise = [this](int notices) {
        Rise();
        for (int i = 0; i < notices; ++i) {
            PressBack();  // all has been read
            Run(10);
        }
    };
    OpenRanks(4, 0);
    Rises(5, 0);
    panel.RankUp().PlayRankUpDeniedAnimation();  // of somebody else, a moment ago
    Run(2);
    rise(2);
    const auto& tansy = *heroes.HeroSelector.CurrentHero();
    EXPECT_EQ(tansy.Hero->Rank, 5);
    EXPECT_EQ(tansy.UsingSkillSetId, "h0001_5");
    panel.SkillSets().OnClickRightArrow.Raise();
    Run(40);
    Rises(5, 1);
    rise(1);
    EXPECT_EQ(Shown("Plus"), "+1");
    EXPECT_EQ(tansy.UsingSkillSetId, "h0001_6");
    EXPECT_EQ(Text(page, "Buttons/SkillSets/Window/Name"), "Light for Everyone");
}

TEST_F(RiseTest, TappingOnThroughTheNewsBuysNoFurtherRank) {
    OpenRanks(4, 0);
    Rises(5, 0);
    Rise();
    const Engine::Vector2 thumb =
        Engine::TouchPointOf(stage.Services().dialogs->informPanelForHeroRankUp->yesButton->Object());
    for (int i = 0; i < 10; ++i) {
        app.Tap(thumb);
        Run(20);
    }
    EXPECT_FALSE(stage.Services().dialogs->informPanelForHeroRankUp->IsShown());
    EXPECT_EQ(PageTest::Sent("/p/hero/rankup").size(), 1u);
}

// Of somebody who can't rise here and now, it would be a lie.
TEST_F(RiseTest, OnlyWhoHasRisenAllTheWayHasNoHigherRank) {
    const auto isTold = [this] {
        Press(page, "Reading/Book/Character/Rise/Go");
        return stage.Services().dialogs->hintPanel->contentAnchor->IsActive();
    };
    OpenRanks(5, 10, 2);
    EXPECT_FALSE(isTold()) << "she was never called";
    Press(page, "Buttons/Earlier");
    Run(40);
    EXPECT_TRUE(isTold());
    EXPECT_EQ(PageTest::Sent("/p/hero/rankup").size(), 0u);
}

// Lessons cover all but these places, counted from the middle of the page.
TEST_F(HeroInformationTest, LessonsFindWhatTheyUncover) {
    const struct {
        const char* object;
        Engine::Rect place;  // of a page of 1920 × 1080
    } cases[] = {
        {"Buttons/Back", {20, 900, 180, 170}},
        {"Reading/Book/Character/Lend/Orb", {1160, 20, 760, 330}},
        {"Reading/Book/Character/RankUp", {1640, 350, 250, 195}},
        {"Reading/Book/Character/Rise/Go", {1360, 40, 340, 190}},
    };
    Open(1);
    for (const auto& [width, height] : {std::pair(1920, 1080), std::pair(1440, 1080), std::pair(2400, 1080)}) {
        app.SetScreen(width, height);
        Run(2);
        for (const auto& [object, place] : cases) {
            for (const Engine::Vector3& corner : page.FindChild(object)->Rect()->WorldCorners()) {
                const Engine::Vector3 at = page.Transform().PointToLocal(corner) + Engine::Vector3{960, 540, 0};
                EXPECT_TRUE(at.x >= place.x && at.x <= place.x + place.width && at.y >= place.y &&
                            at.y <= place.y + place.height)
                    << object << " at " << at.x << ", " << at.y << " of " << width;
            }
        }
    }
}

TEST(HeroInformationViewDataTest, NothingLiesAboveTheHighestLevel) {
    PageTest::Game app;
    PageStage stage(app);
    for (const int level : {HeroData::MAX_LEVEL, std::numeric_limits<int>::max()}) {
        HeroInformationViewData shown{.Level = level - 1, .Rank = 4};
        shown.PseudoLevelUp(stage.Services().data.Heroes.At("17"));
        EXPECT_GT(shown.ExpForCurrentLv, 0) << level;
        EXPECT_EQ(shown.ExpForNextLv, shown.ExpForCurrentLv) << level;
    }
}

TEST(HeroRankUpViewDataTest, NextStep) {
    PageTest::Game app;
    PageStage stage(app);
    const GameData& data = stage.Services().data;
    const IPlayer& player = stage.Services().user.Player();
    HeroInformationViewData shown{.HeroId = "17", .Rank = 4};
    const auto next = HeroRankUpViewData::Create(shown, player, data);
    EXPECT_EQ(next.RequiredCoin, 4800);
    EXPECT_EQ(next.RankUpItemData.size(), 2u);
    EXPECT_FALSE(next.HasEnoughRankUpResources());
    shown.Rank = 3;  // the server is ahead of what is shown
    EXPECT_TRUE(HeroRankUpViewData::Create(shown, player, data).IsMaxRank());
    shown.HeroId = "40";
    EXPECT_TRUE(HeroRankUpViewData::Create(shown, player, data).IsMaxRank()) << "not the player's";
}

}  // namespace
