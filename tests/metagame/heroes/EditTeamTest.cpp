#include "data/backend/GuildData.h"
#include "metagame/heroes/EditTeamPresenter.h"

#include <gtest/gtest.h>

#include "app/samples/PageTest.h"
#include "data/player/RuntimePlayerInfoManager.h"
#include "metagame/heroes/EditTeamPanel.h"
#include "metagame/heroes/FightArrangementPresenter.h"
#include "ui/shell/FunctionBar.h"

namespace {

using namespace Tavrin;
using namespace Tavrin::Omber;
using namespace Tavrin::Omber::GUI;
using Engine::SceneObject;
using testing::IsEmpty;

// The rich player has Tansy (17, gold), Latch and Inken (18 and 32, black), Sula and Captain Huff (10 and 24, white).
struct EditTeamTest : PageTest {
    Engine::SceneObject& page = stage.Make("pages/team");
    FightArrangementPagePanel& panel = *page.Get<FightArrangementPagePanel>();
    HeroSelectInfo heroes{stage.Services().data.Heroes, stage.Services().data.HeroSkills};
    EditTeamPresenter presenter{panel.EditTeam(), panel.SkillSets(), stage.Services(), heroes};
    Tessel::MonadPtr<Tessel::None> run;

    EditTeamTest() { answers["/p/parties"] = "{}"; }

