#include "ui/shell/LongList.h"

#include <gtest/gtest.h>

#include "engine/testing/TestApp.h"
#include "engine/ui/ScrollView.h"
#include "ui/shell/Shell.h"

namespace {

using Engine::SceneObject;
using Tavrin::Omber::GUI::LongList;

// A view of 300 over rows of 90, each 100 below the last.
struct LongListTest : testing::Test {
    Engine::TestApp app{RegisterShell};
    SceneObject& page = *app.Load(R"({"name": "Page", "rect": {"size": [400, 400]}, "components": [{"type": "Canvas"}],
        "children": [
        {"name": "View", "rect": {"size": [300, 300]}, "components": [
            {"type": "ScrollView", "content": "@Content", "horizontal": false},
            {"type": "LongList", "_scroll": "@", "_row": "@Content/Row", "_spacing": 10, "_paddingTop": 5}],
         "children": [
          {"name": "Content", "rect": {"at": "FillTop", "pivot": [0.5, 1], "size": [0, 0]}, "children": [
            {"name": "Row", "active": false, "rect": {"at": "FillTop", "pivot": [0.5, 1], "size": [0, 90]}}]}]}]})");
    Engine::ScrollView& scroll = *page.FindChild("View")->Get<Engine::ScrollView>();
    LongList& list = *page.FindChild("View")->Get<LongList>();
    std::map<std::size_t, SceneObject*> bound;

    void Show(std::size_t count) {
        bound.clear();
        list.Show(count, [this](SceneObject& row, std::size_t index) { bound[index] = &row; });
    }
    // The rows that can be seen, by what they show, from above.
    std::vector<std::size_t> Seen() {
        app.Frames(1);
        const Engine::RectTransform& view = *page.FindChild("View")->Rect();
        std::vector<std::size_t> seen;
        for (const auto& [index, row] : bound) {
            const float top = view.PointToLocal(row->Rect()->WorldCorners()[1]).y;
            const float wanted = 150 + scroll.Content()->AnchoredPosition().y - 5 - 100 * static_cast<float>(index);
            const bool isStillIts = std::abs(top - wanted) < 0.1f;
            if (row->IsActive() && isStillIts && top > -150 && top - 90 < 150) seen.push_back(index);
        }
        return seen;
    }
};

TEST_F(LongListTest, HasOnlyTheRowsThatCanBeSeen) {
    Show(300);
    EXPECT_EQ(Seen(), (std::vector<std::size_t>{0, 1, 2}));
    EXPECT_EQ(scroll.Content()->Height(), 5 + 300 * 100 - 10);
    EXPECT_LE(scroll.Content()->Object().Children().size(), 6u);
    scroll.SetVerticalPosition(0.5f);
    EXPECT_EQ(Seen(), (std::vector<std::size_t>{148, 149, 150, 151}));
    scroll.SetVerticalPosition(0);
    EXPECT_EQ(Seen(), (std::vector<std::size_t>{297, 298, 299}));
    EXPECT_LE(scroll.Content()->Object().Children().size(), 6u);
}

TEST_F(LongListTest, AShorterListIsNeverScrolledPastItsEnd) {
    Show(300);
    scroll.SetVerticalPosition(0);
    Show(4);
    EXPECT_EQ(Seen(), (std::vector<std::size_t>{1, 2, 3}));
    Show(1);
    EXPECT_EQ(Seen(), (std::vector<std::size_t>{0}));
    Show(0);
    EXPECT_TRUE(Seen().empty());
}

}  // namespace
