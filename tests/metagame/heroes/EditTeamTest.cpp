#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "async/executors/Executor.h"
#include "metagame/heroes/EditTeamPresenter.h"
#include "net/LoggedIn.h"

namespace {

using namespace Tavrin;
using namespace Tavrin::Omber;
using namespace Tavrin::Omber::GUI;
using testing::ElementsAre;
using testing::IsEmpty;

// Writes down what the player sees.
struct View : IEditTeamView {
    std::map<int, std::string> places;
    std::vector<std::string> cards;
    std::vector<int> used;
    std::vector<bool> locked = std::vector<bool>(5);
    bool isListLocked = false;

    static std::string NameOf(const std::optional<HeroViewData>& hero) {
        return hero ? hero->HeroId + (hero->OwnerPlayerName.empty() ? "" : " of " + hero->OwnerPlayerName) : "-";
    }

    Engine::Vector3 GetBattlerAnchor(int) const override { return {}; }
    void DisplayCandidates(std::vector<std::optional<HeroViewData>> heroes) override {
        cards.clear();
        for (const auto& hero : heroes) cards.push_back(NameOf(hero));
        isListLocked = false;
    }
    void DisplayCandidatesLock() override { isListLocked = true; }
    void MarkCandidatesUsing(const std::vector<int>& indices) override { used = indices; }
    void MakeCardVisible(int) override {}
    void ChangeCandidatesAt(int index, const HeroViewData& hero, bool) override {
        cards.at(static_cast<std::size_t>(index)) = NameOf(hero);
    }
    void DisplayTeamMemberAsset(int position, const std::optional<HeroViewData>& hero) override {
        places[position] = NameOf(hero);
    }
    void DisplayLimit(int position, TeamLimitRuleType type) override {
        locked[static_cast<std::size_t>(position)] = type != TeamLimitRuleType::Any;
    }
    void ChangeSelectedTeamIndex(int) override {}
    void ChangeSelectedTeamMember(int) override {}
    void HideAllPositionSelectionIndicator() override {}
    void Release() override {}
};

struct SkillSets : ISkillSetSelectorView {
    SkillSetInfo shown;
    Tessel::Routine PlaySwitchAnimation(AnimationState, SkillSetInfo info) override {
        SetSkillInfo(info);
        return {};
    }
    void SetSkillInfo(const SkillSetInfo& info) override { shown = info; }
    void Show(const Engine::Vector3&) override {}
    void Hide() override { shown = {}; }
};

struct Warnings : IWarningView {
    std::vector<std::string> shown;
    Tessel::Routine ShowPlainText(std::string text) override {
        shown.push_back(text);
        return {};
    }
};

HeroData Design(const std::string& id, bool gold, bool black, bool white) {
    HeroData hero;
    hero.Id = hero.Model = id;
    hero.Gold = gold;
    hero.Black = black;
    hero.White = white;
    hero.Enable = true;
    hero.Skills = {{id, id + "s3"}, {id + "x", id + "s4"}};
    hero.DefaultSkillForRank = {{3, id}};
    hero.Levels.Add(1, {});
    hero.AddRankData(3, 0, {});
    return hero;
}

std::string Owned(const std::string& id, int level) {
    return '"' + id + R"(": {"id": ")" + id + R"(", "level": )" + std::to_string(level) +
           R"(, "rank": 3, "skillIds": [")" + id + R"(", ")" + id + R"(x"]})";
}

std::string Saved(const std::string& gold, const std::string& black, const std::string& white) {
    std::string text = "[";
    for (const std::string& id : {gold, black, white})
        text += R"({"heroId": ")" + id + R"(", "skillId": ")" + id + R"("}, )";
    return text + R"({"heroId": "", "skillId": ""}])";
}

struct EditTeamTest : testing::Test {
    Engine::TestApp app;
    const HeroTable heroes{{"h0001", Design("h0001", true, false, false)},
                           {"h0002", Design("h0002", false, true, false)},
                           {"h0003", Design("h0003", false, false, true)},
                           {"h0004", Design("h0004", true, true, false)}};
    const SkillSetSelectorLogic::SkillSetTable skillSets{{"h0001x", {.Id = "h0001x", .Order = 1}}};
    View view;
    SkillSets skills;
    Warnings warnings;
    SkillSetSelectorLogic selector{heroes, skillSets};
    std::unique_ptr<LoggedIn> player;
    std::unique_ptr<EditTeamPresenter> presenter;
    Tessel::MonadPtr<Tessel::None> run;
    Tessel::Executor executor;