    void Begin(const TeamLimitData* limit = nullptr) {
        run = presenter.Run(limit, true);
        stage.Work.Add(run->Do());
        Run();
    }
    void Choose(const char* hero) {
        panel.EditTeam().OnSelectCandidate.Raise(presenter.GetCandidateIndex(hero));
        Run();
    }
    std::string Team() const {
        std::string ids;
        for (const auto& member : presenter.GetCurrentTeam()) {
            ids += (member->Hero->IsEmpty() ? "-" : member->Hero->HeroId) + " ";
        }
        return ids;
    }
    // What was sent at the end.
    std::vector<std::string> End() {
        app.Http().requests.clear();
        presenter.Interrupt();
        Run(10);
        EXPECT_FALSE(run->Error());
        std::vector<std::string> bodies;
        for (const auto& request : app.Http().requests) bodies.push_back(request.body.value_or(""));
        return bodies;
    }
};

TEST_F(EditTeamTest, AHeroStandsInOnePlace) {
    Begin();
    Press(page, "EditTeam/Numbers/One");
    EXPECT_EQ(Team(), "17 18 10 32 ");
    EXPECT_EQ(Text(page, "EditTeam/Places/Gold/Level/Label"), "Lv17");
    EXPECT_EQ(Text(page, "SkillSets/Window/Name"), "All the Matches");
    EXPECT_EQ(presenter.GetCandidateIndex("18"), -1) << "he isn't golden";
    Press(page, "EditTeam/Places/Black/Hero");
    EXPECT_EQ(presenter.GetCandidateIndex("18"), 0) << "the best comes first";
    Choose("32");
    EXPECT_EQ(Team(), "17 32 10 - ") << "she leaves her old place";
    Choose("32");
    EXPECT_EQ(Team(), "17 - 10 - ") << "touched once more, she leaves the team";
    EXPECT_EQ(Text(page, "EditTeam/Places/Black/Level/Label"), "Lv-");
    Choose("24");
    EXPECT_EQ(Team(), "17 - 10 - ") << "he isn't black";
    EXPECT_THAT(End(), IsEmpty()) << "a team without three fighters isn't kept";
}

TEST_F(EditTeamTest, OnlyChangedTeamsAreSent) {
    heroes.EditedTeams.resize(1);  // are left from a page where the way back has failed
    Begin();
    EXPECT_THAT(End(), IsEmpty());
    Begin();
    Press(page, "EditTeam/Numbers/Two");
    EXPECT_EQ(Team(), "17 32 24 - ");
    Press(page, "EditTeam/Places/Assistant/Hero");
    Choose("18");
    const auto sent = End();
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_THAT(sent[0], testing::StartsWith(R"({"parties":{"1":[{"heroId":"17",)"));
    EXPECT_THAT(sent[0], testing::HasSubstr(R"({"heroId":"18",)"));
    EXPECT_EQ(EditTeamPresenter(panel.EditTeam(), panel.SkillSets(), stage.Services(), heroes).GetCurrentTeamIdx(), 1)
        << "it is still chosen";
}

TEST_F(EditTeamTest, GoesOnAfterThePageOfAHero) {
    answers["/p/hero/rankup"] = R"({"hero": {"id": "17", "level": 17, "rank": 5, "skillIds": ["h0001_5"]}})";
    Begin();
    Press(page, "EditTeam/Numbers/One");
    Press(page, "EditTeam/Places/Assistant/Hero");
    Choose("24");
    Press(page, "EditTeam/Places/Black/Hero");
    int shown = 0;
    Engine::Connections connections;
    presenter.ShowHeroInformation.Connect(connections, [&] {
        ++shown;
        presenter.Interrupt();
    });
    app.Http().requests.clear();
    Press(page, "EditTeam/Places/Black/Hero");  // once more
    EXPECT_EQ(shown, 1);
    EXPECT_THAT(app.Http().requests, IsEmpty()) << "nothing is saved yet";
    EXPECT_EQ(heroes.InspectingSubPanel, HeroInformationSubPanel::skill);
    ASSERT_EQ(heroes.HeroSelector.CurrentHero()->Hero->HeroId, "18");

    heroes.HeroSelector.Next();  // to the golden place
    stage.Work.Add(stage.Services().user.RankUpHero("17")->Do());
    Run(10);
    Begin();
    EXPECT_EQ(Team(), "17 18 10 24 ") << "as he has left it";
    EXPECT_EQ(presenter.GetCurrentTeam()[0]->UsingSkillSetId, "h0001_5") << "the old one is gone";
    EXPECT_EQ(Text(page, "SkillSets/Window/Name"), "Bright as Day") << "where he looked last";
    const auto sent = End();
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_THAT(sent[0], testing::HasSubstr(R"("1":[{"heroId":"17","skillId":"h0001_5"})")) << "she is in this one too";
    EXPECT_THAT(sent[0], testing::Not(testing::HasSubstr("h0001_4")));
}

TEST_F(EditTeamTest, WhoeverLeavesAtOnceKeepsWhatHeHasChanged) {
    Begin();
    Press(page, "EditTeam/Numbers/Two");
    Press(page, "EditTeam/Places/Assistant/Hero");
    Choose("18");
    Press(page, "EditTeam/Places/Assistant/Hero");  // to his page
    presenter.Interrupt();
    Run();
    run = presenter.Run(nullptr, true);
    presenter.Interrupt();  // while the page still comes
    app.Http().requests.clear();
    stage.Work.Add(run->Do());
    Run();
    ASSERT_EQ(app.Http().requests.size(), 1u);
    EXPECT_THAT(app.Http().requests[0].body.value_or(""), testing::HasSubstr(R"({"heroId":"18",)"));
}

// The page before a quest, to which he comes back from the page of a hero.
struct FightArrangementTest : EditTeamTest {
    FunctionBar bar;
    LevelSelectInfo levels{stage.Services().data.Chapters, stage.Services().storage};
    RuntimePlayerInfoManager runtimePlayer{app.Part<Engine::Preferences>()};
    FightArrangementPresenter arrangement{panel, presenter, bar, stage.Services(), levels, runtimePlayer};

