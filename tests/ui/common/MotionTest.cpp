#include <gtest/gtest.h>

#include "engine/testing/TestApp.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "ui/common/Chase.h"
#include "ui/common/SimpleUIMotion.h"
#include "ui/common/Widgets.h"

namespace {

using Engine::SceneObject;
using Trigger = SimpleUIBase::TriggerType;

struct MotionTest : testing::Test {
    Engine::TestApp app{RegisterWidgets};
    SceneObject* root = nullptr;

    // An object that its motion takes from x 0 to 100, straight on, in 0.5 s.
    SimpleUIMotion& Make(const std::string& more) {
        root = app.Load(R"({"name": "Root", "components": [{"type": "SimpleAnimatorManager"}], "children": [
            {"name": "A", "rect": {"size": [50, 50]}, "components": [{"type": "Image"}, {"type": "SimpleUIMotion",
             "duration": 0.5, "endPosition": [100, 0, 0], "positionCurve": [[0, 0, 1, 1], [1, 1, 1, 1]], )" +
                        more + "}]}]}");
        app.Frames(1);
        return *root->FindChild("A")->Get<SimpleUIMotion>();
    }
    float X() const { return root->FindChild("A")->Transform().LocalPosition().x; }
};

TEST_F(MotionTest, StepsCoverAtLeastTheirTime) {
    SimpleUIMotion& motion = Make(R"("triggerType": "OnTriggerByOther")");
    app.Step(0.03f);
    motion.DoAction();
    app.Step(0.016f);
    EXPECT_EQ(X(), 0);
    app.Step(0.016f);
    EXPECT_NEAR(X(), 2 * 1.6f * 2, 1e-3f) << "every second frame, with the time of both";
    app.Step(0.03f);
    EXPECT_NEAR(X(), 12.4f, 1e-3f);
}

TEST_F(MotionTest, WaitsAtItsStartAndTurnsRoundWhereItIs) {
    SimpleUIMotion& motion = Make(R"("triggerType": "OnUiPanelShow", "smartReversePlay": true, "delay": 0.09)");
    root->FindChild("A")->Transform().SetLocalPosition({40, 0, 0});
    motion.DoAction(Trigger::OnUiPanelShow);
    for (int i = 0; i < 3; ++i) {
        EXPECT_EQ(X(), 0) << i;
        app.Step(0.03f);
    }
    for (int i = 0; i < 5; ++i) app.Step(0.03f);
    const float there = X();
    EXPECT_NEAR(there, 30, 1e-3f);
    motion.DoAction(Trigger::OnUiPanelClose);
    app.Step(0.03f);
    EXPECT_NEAR(X(), there - 6, 1e-3f);
    app.Run(1);
    EXPECT_EQ(X(), 0);
    EXPECT_EQ(motion.State(), SimpleUIMotion::Playback::Stop);

    motion.DoAction(Trigger::OnUiPanelClose);
    EXPECT_EQ(X(), 100) << "a way back that follows no way there begins at the end";
    motion.Stop();
    EXPECT_EQ(X(), 0);
    motion.Play();
    motion.Stop();
    EXPECT_EQ(X(), 100);
}

TEST_F(MotionTest, WhatComesWithItsPageStandsAtItsStart) {
    SceneObject* const page = app.Load(R"({"name": "Page", "active": false, "children": [
        {"name": "Part", "rect": {"pos": [100, 0]}, "components": [
            {"type": "SimpleUIMotion", "triggerType": "OnUiPanelShow", "duration": 0.5, "endPosition": [100, 0, 0]}]}]})");
    SceneObject& part = *page->FindChild("Part");
    part.Get<SimpleUIMotion>()->DoAction(Trigger::OnUiPanelShow);
    page->SetActive(true);
    EXPECT_EQ(part.Transform().LocalPosition().x, 0);
}

TEST_F(MotionTest, WhatIsSwitchedOffIsSeenToGo) {
    Make(R"("triggerType": "OnObjectEnabled", "smartReversePlay": true)");
    SceneObject* object = root->FindChild("A");
    app.Run(1);
    object->SetActive(false);
    EXPECT_TRUE(object->IsActive());
    EXPECT_EQ(X(), 100);
    app.Run(0.25f);
    EXPECT_NEAR(X(), 50, 5);
    EXPECT_TRUE(object->IsActive());
    app.Run(0.3f);
    EXPECT_FALSE(object->IsActive());
    object->SetActive(true);
    EXPECT_EQ(X(), 0) << "and comes anew";

    root->SetActive(false);
    EXPECT_FALSE(object->IsActive()) << "it goes with what it lies in";
    root->SetActive(true);
    object->SetActive(false);
    app.Run(0.1f);
    Engine::Destroy(object);
    app.Run(1);
    EXPECT_TRUE(app.Logged(Engine::LogLevel::Error).empty());
}

TEST_F(MotionTest, WhatIsKeptAcrossScenesGoesAllTheSame) {
    Make(R"("triggerType": "OnObjectEnabled", "smartReversePlay": true)");
    root->KeepAcrossScenes();
    root->FindChild("A")->SetActive(false);
    app.Scenes().AddSource([](std::string_view) { return [] {}; });
    app.Scenes().LoadScene("next");
    app.Run(1);
    EXPECT_FALSE(root->FindChild("A")->IsActive());
}

TEST_F(MotionTest, FadesAndColours) {
    SimpleUIMotion& motion = Make(R"("triggerType": "None", "endAlpha": 1,
        "transparencyCurve": [[0, 1, -1, -1], [1, 0, -1, -1]], "imageColorGradient":
        {"colorKeys": [["#FF0000", 0], ["#0000FF", 1]]})");
    const auto* image = motion.Get<Engine::Image>();
    motion.SetToProgress(0.25f);
    EXPECT_NEAR(image->Color().r, 0.75f, 0.01f);
    EXPECT_NEAR(image->Color().a, 0.75f, 0.01f);
    auto* group = motion.Object().AddComponent<Engine::CanvasGroup>();
    motion.Initialize();
    motion.SetToEnd();
    EXPECT_EQ(group->Alpha(), 0);
}

TEST_F(MotionTest, ThePointerTriggersThem) {
    auto* canvas = app.Load(R"({"name": "Page", "rect": {}, "components": [{"type": "Canvas"}, 
        {"type": "SimpleAnimatorManager"}], "children": [{"name": "A", "rect": {"size": [50, 50]}, "components": [
        {"type": "Image"}, {"type": "SimpleUIMotion", "triggerType": "OnPress", "smartReversePlay": true,
         "duration": 0.1, "endScale": [2, 2, 1]}]}]})");
    const SceneObject* object = canvas->FindChild("A");
    app.Frames(1);
    const auto point = app.ScreenPointOf(*object);
    app.PointerDown(point.x, point.y);
    app.Run(0.3f);
    EXPECT_EQ(object->Transform().LocalScale().x, 2);
    app.PointerUp(point.x, point.y);
    app.Run(0.3f);
    EXPECT_EQ(object->Transform().LocalScale().x, 1);
}

TEST_F(MotionTest, APinStaysWithItsTarget) {
    root = app.Load(R"({"name": "Root", "components": [{"type": "SimpleAnimatorManager"}], "children": [
        {"name": "A", "pos": [1, 2, 0]},
        {"name": "B", "components": [{"type": "SimpleUIPin", "target": "@/A", "offsetPos": [0, 1, 0]}]}]})");
    app.Frames(1);
    EXPECT_EQ(root->FindChild("B")->Transform().Position(), Engine::Vector3(1, 3, 0));
    Engine::Destroy(root->FindChild("A"));
    app.Run(0.1f);
    EXPECT_EQ(root->FindChild("B")->Transform().Position(), Engine::Vector3(1, 3, 0));
}

TEST(Chase, EndsAtItsGoalHoweverLongAFrameLasts) {
    const Tavrin::Omber::Common::Chase chase{18, 18};
    EXPECT_FLOAT_EQ(chase.Next(1, 2, 0.02f), 1.36f);
    EXPECT_EQ(chase.Next(1, 1.5f, 0.25f), 1.5f);
    EXPECT_EQ(chase.Next(2, 1.5f, 0.25f), 1.5f);
}

}  // namespace