    void Begin(const std::string& guild = "", const TeamLimitData* limit = nullptr) {
        const std::string state = R"({"guildId": ")" + guild + R"(", "heroes": {)" + Owned("h0001", 17) + ", " +
                                  Owned("h0002", 16) + ", " + Owned("h0003", 15) + ", " + Owned("h0004", 20) +
                                  R"(}, "parties": [)" + Saved("h0001", "h0002", "h0003") + ", " +
                                  Saved("h0004", "", "") + "]}";
        presenter.reset();
        player.reset();
        player = std::make_unique<LoggedIn>(app, state);
        player->answers["/p/parties"] = R"({"parties": []})";
        player->answers["/guild/assistants"] =
            R"({"guildAssistants": [
                {"oid": "p2", "name": "Wren", "assistant": {"hero": {"id": "h0001", "level": 30, "rank": 3}, "skillId": "h0001"}},
                {"oid": "p3", "name": "Rook", "assistant": {"hero": {"id": "h0009", "level": 30, "rank": 3}}}]})";
        presenter = std::make_unique<EditTeamPresenter>(EditTeamPresenter::Parts{.view = view,
                                                                                 .skillSetSelectorView = skills,
                                                                                 .skillSetSelector = selector,
                                                                                 .heroTable = heroes,
                                                                                 .user = player->User(),
                                                                                 .sending = {.warning = &warnings}});
        run = presenter->Run(limit, true);
        executor.Add(run->Do());
        Step();
    }
    void Step() {
        for (int i = 0; i < 8; ++i) {
            executor.Resume(0.1f);
            app.Frames(1);
        }
    }
    void Place(int position) {
        view.OnSelectPosition.Raise(position);
        Step();
    }
    void Choose(int card) {
        view.OnSelectCandidate.Raise(card);
        Step();
    }
    // What was sent at the end.
    std::vector<std::string> End() {
        player->requests.clear();
        presenter->Interrupt();
        Step();
        EXPECT_TRUE(executor.Empty());
        return player->requests;
    }
    std::string Places() const {
        std::string text;
        for (const auto& [position, hero] : view.places) text += hero + " ";
        return text;
    }
};

TEST_F(EditTeamTest, AHeroStandsInOnePlace) {
    Begin();
    EXPECT_EQ(Places(), "h0001 h0002 h0003 - - ");
    EXPECT_THAT(view.cards, ElementsAre("h0004", "h0001")) << "golden ones, the best first";
    EXPECT_THAT(view.used, ElementsAre(1));
    Choose(0);
    EXPECT_EQ(Places(), "h0004 h0002 h0003 - - ");
    Place(EditTeamPresenter::BATTLER_BLACK_POSITION);
    EXPECT_THAT(view.cards, ElementsAre("h0004", "h0002"));
    Choose(0);
    EXPECT_EQ(Places(), "- h0004 h0003 - - ") << "he leaves his old place";
    Choose(0);
    EXPECT_EQ(Places(), "- - h0003 - - ") << "touched once more, he leaves the team";
    Choose(9);
    EXPECT_THAT(End(), IsEmpty()) << "a team without three battlers isn't kept";
    EXPECT_FALSE(run->Error());
}

TEST_F(EditTeamTest, OnlyWhatHasChangedIsSent) {
    Begin();
    EXPECT_THAT(End(), IsEmpty());

    Begin();
    EXPECT_EQ(skills.shown.SkillSetId, "h0001");
    skills.OnClickLeftArrow.Raise();  // there is nothing before the first
    skills.OnClickRightArrow.Raise();
    Step();
    EXPECT_EQ(skills.shown.SkillSetId, "h0001x");
    const auto sent = End();
    ASSERT_EQ(sent.size(), 1u) << "another skill set is a change too";
    EXPECT_EQ(
        sent[0],
        R"(/p/parties {"parties":{"0":[{"heroId":"h0001","skillId":"h0001x"},{"heroId":"h0002","skillId":"h0002"},)"
        R"({"heroId":"h0003","skillId":"h0003"},{"heroId":"","skillId":""}]}})");

    Begin();
    player->answers.erase("/p/parties");
    Choose(0);
    End();
    EXPECT_TRUE(run->Error());
    EXPECT_EQ(warnings.shown.size(), 1u);
}

TEST_F(EditTeamTest, AQuestSaysWhoComes) {
    TeamLimitData limit;
    for (auto& rule : limit.Rules) rule.RuleType = TeamLimitRuleType::Any;
    limit.Rules[0] = {TeamLimitRuleType::Hero, "h0004", 1, 3, ""};
    Begin("", &limit);
    EXPECT_EQ(Places(), "h0004 - - - - ");
    EXPECT_THAT(view.locked, ElementsAre(true, false, false, false, false));
    EXPECT_THAT(view.cards, IsEmpty());
    for (const int position : {1, 2}) {
        Place(position);
        Choose(static_cast<int>(view.cards.size()) - 1);
    }
    EXPECT_EQ(Places(), "h0004 h0002 h0003 - - ");
    EXPECT_THAT(End(), IsEmpty()) << "it is this quest's team, not the player's";
}

TEST_F(EditTeamTest, TheGuildLendsAHero) {
    Begin();
    EXPECT_TRUE(view.locked[EditTeamPresenter::GUILD_ASSISTANT_POSITION]);
    Place(EditTeamPresenter::GUILD_ASSISTANT_POSITION);
    EXPECT_TRUE(view.isListLocked);
    End();

    Begin("g1");
    Place(EditTeamPresenter::GUILD_ASSISTANT_POSITION);
    EXPECT_THAT(view.cards, ElementsAre("h0001 of Wren"))
        << "nobody whom the tables don't know, and not the player's own";
    Choose(0);
    EXPECT_EQ(Places(), "- h0002 h0003 - h0001 of Wren ");
    EXPECT_EQ(presenter->GetCurrentGuildAssistant().OID, "p2");
    EXPECT_EQ(presenter->GetCurrentTeam().size(), 4u);
    End();
}

}  // namespace
