#include "app/metagame/MetagameFlow.h"

#include <gtest/gtest.h>

#include "async/executors/Executor.h"
#include "data/player/QuestInfo.h"
#include "ui/shell/FunctionBar.h"

namespace {

using namespace Tavrin;
using namespace Tavrin::Omber;
using Gyre::Intent;
using Tessel::IReturn;
using Tessel::Routine;

struct Bar : FunctionBar {
    bool isThere = false, hasTabs = false, takesBall = false, isForQuests = false;

    Routine Enter() override {
        isThere = true;
        return {};
    }
    Routine Leave() override {
        isThere = false;
        return {};
    }
    void SetSecondaryButton(bool active) override { hasTabs = active; }
    void SetAdventureBallInteractable(bool isInteractable) override { takesBall = isInteractable; }
    void EnableAdventureBallFight() override { isForQuests = true; }
};

struct FlowTest : testing::Test {
    std::string log;
    Bar bar;
    MetagameFlow flow{bar};
    std::vector<Intent> plan;  // what each page names, in the order of the pages

    FlowTest() {
        const auto page = [this](std::string name) {
            return [this, name](std::string from, IReturn<Intent>& ret) -> Routine {
                co_yield Tessel::NextFrame;
                log += name + (from.empty() ? "" : "<" + from) + " ";
                log += !bar.isThere                       ? "alone"
                       : bar.hasTabs                      ? "tabs"
                       : bar.takesBall && bar.isForQuests ? "ball"
                                                          : "still";
                log += ", ";
                const Intent next = plan.empty() ? Gyre::IntentTool::End() : plan.front();
                if (!plan.empty()) plan.erase(plan.begin());
                ret.Accept(next);
            };
        };
        const auto sub = [page](std::string name) {
            return [show = page(name)](IReturn<Intent>& ret) { return show({}, ret); };
        };
        flow.Pages = {page("menu"), page("region"), page("challenge"), sub("hero"), sub("summon")};
    }
    std::string Play(Intent start) {
        log.clear();
        const auto run = flow.Run(std::move(start), [] { return Routine(); });
        Tessel::Executor executor;
        executor.Add(run->Do());
        for (int i = 0; i < 40; ++i) executor.Resume(0);
        EXPECT_TRUE(executor.Empty());
        EXPECT_FALSE(run->Error());
        EXPECT_FALSE(bar.isThere);
        return log;
    }
};

TEST_F(FlowTest, AHeroLeadsBackToWhereHeWasOpened) {
    plan = {flow.HeroInformation("TopMenuPanel")(),
            flow.BackFromHeroInformation(),
            flow.RegionQuest("TopMenuPanel"),
            flow.HeroInformation("RegionQuestPagePanel")(),
            flow.BackFromHeroInformation(),
            flow.TopMenu("RegionQuestPagePanel"),
            flow.SummonResult(),
            flow.TopMenu("SummonSummaryPagePanel")};
    EXPECT_EQ(Play(flow.TopMenu({})),
              "menu tabs, hero alone, menu<HeroInformationPanel tabs, region<TopMenuPanel ball, hero alone, "
              "region<HeroInformationPanel ball, menu<RegionQuestPagePanel tabs, summon alone, "
              "menu<SummonSummaryPagePanel tabs, ");
}

TEST_F(FlowTest, ItBeginsWhereTheLastQuestWasChosen) {
    ChapterListFactory::ChapterTable chapters;
    const auto add = [&](const char* id, ChapterCategory category) {
        ChapterData chapter;
        chapter.Category = category;
        chapters.Add(id, chapter);
    };
    add("m1", ChapterCategory::Main);
    add("r1", ChapterCategory::Region);
    add("c1", ChapterCategory::Challenge);
    add("e1", ChapterCategory::Event);
    add("t1", ChapterCategory::Tutorial);
    const auto after = [&](const char* chapter) {
        QuestInfo quest;
        quest.Chapter = chapter;
        const std::string seen = Play(flow.Start(&quest, chapters));
        return seen.substr(0, seen.find(' '));
    };
    EXPECT_EQ(after("m1"), "region");
    EXPECT_EQ(after("r1"), "region");
    EXPECT_EQ(after("c1"), "challenge");
    EXPECT_EQ(after("e1"), "challenge");
    EXPECT_EQ(after("t1"), "menu");
    EXPECT_EQ(after("gone"), "menu");
    EXPECT_EQ(Play(flow.Start(nullptr, chapters)), "menu tabs, ");
}

TEST(IntentBacktracer, RefusesWhatItCannotKeep) {
    IntentBacktracer back;
    back.Add("a", Gyre::IntentTool::End());
    EXPECT_THROW(back.Add("a", Gyre::IntentTool::End()), Engine::Exception);
    EXPECT_THROW(back.Add("", Gyre::IntentTool::End()), Engine::Exception);
}

}  // namespace
