#include <gtest/gtest.h>

#include "app/samples/PageTest.h"
#include "data/player/PointEventInfo.h"
#include "metagame/home/PointEventPresenter.h"
#include "ui/shell/CommonDialogs.h"
#include "ui/shell/InformPanel.h"

namespace {

using namespace Tavrin;
using namespace Tavrin::Omber;
using namespace Tavrin::Omber::GUI;
using Engine::SceneObject;
using testing::ElementsAre;
using testing::IsEmpty;

// Feathers, of which 3, 8, 15 and 25 are rewarded.
struct PointEventTest : PageTest {
    SceneObject& page = stage.Make("pages/point_events");
    PointEventInfo info;
    PointEventPresenter presenter{
        [this] { return std::shared_ptr<IPointEventView>(std::shared_ptr<void>(), page.Get<PointEventPanel>()); },
        stage.Services(), info};
    bool hasTip = true;

    PointEventTest() { page.SetActive(false); }
    void Open(PointEventInfo::StatusList status) {
        info.SetRewardGroupStatus("1", std::move(status));
        stage.Work.Add(presenter.Run("1", [this] { hasTip = false; }));
        Run(40);
    }
    std::vector<SceneObject*> Rows() const {
        std::vector<SceneObject*> rows;
        for (SceneObject* row : page.FindChild("Way/Panel/View/Content")->Children()) {
            if (row->IsActiveSelf()) rows.push_back(row);
        }
        std::ranges::sort(rows, std::greater(), [](const SceneObject* row) { return row->Transform().Position().y; });
        return rows;
    }
    std::vector<std::string> Progress() const {
        std::vector<std::string> texts;
        for (const SceneObject* row : Rows()) texts.push_back(Text(*row, "Progress"));
        return texts;
    }
};

TEST_F(PointEventTest, RewardsAreTakenOnce) {
    // The last one isn't in the tables.
    Open({{"1_1", "115", 9, 3, true}, {"1_3", "115", 9, 15}, {"1_2", "115", 9, 8}, {"1_9", "115", 9, 1}});
    EXPECT_THAT(Progress(), ElementsAre("9/8", "9/15", "9/3")) << "what one has had comes last";
    EXPECT_EQ(Text(page, "Bars/Target/Slot/Count"), "x9");
    EXPECT_EQ(Text(*Rows()[0], "Description"), "Pillow Feather: find 8");

    answers["/p/point_event/reward"] =
        R"({"items": {}, "events": [{"id": "1_2", "current": 9, "target": 8, "rewarded": true},
                                                      {"id": "1_3", "current": 9, "target": 15}]})";
    Rows()[0]->Get<Engine::Button>()->Click();
    Run();
    app.Http().requests.clear();
    Rows()[0]->Get<Engine::Button>()->Click();  // void while the first is served
    Run();
    Press(stage.Services().dialogs->informPanelMedium->Object(), "Window/Buttons/Yes");
    Run(20);
    EXPECT_EQ(app.Http().requests.size(), 1u);
    EXPECT_THAT(Progress(), ElementsAre("9/15", "9/8"));
    EXPECT_FALSE(hasTip);
}

TEST_F(PointEventTest, AChestOpens) {
    Open({{"1_4", "115", 25, 25}});
    answers["/p/point_event/reward"] =
        R"({"items": {}, "events": [{"id": "1_4", "current": 25, "target": 25, "rewarded": true}],
            "deltaItems": {"1001": {"id": "1001", "count": 900}}, "level": 17})";
    Rows()[0]->Get<Engine::Button>()->Click();
    Run();
    Press(stage.Services().dialogs->informPanelMedium->Object(), "Window/Buttons/Yes");
    Run(220);
    ASSERT_TRUE(page.FindChild("Rewards/Chests/Treasure/List")->IsActive());
    EXPECT_TRUE(hasTip);
    Press(page, "Rewards/Chests/Treasure/List/Take");
    Run(60);
    EXPECT_FALSE(hasTip);
}

TEST_F(PointEventTest, AnEmptyGroupHasAnEmptyPage) {
    Open({});
    EXPECT_THAT(Rows(), IsEmpty());
    EXPECT_TRUE(page.FindChild("Way/Panel/Empty")->IsActive());
    PressBack();
    Run(40);
    EXPECT_FALSE(page.IsActive());
}

}  // namespace