    Tessel::MonadPtr<FightArrangementResult> Arrange(const char* limit, int frames) {
        QuestInfo quest;
        quest.HeroLimitId = limit;
        levels.GameplayArgs.Quest = std::make_shared<const QuestInfo>(quest);
        auto visit = arrangement.Run();
        stage.Work.Add(visit->Do());
        Run(frames);
        return visit;
    }
};

TEST_F(FightArrangementTest, WhoeverLeavesAtOnceTakesHisTeamsAlong) {
    const auto leaveAtOnce = [this](const char* limit) {
        const auto visit = Arrange(limit, 5);
        panel.OnBack.Raise();
        Run(60);
        EXPECT_TRUE(visit->Result().Status == FightArrangementResult::StatusFlag::None && heroes.EditedTeams.empty());
    };
    Arrange("-1", 60);
    Press(page, "EditTeam/Numbers/Two");
    Press(page, "EditTeam/Places/Assistant/Hero");
    Choose("18");
    Press(page, "EditTeam/Places/Assistant/Hero");  // to his page
    Run(60);
    EXPECT_TRUE(Sent("/p/parties").empty());
    leaveAtOnce("-1");
    ASSERT_EQ(Sent("/p/parties").size(), 1u);
    EXPECT_THAT(Sent("/p/parties")[0], testing::HasSubstr(R"({"heroId":"18",)"));

    Arrange("passengers", 60);
    Press(page, "EditTeam/Places/White/Hero");
    Press(page, "EditTeam/Places/White/Hero");
    Run(60);
    leaveAtOnce("passengers");
    Arrange("-1", 60);
    EXPECT_EQ(Team(), "17 32 24 - ") << "the guests are at home";
    EXPECT_EQ(Sent("/p/parties").size(), 1u);
}

// Everything else is covered then.
TEST_F(EditTeamTest, TheBlackPlaceIsWhereALessonUncoversIt) {
    const Engine::Rect hole{-394, -40, 300, 300};  // from the middle of the canvas
    for (const auto& [width, height] : {std::pair(1920, 1080), {2340, 1080}, {1440, 1080}}) {
        app.SetScreen(width, height);
        Run();
        const SceneObject& place = *page.FindChild("EditTeam/Places/Black/Hero");
        const Engine::Vector2 centre = place.Rect()->Rect().Centre();
        const Engine::Vector3 middle =
            page.Parent()->Transform().PointToLocal(place.Transform().PointToWorld({centre.x, centre.y, 0}));
        EXPECT_TRUE(hole.Contains({middle.x, middle.y})) << width << ": " << middle.x << ", " << middle.y;
    }
}

TEST_F(EditTeamTest, AQuestSaysWhoComes) {
    Begin(&stage.Services().data.TeamLimits.At("passengers"));
    EXPECT_EQ(Team(), "21 32 24 - ");
    EXPECT_TRUE(page.FindChild("EditTeam/Places/Gold/Lock")->IsActive());
    EXPECT_FALSE(page.FindChild("EditTeam/Places/Assistant/Lock")->IsActive());
    EXPECT_TRUE(page.FindChild("EditTeam/Places/Guild/Lock")->IsActive()) << "there is no guild to lend anybody";
    EXPECT_EQ(presenter.GetCandidateIndex("17"), -1);
    Press(page, "EditTeam/Places/Assistant/Hero");
    Choose("17");
    EXPECT_EQ(Team(), "21 32 24 17 ");
    Choose("32");
    EXPECT_EQ(Team(), "21 32 24 17 ") << "she is there already, and nobody could fill her place";
    Press(page, "EditTeam/Places/Black/Hero");
    presenter.MakeCandidateVisible("32");
    EXPECT_EQ(Team(), "21 32 24 17 ") << "nor for a lesson";
    EXPECT_THAT(End(), IsEmpty()) << "it is this quest's team, not the player's";
}

// As the player is left when the tables have changed.
TEST_F(EditTeamTest, WhoIsGoneLeavesAnEmptyPlace) {
    Backend::IBackendUser& user = stage.Services().user;
    answers["/p/hero/summon"] = R"({"hero": {"id": "404", "level": 9, "rank": 3, "skillIds": ["h0404_3"]}})";
    stage.Work.Add(user.SummonHero("103")->Do());
    Run();
    answers["/p/parties"] =
        R"({"parties": [[{"heroId": "404", "skillId": "h0404_3"}, {"heroId": "18", "skillId": "gone"},
        {"heroId": "nobody"}], [], []]})";
    stage.Work.Add(user.SaveParties({{0, {}}})->Do());
    Run();
    Begin();
    Press(page, "EditTeam/Numbers/One");
    EXPECT_EQ(Team(), "- 18 - - ");
    EXPECT_EQ(presenter.GetCurrentTeam()[1]->UsingSkillSetId, "h0002_3");
    Press(page, "EditTeam/Places/Gold/Hero");
    EXPECT_EQ(presenter.GetCandidateIndex("404"), -1);
    Press(page, "EditTeam/Numbers/Five");
    EXPECT_EQ(Team(), "- 18 - - ") << "there are only three teams now";
    Choose("17");
    Press(page, "EditTeam/Places/White/Hero");
    Choose("10");
    const auto sent = End();
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_THAT(sent[0], testing::HasSubstr(R"({"heroId":"18","skillId":"h0002_3"})"));
}

