#include <gtest/gtest.h>

#include "async/composable/CoroutineExecuter.h"
#include "engine/math/Random.h"
#include "engine/testing/TestApp.h"
#include "quest/hud/BottomTextPopupView.h"
#include "quest/interaction/DropItemInteractionPoint.h"
#include "quest/interaction/InteractionPointCollector.h"
#include "ui/shell/GeneralButton.h"

namespace Tavrin::Omber::QuestSceneView {
namespace {

using namespace Engine;
using Category = DropItemChest::Category;

constexpr const char* kLamp = R"({"name": "Lamp", "components": [{"type": "GeneralButton"},
    {"type": "SceneObjectInteractionPoint", "_button": "@", "_descriptionKey": "lamp"}]})";
constexpr const char* kChest = R"({"name": "Chest", "components": [{"type": "GeneralButton"},
    {"type": "DropItemInteractionPoint", "_button": "@", "_goldStartFx": "@Gold", "_goldEndFx": "@GoldOpen",
     "_silverStartFx": "@Silver", "_silverEndFx": "@SilverOpen", "_popItem": null}],
    "children": [{"name": "Gold", "active": false}, {"name": "GoldOpen", "active": false},
                 {"name": "Silver", "active": false}, {"name": "SilverOpen", "active": false}]})";

struct Record : IDropItemPickRecord {
    std::vector<int> picked;
    void PickItem(int id) override { picked.push_back(id); }
};

struct Popup : Component, QuestGUI::IBottomTextPopupView {
    std::string shown;
    Tessel::Routine Show(std::string text) override {
        shown = std::move(text);
        co_return;
    }
    void Close() override { shown.clear(); }
};

struct InteractionTest : testing::Test {
    TestApp app{[](Registry& registry) {
        registry.Add<GeneralButton>();
        registry.Add<InteractionPointCollector>();
        registry.Add<DropItemInteractionPoint>();
        registry.Add<SceneObjectInteractionPoint>();
        registry.Add<Popup>();
    }};
    Dravel::CoroutineExecuter executer;
    Record record;
    Random random{3};
    const std::vector<GamePlay::IBattleCharacterView*> team;
    Popup& popup = *app.Create("Popup")->AddComponent<Popup>();
    std::vector<SceneObjectInteractionPoint*> points;

    // With one item of each of these.
    InteractionPointCollector& Lay(std::vector<const char*> things, std::vector<Category> categories = {}) {
        auto& level = *app.Create("Level")->AddComponent<InteractionPointCollector>();
        for (const char* thing : things) app.Load(thing)->SetParent(&level.Object());
        points = level.GetSceneObjectInteractionPoints();
        std::vector<Quest::DropItemData> items;
        for (const Category category : categories) {
            items.push_back({.Id = static_cast<int>(items.size()), .Category = category, .ItemCount = 3});
        }
        level.Initialize({executer, random, team, record, items, nullptr, &popup});
        return level;
    }
    static void Click(Component& point) {
        auto* const button = point.Get<GeneralButton>();
        if (button->isClickable) button->OnClick();
    }
    std::size_t PickedAt(std::size_t chest) {
        const std::size_t before = record.picked.size();
        Click(*points[chest]);
        executer.Update(0.1f);
        return record.picked.size() - before;
    }
};

TEST_F(InteractionTest, AllChestsAreFoundOnce) {
    auto& level = Lay({kChest, kChest}, std::vector(5, Category::Silver));
    const std::size_t first = PickedAt(0), second = PickedAt(1);
    EXPECT_TRUE((first == 2 && second == 3) || (first == 3 && second == 2));
    EXPECT_THAT(record.picked, testing::UnorderedElementsAre(0, 1, 2, 3, 4));
    level.SetClickable(false);
    level.SetClickable(true);
    EXPECT_EQ(PickedAt(0) + PickedAt(1), 0u) << "an empty chest has nothing more to give";
}

TEST_F(InteractionTest, GoldIsSeenFromOutside) {
    Lay({kChest}, {Category::Silver, Category::Gold});
    const auto isOn = [&](const char* part) { return points[0]->Object().FindChild(part)->IsActiveSelf(); };
    EXPECT_TRUE(isOn("Gold") && !isOn("Silver") && !isOn("GoldOpen"));
    PickedAt(0);
    EXPECT_TRUE(isOn("GoldOpen") && !isOn("Gold") && !isOn("SilverOpen"));
}

TEST_F(InteractionTest, PlacesWithoutChestsAreEmpty) {
    Lay({kChest, kChest, kChest}, {Category::Gold});
    const auto seen = std::ranges::count_if(
        points, [](const auto* chest) { return chest->Object().FindChild("Gold")->IsActiveSelf(); });
    EXPECT_EQ(seen, 1);
    EXPECT_EQ(PickedAt(0) + PickedAt(1) + PickedAt(2), 1u);
    Lay({kChest});
    EXPECT_EQ(PickedAt(0), 0u);
    EXPECT_NO_THROW(Lay({}, {Category::Gold}));
}

TEST_F(InteractionTest, ThingsMakeTheirRemarks) {
    auto& level = Lay({kChest, kLamp});
    Click(*points[1]);
    executer.Update(0.1f);
    EXPECT_EQ(popup.shown, "SceneStr/lamp");
    level.SetClickable(false);
    EXPECT_EQ(popup.shown, "");
    Click(*points[1]);
    executer.Update(0.1f);
    EXPECT_EQ(popup.shown, "");
}

// ---- The text itself -----------------------------------------------------------------------------------------------

constexpr const char* kPopup = R"({"name": "Remark", "rect": {}, "components": [
    {"type": "BottomTextPopupView", "_panel": "@Well", "_meshText": "@Well/Text", "_animator": "@Well"}],
    "children": [{"name": "Well", "rect": {}, "components": [{"type": "SimpleAnimation"}],
                  "children": [{"name": "Text", "rect": {}, "components": [{"type": "Label", "text": ""}]}]}]})";

TEST(BottomTextPopup, ANewTextBeginsAnew) {
    TestApp app([](Registry& registry) { registry.Add<QuestGUI::BottomTextPopupView>(); });
    auto* const popup = app.Load(kPopup)->Get<QuestGUI::BottomTextPopupView>();
    const SceneObject& panel = *popup->Object().FindChild("Well");
    Tessel::Executor executor;
    const auto run = [&](float seconds) {
        for (float t = 0; t < seconds; t += 0.02f) {
            app.Step(0.02f);
            executor.Resume(0.02f);
        }
    };
    EXPECT_FALSE(panel.IsActiveSelf());
    popup->Close();
    executor.Add(popup->Show("one"));
    run(4);
    executor.Add(popup->Show("two"));
    run(4);
    EXPECT_TRUE(panel.IsActiveSelf());
    run(1.2f);
    EXPECT_FALSE(panel.IsActiveSelf());
    executor.Add(popup->Show("three"));
    run(0.1f);
    popup->Close();
    run(0.1f);
    EXPECT_FALSE(panel.IsActiveSelf());
}

}  // namespace
}  // namespace Tavrin::Omber::QuestSceneView
