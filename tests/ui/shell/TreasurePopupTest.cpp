#include <gtest/gtest.h>

#include "app/Classes.h"
#include "async/executors/Executor.h"
#include "engine/scene/Templates.h"
#include "engine/testing/TestApp.h"
#include "ui/common/GameAudio.h"
#include "ui/shell/NoAssets.h"
#include "ui/shell/TreasurePopupPanelGenerator.h"

namespace {

using namespace Tavrin;
using namespace Tavrin::Omber::GUI;
using Tavrin::Omber::ItemPack;
using Tessel::Routine;

class Chest : public Engine::Component, public IGuildTreasurePopupView {
public:
    static inline std::string log;
    void Initialize(Dunmore::IAssetSession&, Omber::Common::Audio::IAudioManagerPresenter&) override {}
    Routine OpenGuildTreasureBox(std::vector<GuildTreasureItemViewData> items) override {
        for (const auto& item : items) log += item.IconKey + "*" + std::to_string(item.Count) + " ";
        return {};
    }
    Routine CloseGuildTreasureBox() override {
        log += "closed ";
        return {};
    }
};

TEST(TreasurePopup, EachDisplayHasItsOwnChest) {
    Engine::TestApp app{[](Engine::Registry& classes) {
        Omber::RegisterGame(classes);
        classes.Add<Chest>();
    }};
    auto* scene = app.Load(R"({"name": "Scene", "components": [
        {"type": "TreasurePopupPanelGenerator", "treasurePopupPanelPrefab": null, "treasurePopUpPanelAnchor": "@"}]})");
    auto& generator = *scene->Get<TreasurePopupPanelGenerator>();
    generator.treasurePopupPanelPrefab = Engine::AssetRef<Engine::Template>(
        Engine::ReadTemplate(R"({"name": "Chest", "components": [{"type": "Chest"}]})", "chest"));
    ItemTable items;
    items.Add("7", {.Id = "7", .IconKey = "bun"});
    NoAssets assets;
    generator.Initialize(assets, app.Part<Omber::Common::Audio::GameAudio>().Presenter(), items);

    Tessel::Executor executor;
    const auto step = [&] {
        for (int i = 0; i < 3; ++i) {
            app.Frames(1);
            executor.Resume(0);
        }
    };
    ItemPack buns;
    buns.Add("7", {"7", 2});
    executor.Add(generator.DisplayTreasureContent(buns));
    step();
    executor.Add(generator.DisplayTreasureContent({}));
    step();
    EXPECT_EQ(executor.Count(), 1) << "the first one is over";
    EXPECT_EQ(scene->Children().size(), 1);
    scene->GetInChildren<Chest>()->OnReceiveButtonClicked.Raise();
    step();
    EXPECT_TRUE(executor.Empty());
    EXPECT_TRUE(scene->Children().empty());
    EXPECT_EQ(Chest::log, "bun*2 closed ");
}

}  // namespace
