#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <limits>

#include "async/executors/Executor.h"
#include "data/design/DesignRecords.h"
#include "engine/testing/TestApp.h"
#include "engine/text/LocalizedText.h"
#include "engine/ui/Label.h"
#include "ui/shell/ItemFigure.h"
#include "ui/shell/ItemInfo.h"
#include "ui/shell/LevelProgress.h"
#include "ui/shell/Shell.h"

namespace {

using namespace Tavrin;
using namespace Tavrin::Omber::GUI;
using Engine::SceneObject;
using testing::ElementsAre;

constexpr const char* kPage = R"({"name": "Page", "rect": {"size": [1000, 800]}, "components": [{"type": "Canvas"}],
    "children": [
    {"name": "Bun", "rect": {"pos": [-440, 0], "size": [100, 100]}, "components": [
        {"type": "Image"},
        {"type": "ItemFigure", "_figure": "@Icon", "_count": "@Count", "_anchor": "@", "_stars": "@"},
        {"type": "RankStars", "_stars": ["@1", "@2", "@3"]}],
     "children": [
        {"name": "Icon", "rect": {}, "components": [{"type": "Image"}]},
        {"name": "Count", "rect": {}, "components": [{"type": "Label"}]},
        {"name": "1", "rect": {}}, {"name": "2", "rect": {}}, {"name": "3", "rect": {}}]},
    {"name": "Pot", "rect": {"pos": [0, 0], "size": [100, 100]}, "components": [
        {"type": "Image"}, {"type": "ItemFigure", "_figure": "@", "_anchor": "@"}]},
    {"name": "Info", "active": false, "rect": {}, "components": [
        {"type": "CanvasGroup"},
        {"type": "ItemInfo", "_group": "@", "_name": "@Name", "_description": "@Text", "_parameters": "@Text",
         "_content": "@Text"}],
     "children": [
        {"name": "Name", "rect": {}, "components": [{"type": "Label"}, {"type": "LocalizedText"}]},
        {"name": "Text", "rect": {}, "components": [
            {"type": "Label"}, {"type": "LocalizedText"}, {"type": "LocalizedParams"}]}]}]})";

struct ItemTest : testing::Test {
    Engine::TestApp app{RegisterShell};
    SceneObject* page = nullptr;
    ItemFigure *bun = nullptr, *pot = nullptr;
    ItemInfo* info = nullptr;

    ItemTest() {
        app.SetScreen(1000, 800);
        page = app.Load(kPage);
        bun = page->FindChild("Bun")->Get<ItemFigure>();
        pot = page->FindChild("Pot")->Get<ItemFigure>();
        info = page->FindChild("Info")->Get<ItemInfo>();
        info->Initialize();
        for (ItemFigure* figure : {bun, pot}) figure->Initialize(*info);
        bun->SetItem(ItemFigureViewData({.Id = "bun", .Rank = 2}), 12, true, true);
        pot->SetItem(ItemFigureViewData({.Id = "pot"}), 1, false, false);
        app.Frames(2);
    }
    bool IsOpen() const { return info->Object().IsActive(); }
    std::string Told() const {
        return IsOpen() ? page->FindChild("Info/Name")->Get<Engine::LocalizedText>()->Term() : "";
    }
};

TEST_F(ItemTest, AFigureShowsCountAndRank) {
    const auto stars = [&] {
        int count = 0;
        for (const char* star : {"1", "2", "3"}) count += bun->Object().FindChild(star)->IsActive();
        return count;
    };
    EXPECT_EQ(page->FindChild("Bun/Count")->Get<Engine::Label>()->Text(), "X12");
    EXPECT_EQ(stars(), 2);
    for (const int rank : {-1, 0, 4}) {
        bun->SetItem(ItemFigureViewData({.Id = "bun", .Rank = rank}), 1, true, false);
        EXPECT_EQ(stars(), 0) << rank << " has no stars";
    }
    EXPECT_FALSE(page->FindChild("Bun/Count")->Get<Engine::Label>()->IsEnabled());
}

