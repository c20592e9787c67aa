#include <gtest/gtest.h>

#include "app/samples/PageTest.h"
#include "async/executors/Executor.h"
#include "engine/scene/Templates.h"
#include "ui/shell/TreasurePopupPanelGenerator.h"

namespace {

using namespace Tavrin;
using namespace Tavrin::Omber::GUI;
using Tavrin::Omber::ItemPack;
using Tessel::Routine;

class Chest : public Engine::Component, public IGuildTreasurePopupView {
public:
    static inline std::string log;
    Routine OpenGuildTreasureBox(std::vector<GuildTreasureItemViewData> items) override {
        for (const auto& item : items) log += item.IconKey + "*" + std::to_string(item.Count) + " ";
        return {};
    }
    Routine CloseGuildTreasureBox() override {
        log += "closed ";
        return {};
    }
};

using TreasurePopup = PageTest;

TEST_F(TreasurePopup, EachDisplayHasItsOwnChest) {
    Chest::log.clear();
    app.Scenes().Classes().Add<Chest>();
    auto* scene = app.Load(R"({"name": "Scene", "components": [
        {"type": "TreasurePopupPanelGenerator", "treasurePopupPanelPrefab": null, "treasurePopUpPanelAnchor": "@"}]})");
    auto& generator = *scene->Get<TreasurePopupPanelGenerator>();
    generator.treasurePopupPanelPrefab = Engine::AssetRef<Engine::Template>(
        Engine::ReadTemplate(R"({"name": "Chest", "components": [{"type": "Chest"}]})", "chest"));
    generator.Initialize(stage.Services());

    Tessel::Executor executor;
    const auto step = [&] {
        for (int i = 0; i < 3; ++i) {
            app.Frames(1);
            executor.Resume(0);
        }
    };
    ItemPack candles;
    candles.Add("108", {"108", 2});
    executor.Add(generator.DisplayTreasureContent(candles));
    step();
    executor.Add(generator.DisplayTreasureContent({}));
    step();
    EXPECT_EQ(executor.Count(), 1) << "the first one is over";
    EXPECT_EQ(scene->Children().size(), 1);
    scene->GetInChildren<Chest>()->OnReceiveButtonClicked.Raise();
    step();
    EXPECT_TRUE(executor.Empty());
    EXPECT_TRUE(scene->Children().empty());
    EXPECT_EQ(Chest::log, "candle*2 closed ");
}

}  // namespace
