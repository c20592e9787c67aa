#include <gtest/gtest.h>

#include "async/executors/Executor.h"
#include "engine/testing/TestApp.h"
#include "ui/shell/Shell.h"
#include "ui/shell/UIPanel.h"
#include "ui/shell/UIPanelExtensions.h"
#include "ui/shell/UISceneView.h"

namespace {

using namespace Tavrin::Omber::GUI::UIPanelExtensions;
using Engine::LogLevel;
using Engine::SceneObject;
using Trigger = SimpleUIBase::TriggerType;

// Notes what it was asked to do.
class Note : public SimpleUIBase {
public:
    std::vector<Trigger> done;
    void DoAction(Trigger type) override { done.push_back(type); }
    float GetDuration() const override { return 0.5f; }
};

struct PanelTest : testing::Test {
    Engine::TestApp app{[](Engine::Registry& classes) {
        RegisterShell(classes);
        classes.Add<Note>();
    }};
    SceneObject* root = app.Load(R"({"name": "Scene", "components": [{"type": "UISceneView"}], "children": [
        {"name": "Black", "active": false, "components": [{"type": "BlackPanel"}]},
        {"name": "Page", "active": false, "components": [
            {"type": "UIPanel", "panelTransitionInfoList": [
                {"showFromDuration": 0.09, "closeToDuration": 0.09},
                {"releatedPanel": "@/Black", "showFromDuration": 0.29, "closeToDuration": 0.2}]},
            {"type": "Note"}],
         "children": [
            {"name": "Title", "active": false, "components": [{"type": "Note", "triggerPanel": ["@/Black"]}]},
            {"name": "Inner", "components": [{"type": "WhitePanel"}, {"type": "Note"}]}]}]})");
    SceneObject* page = root->FindChild("Page");
    UIPanel* panel = page->Get<UIPanel>();
    Tavrin::Tessel::Executor executor;

    void Step(float seconds) {
        app.Step(seconds);
        executor.Resume(seconds);
    }
    // The frames of 20 ms until all has ended.
    int FramesToEnd() {
        int frames = 0;
        for (executor.Resume(0); !executor.Finished(); ++frames) Step(0.02f);
        return frames;
    }
    const std::vector<Trigger>& NotesOf(const char* path) { return root->FindChild(path)->Get<Note>()->done; }
};

TEST_F(PanelTest, TheOtherPanelSaysHowLongTheWayIs) {
    executor.Add(PlayEnter(panel, "BlackPanel"));
    EXPECT_EQ(FramesToEnd(), 15);
    EXPECT_TRUE(page->IsActive());
    executor.Add(PlayLeave(panel, "SomePanel"));
    EXPECT_EQ(FramesToEnd(), 5) << "an unknown one has the default time";
    EXPECT_FALSE(page->IsActive());

    panel->panelTransitionInfoList.clear();
    executor.Add(PlayEnter(panel));
    EXPECT_EQ(FramesToEnd(), 0) << "no time isn't even a frame";
    EXPECT_EQ(app.Logged(LogLevel::Information).back(), "Cannot find default transition info, return empty.");
}

TEST_F(PanelTest, MotionsPlayForTheirPanelAndTheirTransitions) {
    executor.Add(PlayEnter(panel, "BlackPanel"));
    FramesToEnd();
    executor.Add(PlayLeave(panel));
    FramesToEnd();
    EXPECT_EQ(NotesOf("Page"),
              (std::vector{Trigger::OnObjectEnabled, Trigger::OnUiPanelShow, Trigger::OnUiPanelClose}));
    EXPECT_EQ(NotesOf("Page/Title"), std::vector{Trigger::OnUiPanelShow}) << "it only comes with the black screen";
    EXPECT_EQ(NotesOf("Page/Inner"), std::vector{Trigger::OnObjectEnabled}) << "it belongs to another panel";
}

TEST_F(PanelTest, WhatIsClosedWhileItOpensEndsClosed) {
    executor.Add(PlayEnter(panel, "BlackPanel"));
    Step(0.02f);
    executor.Add(PlayLeave(panel));
    FramesToEnd();
    EXPECT_FALSE(page->IsActive());

    // And the other way round.
    executor.Add(PlayLeave(panel, "BlackPanel"));
    Step(0.02f);
    executor.Add(PlayEnter(panel));
    FramesToEnd();
    EXPECT_TRUE(page->IsActive()) << "the way out was overtaken";
}

TEST_F(PanelTest, ADroppedWayOutIsOverAtOnce) {
    page->SetActive(true);
    executor.Add(PlayLeave(panel));
    Step(0.02f);
    EXPECT_TRUE(page->IsActive());
    executor.Clear();
    EXPECT_FALSE(page->IsActive());
}

TEST_F(PanelTest, APanelMayGoInTheMiddleOfATransition) {
    executor.Add(PlayEnter(panel));
    executor.Add(PlayLeave(panel));
    Step(0.02f);
    Engine::Destroy(page);
    FramesToEnd();
    EXPECT_TRUE(app.Logged(LogLevel::Error).empty());
}

TEST_F(PanelTest, ASceneFindsItsPanels) {
    auto* scene = root->Get<UISceneView>();
    EXPECT_EQ(&scene->GetUIPanel<BlackPanel>()->Object(), root->FindChild("Black"));
    Engine::Destroy(root->FindChild("Black"));
    EXPECT_EQ(scene->GetUIPanel<BlackPanel>(), nullptr);
    EXPECT_EQ(app.Logged(LogLevel::Warning).back(),
              "UIPanel [BlackPanel] not found in children of currnet UISceneView");
}

}  // namespace