TEST_F(ItemTest, APressedItemIsTold) {
    app.PointerDown(60, 400);
    app.Run(0.5f);
    EXPECT_EQ(Told(), "Item/item_name_bun");
    const auto& bubble = dynamic_cast<const Engine::RectTransform&>(info->Transform());
    EXPECT_FLOAT_EQ(bubble.Width(), 477);
    EXPECT_FLOAT_EQ(bubble.LocalPosition().x - bubble.Width() / 2, -500) << "it stays on the page";
    EXPECT_FLOAT_EQ(bubble.LocalPosition().y - bubble.Height() / 2, 50) << "over the item";

    app.PointerMove(500, 400);
    app.Frames(2);
    app.PointerMove(500, 410);
    app.Run(0.5f);
    EXPECT_FALSE(IsOpen()) << "the pot came while the bun's bubble closed";
    app.PointerUp(500, 410);
    app.Frames(2);

    app.PointerDown(300, 400);
    app.PointerMove(500, 400);
    app.Run(0.5f);
    EXPECT_EQ(Told(), "Item/item_name_pot") << "the finger has slid onto it";
    app.PointerUp(500, 400);
    app.Run(0.5f);
    EXPECT_FALSE(IsOpen());

    app.PointerDown(500, 400);
    app.Run(0.5f);
    EXPECT_EQ(Told(), "Item/item_name_pot");
    info->Lock();
    app.Run(0.5f);
    EXPECT_FALSE(IsOpen());
    app.PointerUp(500, 400);
    app.PointerDown(500, 400);
    app.Run(0.5f);
    EXPECT_FALSE(IsOpen()) << "a list is being dragged";
    info->Unlock();
    app.PointerUp(500, 400);
    app.Frames(1);
    app.PointerDown(500, 400);
    app.Frames(1);
    app.PointerUp(500, 400);
    app.Run(0.5f);
    EXPECT_FALSE(IsOpen()) << "a short tap leaves nothing behind";
    app.PointerDown(500, 400);
    app.Run(0.5f);
    EXPECT_TRUE(IsOpen());
}

TEST(LevelProgress, NeverReadsPastTheLastLevel) {
    const ExpOfLevel expOf = [](int level) {
        const std::optional<int> table[] = {{}, 0, 40, 100, 100};
        return level >= 1 && level <= 4 ? table[level] : std::nullopt;
    };
    const struct {
        int level, exp;
        double progress;
    } cases[] = {{1, 0, 1},   {1, 10, 1.25}, {2, 70, 2.5},
                 {3, 100, 4}, {4, 900, 4},   {2, 0, 2},
                 {0, 5, 0},   {99, 0, 99},   {2, std::numeric_limits<int>::min(), 2}};
    for (const auto& [level, exp, progress] : cases) {
        EXPECT_DOUBLE_EQ(LevelProgress(level, exp, expOf), progress) << level << ", " << exp;
    }
}

TEST(LevelProgress, ABarRestsAtEachNewLevel) {
    Tessel::Executor executor;
    std::vector<int> levels;
    int atLevel = 0;
    float part = 0, seconds = 0;
    executor.Add(RunLevels(
        3.8, 5.2, [&](int level, float filled) { atLevel = level, part = filled; },
        [&](int level) { levels.push_back(level); }));
    for (; !executor.Empty() && seconds < 10; seconds += 0.01f) executor.Resume(0.01f);
    EXPECT_THAT(levels, ElementsAre(4, 5));
    EXPECT_EQ(atLevel, 5);
    EXPECT_NEAR(part, 0.2f, 1e-4f);
    EXPECT_NEAR(seconds, 1.4f * 0.6f + 2 * 0.5f, 0.06f);

    executor.Add(RunLevels(60, 60, [&](int, float) { ADD_FAILURE(); }, [&](int) { ADD_FAILURE(); }));
    executor.Resume(0.1f);
    EXPECT_TRUE(executor.Empty());
}

}  // namespace
