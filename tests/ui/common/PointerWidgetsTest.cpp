#include <gtest/gtest.h>

#include "app/Classes.h"
#include "engine/testing/TestApp.h"
#include "engine/ui/ScrollView.h"
#include "ui/common/ContinuousClickButtonLogicImpl.h"
#include "ui/common/GestureArea.h"
#include "ui/common/PointerButton.h"

namespace {

using namespace Tavrin::Omber::Common::GUIUtility;
using Engine::Vector2;
using testing::ElementsAre;
using testing::IsEmpty;

struct PointerWidgets : testing::Test {
    PointerWidgets() { app.SetScreen(1000, 500); }

    // What happened since the last time, in order.
    std::vector<std::string> Heard() { return std::exchange(_heard, {}); }
    std::function<void()> Note(std::string what) {
        return [this, what] { _heard.push_back(what); };
    }

    Engine::TestApp app{Tavrin::Omber::RegisterGame};

private:
    std::vector<std::string> _heard;
};

TEST_F(PointerWidgets, AButtonInAListIsPressedAndDragged) {
    auto* page = app.Load(R"({"name": "Page", "rect": "Fill", "components": [{"type": "Canvas"}], "children": [
        {"name": "List", "rect": {"size": [400, 400]},
         "components": [{"type": "ScrollView", "content": "@Content", "horizontal": false}],
         "children": [{"name": "Content", "rect": {"at": "Top", "pivot": [0.5, 1], "size": [400, 1200]}, "children": [
            {"name": "Row", "rect": {"at": "Top", "pivot": [0.5, 1], "size": [400, 400]},
             "components": [{"type": "EmptyGraphic"}, {"type": "PointerButton"}]}]}]}]})");
    auto* row = page->FindChild("List/Content/Row");
    auto& button = *row->Get<PointerButton>();
    auto& scroll = *page->FindChild("List")->Get<Engine::ScrollView>();
    button.OnPressEvent().Connect(Note("press"));
    button.OnReleaseEvent().Connect(Note("release"));
    button.OnClickEvent().Connect(Note("click"));
    button.OnEndDragEvent().Connect([note = Note("end drag")](Vector2) { note(); });
    app.Frames(2);

    app.Tap(*row);
    EXPECT_THAT(Heard(), ElementsAre("press", "release", "click"));
    app.Drag({500, 200}, {500, 300});
    EXPECT_THAT(Heard(), ElementsAre("press", "release", "end drag")) << "a drag is no click";
    EXPECT_LT(scroll.VerticalPosition(), 0.95f);
    scroll.Stop();
    scroll.SetVerticalPosition(1);
    app.Tap(*row);
    EXPECT_THAT(Heard(), ElementsAre("press", "release", "click"));

    button.SetInteractable(false);
    const float before = scroll.VerticalPosition();
    app.Drag({500, 200}, {500, 300});
    EXPECT_THAT(Heard(), IsEmpty());
    EXPECT_LT(scroll.VerticalPosition(), before) << "the list moves all the same";
}

TEST_F(PointerWidgets, AnAreaIsSwiped) {
    auto* page = app.Load(R"({"name": "Page", "rect": "Fill",
        "components": [{"type": "Canvas"}, {"type": "EmptyGraphic"}, {"type": "GestureArea"}]})");
    auto& area = *page->Get<GestureArea>();
    area.SlideLeftEvent().Connect(Note("left"));
    area.SlideRightEvent().Connect(Note("right"));
    area.ClickEvent().Connect(Note("click"));
    app.Frames(2);

    app.Drag({500, 200}, {530, 200});
    EXPECT_THAT(Heard(), IsEmpty()) << "3 % of the screen's width are no swipe";
    app.Drag({500, 200}, {531, 200});
    app.Drag({500, 200}, {469, 200});
    app.Tap({500, 200});
    EXPECT_THAT(Heard(), ElementsAre("right", "left", "click"));
}

TEST_F(PointerWidgets, ContinuousClicking) {
    auto* object = app.Create("Button");
    auto& button = *object->AddComponent<PointerButton>();
    ContinuousClickButtonLogicImpl logic(app.Clock());
    logic.RegisterOnButton(button);
    logic.TriggerAction.Connect(Note("trigger"));
    logic.ReleaseAction.Connect(Note("release"));
    logic.ContinuousClickingAction.Connect(Note("again"));

    button.OnPressEvent().Raise();
    app.Step(0.29f);
    EXPECT_FLOAT_EQ(logic.PressedDuration(), 0.29f);
    button.OnReleaseEvent().Raise();
    button.OnPressEvent().Raise();
    EXPECT_THAT(Heard(), ElementsAre("trigger", "release", "again", "trigger"));
    app.Step(0.3f);
    button.OnPressEvent().Raise();
    EXPECT_THAT(Heard(), ElementsAre("trigger"));
    button.OnExitEvent().Raise(true);
    button.OnReleaseEvent().Raise();
    EXPECT_THAT(Heard(), ElementsAre("release")) << "once";
}

TEST_F(PointerWidgets, AGridComesToRestOnAWholeRow) {
    auto* page = app.Load(R"({"name": "Page", "rect": "Fill", "components": [{"type": "Canvas"}], "children": [
        {"name": "List", "rect": {"size": [400, 400]},
         "components": [{"type": "ScrollView", "content": "@Content", "horizontal": false}, {"type": "EmptyGraphic"},
            {"type": "ScrollRectAlignModule", "_scrollView": "@", "_layout": "@Content",
             "_speedThresholdToStartAlign": 5}],
         "children": [{"name": "Content", "rect": {"at": "Top", "pivot": [0.5, 1], "size": [400, 1200]},
             "components": [{"type": "GridLayout", "cellSize": [400, 90], "spacing": [0, 10]}]}]}]})");
    const auto& scroll = *page->FindChild("List")->Get<Engine::ScrollView>();
    app.Frames(2);

    app.Drag({500, 200}, {500, 330});
    const float released = scroll.VerticalPosition();
    app.Run(3);
    const float rows = (1 - scroll.VerticalPosition()) * 800 / 100;
    EXPECT_NE(scroll.VerticalPosition(), released);
    EXPECT_GE(rows, 1);
    EXPECT_NEAR(rows, std::round(rows), 0.001f);
}

}  // namespace
