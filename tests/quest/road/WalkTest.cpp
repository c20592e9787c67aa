#include <gtest/gtest.h>

#include "engine/anim/Spline.h"
#include "engine/scene/Collider.h"
#include "engine/testing/TestApp.h"
#include "quest/events/DummyQuestEventModel.h"
#include "quest/events/ILevelPhaseManager.h"
#include "quest/road/CameraViewBoundPresenter.h"
#include "quest/road/LevelRoadView.h"
#include "quest/road/QuestWalkVirtualCenterImpl.h"
#include "quest/road/QuestWalkingPresenter.h"
#include "ui/common/PointerButton.h"

namespace Tavrin::Omber::QuestRoad {
namespace {

using namespace Engine;

// Nothing happens along this road.
struct Nothing : DummyQuestEventModel, GamePlay::ILevelPhaseManager {
    void SwitchPhase(const Quest::QuestEventTriggeredInfo&) override {}
};

struct WalkTest : testing::Test {
    TestApp app;
    Nothing nothing;
    CameraViewBound* bound = nullptr;
    std::optional<CameraViewBoundPresenter> view;
    std::optional<QuestWalkingPresenter> walk;
    Common::GUIUtility::PointerButton* button = nullptr;
    QuestWalkVirtualCenterImpl control{app.Clock(), 0.8f, 2.5f};
    Tessel::Executor steps;

    WalkTest() {
        auto* object = app.Create("Bound");
        app.Create("Box", object)->AddComponent<BoxCollider>();
        bound = object->AddComponent<CameraViewBound>();
        view.emplace(*bound, bound->GetProperty(), 0.0f);
        auto* road = app.Create("Road");
        auto* spline = road->AddComponent<Spline>();
        spline->points = {{0, 0, 0}, {10, 0, 0}, {20, 0, 0}, {30, 0, 0}};
        spline->Refresh();
        walk.emplace(QuestWalkingModel(30, 5), *road->AddComponent<LevelRoadView>(), *view, nothing, nothing);
        walk->TransportTo(15);
        button = app.Create("Button")->AddComponent<Common::GUIUtility::PointerButton>();
        control.EnterWalkingPhase(*button, *walk, 100);
        steps.Add(walk->UpdateWalking());
    }
    // The way that the team makes in a quarter of a second.
    float Way() {
        const float before = walk->CurrentDistance();
        for (int i = 0; i < 15; ++i) {
            app.Frames(1);
            steps.Resume(app.Clock().Delta());
        }
        return walk->CurrentDistance() - before;
    }
};

TEST_F(WalkTest, FollowsTheDrag) {
    constexpr float kStep = QuestWalkingModel::SPEED_PER_SECOND / 4;
    button->OnBeginDragEvent()({500, 300});
    EXPECT_EQ(Way(), 0);
    button->OnDragEvent()({550, 300});
    EXPECT_NEAR(Way(), kStep * 1.65f, 0.1f);
    EXPECT_NEAR(Way(), kStep * 1.65f, 0.02f) << "a finger at rest goes on";
    button->OnDragEvent()({900, 300});
    EXPECT_FLOAT_EQ(app.Clock().TimeScale(), 2.5f);
    // The centre has come along: a hundred behind the finger.
    button->OnDragEvent()({800, 300});
    EXPECT_FALSE(walk->IsMoving());
    EXPECT_FLOAT_EQ(app.Clock().TimeScale(), 0.8f);
    button->OnDragEvent()({790, 300});
    EXPECT_LT(Way(), 0);
    button->OnEndDragEvent()({790, 300});
    EXPECT_EQ(Way(), 0);
    EXPECT_EQ(app.Clock().TimeScale(), 1);
}

TEST_F(WalkTest, GoesOnAfterAStopThatTheRoadMade) {
    button->OnBeginDragEvent()({500, 300});
    button->OnDragEvent()({550, 300});
    walk->StopWalking();
    button->OnDragEvent()({551, 300});
    EXPECT_TRUE(walk->IsMoving());
    control.LeaveWalkingPhase();
    EXPECT_EQ(app.Clock().TimeScale(), 1);
    button->OnDragEvent()({10, 300});
    EXPECT_EQ(app.Clock().TimeScale(), 1) << "nobody listens any longer";
}

TEST_F(WalkTest, FollowsAFlick) {
    control.LeaveWalkingPhase();
    QuestWalkButtonImpl flick(app.Clock(), 2);
    flick.EnterWalkingPhase(*button, *walk);
    button->OnBeginDragEvent()({500, 300});
    button->OnDragEvent()({500.6f, 300});
    EXPECT_FALSE(walk->IsMoving()) << "a finger that trembles";
    button->OnDragEvent()({501.2f, 300});
    EXPECT_GT(Way(), 0);
    EXPECT_EQ(app.Clock().TimeScale(), 2);
    button->OnDragEvent()({500.6f, 300});
    EXPECT_GT(Way(), 0);
    button->OnDragEvent()({500, 300});
    EXPECT_LT(Way(), 0);
    button->OnEndDragEvent()({500, 300});
    EXPECT_EQ(Way(), 0);
    EXPECT_EQ(app.Clock().TimeScale(), 1);
}

}  // namespace
}  // namespace Tavrin::Omber::QuestRoad
