#include "metagame/heroes/HeroInformationPresenter.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/PageTest.h"
#include "data/player/ResonateModel.h"
#include "engine/ui/Image.h"
#include "metagame/heroes/HeroInformationPanel.h"
#include "metagame/heroes/HeroInformationRankUpPresenter.h"
#include "net/backend/IBackendUser.h"
#include "ui/shell/TipPresenter.h"

namespace {

using namespace Tavrin;
using namespace Tavrin::Omber;
using namespace Tavrin::Omber::GUI;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct Tips final : ITipPresenter {
    bool CheckCharacterTipStatus() const override { return false; }
    bool CheckSummonTipStatus() const override { return false; }
    bool CheckStoreTipStatus() const override { return false; }
    bool CheckGuildTipStatus() const override { return false; }
    bool CheckChapterTipStatus(ChapterCategory) const override { return false; }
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

TEST_F(HeroInformationTest, SomebodyWhoIsntThereTakesNothing) {
    Open(2);
    EXPECT_EQ(Shown("Character/Lend/Owned/Amount"), "-");
    Hold(30);
    EXPECT_THAT(app.Http().requests, IsEmpty());
    Press(page, "Buttons/Later");
    EXPECT_EQ(heroes.HeroSelector.CurrentHero()->Hero->HeroId, "40") << "she is the last";
    Press(page, "Buttons/Earlier");
    EXPECT_EQ(Shown("Level"), "Level 17");
    EXPECT_TRUE(Part<Engine::Image>(page, "Reading/Book/Character/RankUp/New").IsEnabled());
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
