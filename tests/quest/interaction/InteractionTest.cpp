#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <numeric>

#include "engine/math/Random.h"
#include "engine/render/Particles.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/testing/TestApp.h"
#include "engine/text/MeshText.h"
#include "quest/hud/BottomTextPopupView.h"
#include "quest/interaction/InteractionPointCollector.h"
#include "quest/interaction/InteractionPresenters.h"
#include "ui/shell/GeneralButton.h"

namespace Tavrin::Omber::QuestSceneView {
namespace {

using namespace Engine;
using Category = DropItemChest::Category;

constexpr const char* kLevel = R"({"name": "Level", "components": [{"type": "InteractionPointCollector"}], "children": [
    {"name": "Lamp", "components": [{"type": "GeneralButton"},
        {"type": "SceneObjectInteractionPoint", "_button": "@", "_descriptionKey": "lamp"}]}]})";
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
    Tessel::Executor executor;
    Record record;
    Random random{3};
    std::vector<DropItemInteractionPoint*> chests;

    // With one item of each of these.
    DropItemInteractionPresenter Lay(int places, std::vector<Category> categories) {
        for (int i = 0; i < places; ++i) chests.push_back(app.Load(kChest)->Get<DropItemInteractionPoint>());
        std::vector<DropItem> items;
        for (const Category category : categories) {
            items.push_back({{.Id = static_cast<int>(items.size()), .Category = category, .ItemCount = 3}, {}});
        }
        return {executor, chests, items, record, nullptr, random};
    }
    static void Click(Component& point) {
        auto* const button = point.Get<GeneralButton>();
        if (button->isClickable) button->OnClick();
    }
    std::size_t PickedAt(std::size_t chest) {
        const std::size_t before = record.picked.size();
        Click(*chests[chest]);
        executor.Resume(0.1f);
        return record.picked.size() - before;
    }
};

TEST_F(InteractionTest, AllChestsAreFoundOnce) {
    auto presenter = Lay(2, std::vector(5, Category::Silver));
    const std::size_t first = PickedAt(0), second = PickedAt(1);
    EXPECT_TRUE((first == 2 && second == 3) || (first == 3 && second == 2));
    EXPECT_THAT(record.picked, testing::UnorderedElementsAre(0, 1, 2, 3, 4));
    presenter.Deactivate();
    presenter.Activate();
    EXPECT_EQ(PickedAt(0) + PickedAt(1), 0u) << "an empty chest has nothing more to give";
}

TEST_F(InteractionTest, GoldIsSeenFromOutside) {
    const auto presenter = Lay(1, {Category::Silver, Category::Gold});
    const auto isOn = [&](const char* part) { return chests[0]->Object().FindChild(part)->IsActiveSelf(); };
    EXPECT_TRUE(isOn("Gold") && !isOn("Silver") && !isOn("GoldOpen"));
    PickedAt(0);
    EXPECT_TRUE(isOn("GoldOpen") && !isOn("Gold") && !isOn("SilverOpen"));
}

TEST_F(InteractionTest, PlacesWithoutChestsAreEmpty) {
    auto presenter = Lay(3, {Category::Gold});
    presenter.Activate();
    const auto seen = std::ranges::count_if(
        chests, [](const auto* chest) { return chest->Object().FindChild("Gold")->IsActiveSelf(); });
    EXPECT_EQ(seen, 1);
    EXPECT_EQ(PickedAt(0) + PickedAt(1) + PickedAt(2), 1u);
    chests.clear();
    EXPECT_NO_THROW(Lay(0, {Category::Gold}));
}

TEST_F(InteractionTest, ThingsMakeTheirRemarks) {
    auto* const level = app.Load(kLevel)->Get<InteractionPointCollector>();
    auto* const popup = app.Create("Popup")->AddComponent<Popup>();
    SceneObjectDescriptionPresenter presenter(*popup, executor, level->GetSceneObjectInteractionPoints());
    Component& lamp = *level->GetSceneObjectInteractionPoints().front();
    Click(lamp);
    executor.Resume(0.1f);
    EXPECT_EQ(popup->shown, "SceneStr/lamp");
    presenter.Deactivate();
    EXPECT_EQ(popup->shown, "");
    Click(lamp);
    executor.Resume(0.1f);
    EXPECT_EQ(popup->shown, "");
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