TEST_F(EditTeamTest, ALimitMayHaveTooFewRules) {
    TeamLimitData limit = stage.Services().data.TeamLimits.At("passengers");
    limit.Rules[2] = limit.Rules[3] = limit.Rules[4] = {};
    Begin(&limit);
    EXPECT_EQ(Team(), "21 32 - - ");
    Press(page, "EditTeam/Places/White/Hero");
    EXPECT_EQ(presenter.GetCandidateIndex("10"), -1);
    EXPECT_THAT(End(), IsEmpty());
}

TEST_F(EditTeamTest, TheGuildLendsAHero) {
    Begin();
    EXPECT_TRUE(page.FindChild("EditTeam/Places/Guild/Lock")->IsActive()) << "there is no guild yet";
    End();

    answers["/guild/assistants"] = R"({"guildId": "g1", "guildAssistants": [
        {"oid": "p2", "name": "Rook", "assistant": {"hero": {"id": "17", "level": 30, "rank": 3}, "skillId": "h0001_3"}},
        {"oid": "p3", "name": "Finch", "assistant": {"hero": {"id": "999", "level": 30, "rank": 3}}}]})";
    stage.Work.Add(stage.Services().user.GetGuildAssistants()->Do());
    Run(10);
    Begin();
    Press(page, "EditTeam/Numbers/One");
    EXPECT_FALSE(page.FindChild("EditTeam/Places/Guild/Lock")->IsActive());
    Press(page, "EditTeam/Places/Guild/Hero");
    EXPECT_EQ(presenter.GetCandidateIndex("999"), -1) << "the tables don't know him";
    Choose("17");
    EXPECT_EQ(Team(), "- 18 10 32 ") << "the same character isn't there twice";
    EXPECT_EQ(presenter.GetCurrentGuildAssistant().Name, "Rook");
    EXPECT_EQ(presenter.GetCurrentGuildAssistant().Assistant->Hero->Level, 30);
    End();

    answers["/guild/assistants"] = "{}";
    Begin();
    EXPECT_TRUE(page.FindChild("EditTeam/Places/Guild/Lock")->IsActive()) << "he was shown out meanwhile";
}

TEST_F(EditTeamTest, SkillSets) {
    const GameData& data = stage.Services().data;
    auto entity = std::make_shared<HeroEntity>("17", 1, 0, 3, 0);
    entity->SkillIds = {"h0001_3", "h0001_1"};
    const auto hero = HeroForInspect::CreateByPlayerHero(entity, "");
    SkillSetSelectorLogic selector(data.Heroes, data.HeroSkills);

    selector.ResetInspectingHero(hero, false);
    EXPECT_EQ(hero->UsingSkillSetId, "h0001_1");
    EXPECT_FALSE(selector.HasPrevious());
    selector.Next();
    EXPECT_EQ(hero->UsingSkillSetId, "h0001_3");
    EXPECT_EQ(selector.AssetId(), "h0001s3");
    EXPECT_FALSE(selector.HasNext());

    selector.ResetInspectingHero(hero, true);
    EXPECT_EQ(selector.Status(), SkillSetStatus::Normal);
    selector.Next();
    EXPECT_EQ(hero->UsingSkillSetId, "h0001_2") << "after his own come the others";
    EXPECT_EQ(selector.Status(), SkillSetStatus::NotOwned);
    selector.SetToDefault(1);
    EXPECT_FALSE(selector.HasPrevious());

    const auto guest = HeroForInspect::CreateByGuestHero(entity, "h0001_1");
    selector.ResetInspectingHero(guest, false);
    selector.Next();
    EXPECT_EQ(guest->UsingSkillSetId, "h0001_1");
    EXPECT_EQ(selector.Status(), SkillSetStatus::Locked);
    selector.ResetInspectingHero(HeroForInspect::MyEmptyHero(), false);
    EXPECT_EQ(selector.Status(), SkillSetStatus::EmptyList);
}

}  // namespace
