#include <gtest/gtest.h>

#include "async/executors/Executor.h"
#include "engine/testing/TestApp.h"
#include "guild/Guild.h"
#include "guild/common/GuildAnimateChangePageView.h"
#include "guild/common/MessageBubbleSizeUpdater.h"
#include "guild/common/PopupPanel.h"
#include "guild/common/ScrollListView.h"
#include "ui/common/Widgets.h"
#include "ui/shell/PanelContents.h"
#include "ui/shell/Shell.h"

namespace {

using namespace Tavrin;
using namespace Tavrin::Omber::GUI::Guild;
using Engine::SceneObject;
using Engine::Vector2;

class Entry : public Engine::Component, public IVisualizeObject {
public:
    bool isSeen = false;
    void Show() override { isSeen = true; }
    void Hide() override { isSeen = false; }
};

struct GuildListTest : testing::Test {
    Engine::TestApp app{[](Engine::Registry& classes) {
        RegisterWidgets(classes);
        RegisterShell(classes);
        RegisterGuild(classes);
        classes.Add<Entry>();
        classes.Add<GuildListElementView>();
    }};
};

TEST_F(GuildListTest, WhoHasWaitedLongestIsLentFirst) {
    SceneObject& place = *app.Create("Place");
    SceneObject& sample = *app.Create("Row");
    ObjectPooler pool(sample, place, 2);
    SceneObject &a = pool.GetObject(), &b = pool.GetObject(), &c = pool.GetObject();
    EXPECT_EQ(place.Children().size(), 3u) << "one more than there were";
    EXPECT_TRUE(c.IsActive());
    pool.ReturnObject(b, true);
    pool.ReturnObject(a, false);
    EXPECT_FALSE(b.IsActive());
    EXPECT_TRUE(a.IsActive());
    EXPECT_THROW(pool.ReturnObject(a, true), ObjectNotControlledByPoolException);
    EXPECT_EQ(&pool.GetObject(), &b);
    EXPECT_EQ(&pool.GetObject(), &a);
    pool.Dispose();
    EXPECT_TRUE(place.Children().empty());
}

TEST_F(GuildListTest, OnlyRowsInTheViewportAreShown) {
    SceneObject& page = *app.Load(R"({"name": "Page", "rect": {"size": [400, 400]}, "components": [{"type": "Canvas"}],
        "children": [
        {"name": "View", "rect": {"size": [100, 100]}, "components": [{"type": "ScrollListView", "content": "@Content"}],
         "children": [{"name": "Content", "rect": {"size": [100, 1000]}}]},
        {"name": "Row", "active": false, "rect": {"size": [100, 20]}, "components": [{"type": "Entry"}]}]})");
    auto& list = *page.FindChild("View")->Get<ScrollListView>();
    list.Initialize(*page.FindChild("Row"));
    const struct {
        float y;
        bool isSeen;
    } rows[] = {{60, false}, {59, true}, {0, true}, {-59, true}, {-60, false}};
    for (const auto& row : rows) list.Add().Transform().SetLocalPosition({0, row.y, 0});
    list.OptimizeEntriesLayout();
    for (std::size_t i = 0; i < std::size(rows); ++i) {
        EXPECT_EQ(list.Rows()[i]->Get<Entry>()->isSeen, rows[i].isSeen) << "at " << rows[i].y;
    }
    list.Remove(1);
    EXPECT_EQ(list.Count(), 4u);
    list.Clear();
    EXPECT_EQ(list.Count(), 0u);
    EXPECT_EQ(list.Content()->Object().Children().size(), 20u);
    list.DeInitialize();
    EXPECT_TRUE(list.Content()->Object().Children().empty());
}

TEST_F(GuildListTest, RowsMayComeBeforeThePageIsSwitchedOn) {
    SceneObject& page = *app.Load(R"({"name": "Page", "active": false, "components": [{"type": "Canvas"}], "children": [
        {"name": "View", "rect": {"size": [100, 100]}, "components": [
            {"type": "GuildAnimateChangePageView", "content": "@Content", "_row": "@/Row"}],
         "children": [{"name": "Content", "rect": {"size": [100, 1000]}}]},
        {"name": "Row", "active": false, "rect": {"size": [100, 20]}, "components": [
            {"type": "CanvasGroup"}, {"type": "GuildListElementView", "_content": "@"}]}]})");
    auto& list = *page.FindChild("View")->Get<GuildAnimateChangePageView>();
    Tessel::Executor work;
    const auto add = [&] {
        work.Add(list.AddEntry<GuildListElementView>([](GuildListElementView&) {}));
        work.Resume(0);
    };
    add();
    page.SetActive(true);
    add();
    EXPECT_EQ(list.Count(), 2u);
}

TEST_F(GuildListTest, ABubbleGrowsWithItsText) {
    SceneObject& page = *app.Load(R"({"name": "Bubble", "rect": {"size": [10, 10]}, "children": [
        {"name": "Text", "rect": {"size": [10, 10]},
         "components": [{"type": "MessageBubbleSizeUpdater", "_container": "@/"}]}]})");
    auto& text = *page.FindChild("Text");
    Vector2 told;
    text.Get<MessageBubbleSizeUpdater>()->OnSizeChanged.Connect([&](Vector2 size) { told = size; });
    text.Rect()->SetSizeDelta({100, 30});
    EXPECT_EQ(told, (Vector2{140, 50}));
    EXPECT_EQ(page.Rect()->Size(), told);
}

TEST_F(GuildListTest, APopupGivesBackWhatItHasBorrowed) {
    SceneObject& page = *app.Load(R"({"name": "Page", "children": [
        {"name": "Popup", "active": false, "components": [{"type": "PopupPanel", "_contentAnchor": "@Anchor"}],
         "children": [{"name": "Anchor"}]},
        {"name": "Home", "children": [{"name": "Text", "active": false, "components": [{"type": "CommonContent"}]}]}]})");
    auto& popup = *page.FindChild("Popup")->Get<PopupPanel>();
    SceneObject& text = *page.FindChild("Home/Text");
    popup.SetContent(text.Get<CommonContent>());
    EXPECT_EQ(text.Parent()->Name(), "Home") << "until the popup is shown";
    std::string told;
    popup.OnEnterStart.Connect([&](PopupPanel&) { told += "comes "; });
    popup.OnEnterEnd.Connect([&](PopupPanel&) { told += "is there "; });
    popup.OnLeaveStart.Connect([&](PopupPanel&) { told += "goes "; });
    popup.OnLeaveEnd.Connect([&](PopupPanel&) { told += "has gone"; });
    Tavrin::Tessel::Executor work;
    for (const bool enters : {true, false}) {
        work.Add(enters ? popup.Enter() : popup.Leave());
        while (!work.Empty()) {
            work.Resume(0.1f);
            app.Frames(1);
        }
        EXPECT_EQ(text.Parent()->Name(), enters ? "Anchor" : "Home");
        EXPECT_EQ(text.IsActive(), enters);
    }
    EXPECT_EQ(told, "comes is there goes has gone");
}

}  // namespace
