#include <gtest/gtest.h>

#include "app/samples/PageTest.h"
#include "engine/text/Dates.h"
#include "metagame/home/MissionPresenter.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/InformPanel.h"

namespace {

using namespace Tavrin;
using namespace Tavrin::Omber;
using Engine::SceneObject;
using testing::ElementsAre;

std::string Mission(const char* id, int current, int target, const char* more = "") {
    return R"({"id": ")" + std::string(id) + R"(", "current": )" + std::to_string(current) + R"(, "target": )" +
           std::to_string(target) + more + "}";
}

struct MissionTest : PageTest {
    SceneObject& page = stage.Make("pages/missions");
    GUI::MissionPanel& view = *page.Get<GUI::MissionPanel>();
    GUI::MissionPresenter presenter{
        [this] { return std::shared_ptr<GUI::IMissionView>(std::shared_ptr<void>(), &view); }, stage.Services()};
    Tessel::MonadPtr<Tessel::None> visit =
        Tessel::Monad::Do<Tessel::None>([this](Tessel::IReturn<Tessel::None>& ret) { return presenter.Run(ret); });

    MissionTest() { page.SetActive(false); }
    void Open(const std::string& missions) {
        answers["/p/missions"] = R"({"missions": )" + missions + "}";
        stage.Work.Add(visit->Do());
        Run(40);
    }
    const SceneObject& Content() const { return *page.FindChild("Way/Panel/View/Content"); }
    std::vector<std::string> Rows() const {
        std::vector<std::string> rows;
        for (const SceneObject* row : Content().Children()) {
            if (!row->IsActiveSelf()) continue;
            rows.push_back(Text(*row, "Progress") + (row->FindChild("Ready")->IsActiveSelf() ? "!" : ""));
        }
        return rows;
    }
    SceneObject& Notice() const { return stage.Services().dialogs->informPanelMedium->Object(); }
    std::size_t Claims() {
        return static_cast<std::size_t>(std::ranges::count_if(app.Http().requests, [](const auto& request) {
            return request.uri.Text().ends_with("/p/mission/reward");
        }));
    }
};

TEST_F(MissionTest, WhatIsDoneComesFirst) {
    Open(R"({"account": [)" + Mission("account_level", 5, 10) + "," + Mission("account_quests", 50, 50) + "," +
         Mission("account_letters", 0, 0) + "," + Mission("account_chapters", 1, 3, R"(, "complete": true)") + "," +
         Mission("account_dragon", 1, 1) + R"(], "hero": [)" + Mission("hero_stars", 3, 3, R"(, "complete": true)") +
         R"(], "nobody knows": [)" + Mission("hero_ranks", 5, 5) + "]}");
    EXPECT_TRUE(presenter.HasCompletedMissions());
    EXPECT_THAT(Rows(), ElementsAre());
    EXPECT_TRUE(page.FindChild("Way/Panel/Empty")->IsActiveSelf());
    Press(page, "Way/Tabs/Account");
    EXPECT_THAT(Rows(), ElementsAre("50/50!", "0/0!", "5/10")) << "without what is taken, or in no table";
    EXPECT_TRUE(page.FindChild("Way/Tabs/Account/New")->IsActiveSelf());
    EXPECT_FALSE(page.FindChild("Way/Tabs/Heroes/New")->IsActiveSelf());
}

TEST_F(MissionTest, NobodyIsCalledForWhatCantBeShown) {
    Open(R"({"account": [)" + Mission("account_dragon", 1, 1) + "]}");
    EXPECT_FALSE(presenter.HasCompletedMissions());
}

TEST_F(MissionTest, HomeKnowsOfARewardThatWaits) {
    answers["/p/missions"] = R"({"missions": {"account": [)" + Mission("account_quests", 50, 50) + "]}}";
    const auto refresh = Tessel::Monad::Do<Tessel::None>(
        [this](Tessel::IReturn<Tessel::None>& ret) { return presenter.RefreshMissionStatus(ret); });
    stage.Work.Add(refresh->Do());
    EXPECT_FALSE(presenter.HasCompletedMissions());
    Run(40);
    EXPECT_TRUE(presenter.HasCompletedMissions());
}

TEST_F(MissionTest, ARewardIsTakenOnce) {
    Open(R"({"account": [)" + Mission("account_quests", 50, 50) + "," + Mission("account_level", 5, 10) + "]}");
    Press(page, "Way/Tabs/Account");
    answers["/p/mission/reward"] =
        R"({"missions": {"account": [)" + Mission("account_level", 5, 10) +
        R"(]}, "deltaItems": {"1004": {"id": "1004", "count": 60}}, "items": {}, "level": 17})";
    view.OnGetMissionReward.Raise("account", "account_quests");
    view.OnGetMissionReward.Raise("account", "account_quests");
    Run(5);
    EXPECT_EQ(Claims(), 0u) << "he looks at it first";
    EXPECT_EQ(Text(Notice(), "Window/Buttons/Yes/Label"), "Take it");
    Press(Notice(), "Window/Buttons/Yes");
    Run(220);
    EXPECT_EQ(Claims(), 1u);
    EXPECT_FALSE(Notice().IsActive()) << "the second touch was void";
    Press(page, "Rewards/Chests/Treasure/List/Take");
    Run(30);
    EXPECT_THAT(Rows(), ElementsAre("5/10"));
    EXPECT_FALSE(presenter.HasCompletedMissions());
    PressBack();
    Run(30);
    EXPECT_FALSE(page.IsActive());
    EXPECT_FALSE(visit->Error());
}

TEST_F(MissionTest, SaysHowLongThereIsLeft) {
    const std::int64_t now = Engine::ToUnixSeconds(stage.Services().user.ServerUtcNow());
    const auto ends = [&](int hours, int minutes) {
        return R"(, "expiredTime": )" + std::to_string(now + hours * 3600 + minutes * 60 + 30);
    };
    Open(R"({"limit": [)" + Mission("limit_supper", 1, 3, ends(23, 59).c_str()) + "," +
         Mission("limit_hours", 1, 5, ends(24, 0).c_str()) + "]}");
    EXPECT_EQ(Text(*Content().Children().at(1), "Time/Left"), "23h 59m");
    EXPECT_EQ(Text(*Content().Children().at(2), "Time/Left"), "1d 0h");
}

TEST_F(MissionTest, ARefusedClaimClosesThePage) {
    Open(R"({"account": [)" + Mission("account_quests", 50, 50) + "]}");
    app.Http().answer = [](const Engine::HttpRequest&) {
        return Engine::HttpResponse{400, R"({"error": "INVALID_ARGUMENT"})"};
    };
    view.OnGetMissionReward.Raise("account", "account_quests");
    Run(5);
    Press(Notice(), "Window/Buttons/Yes");
    Run(20);
    PressBack();  // what is wrong
    Run(30);
    EXPECT_TRUE(visit->Error());
    EXPECT_FALSE(page.IsActive());
}

}  // namespace
