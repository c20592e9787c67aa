#include <gtest/gtest.h>

#include "app/Content.h"
#include "app/samples/PageStage.h"
#include "assets/LooseAssetLoader.h"
#include "assets/NoAssets.h"
#include "battle/view/stage/BattleCharacterAsset.h"
#include "engine/assets/Assets.h"
#include "engine/render/Rig.h"
#include "engine/scene/Templates.h"
#include "engine/testing/TestApp.h"
#include "engine/ui/Image.h"
#include "metagame/heroes/HeroFigureViewController.h"

namespace {

using namespace Tavrin;
using namespace Engine;
using Omber::GUI::HeroFigureViewController;

// Counts what is loaded, and what is still open.
struct CountingSession final : NoAssets {
    struct Counts {
        int loads = 0, open = 0;
    };

    CountingSession(std::shared_ptr<IAssetSession> assets, Counts& counts) : assets(std::move(assets)), counts(counts) {
        ++counts.open;
    }
    Tessel::MonadPtr<std::shared_ptr<AssetSlot>> LoadAsset(const Dunmore::AssetId& id,
                                                           const std::type_info& type) override {
        ++counts.loads;
        return assets->LoadAsset(id, type);
    }
    std::shared_ptr<IAssetSession> CreateChild() override { return std::make_shared<CountingSession>(assets, counts); }
    void Release() override { --counts.open; }

    std::shared_ptr<IAssetSession> assets;
    Counts& counts;
};

struct HeroFigureTest : testing::Test {
    TestApp app;
    CountingSession::Counts counts;
    std::unique_ptr<CountingSession> session;
    std::unique_ptr<Omber::PageStage> stage;
    SceneObject* page = nullptr;
    HeroFigureViewController* figure = nullptr;

    HeroFigureTest() {
        app.SetScreen(1920, 1080);
        Omber::OpenContent(app, "content", "build/content");
        session = std::make_unique<CountingSession>(Omber::LooseAssetLoader(app).CreateSession(), counts);
        counts.open = 0;
        stage = std::make_unique<Omber::PageStage>(app, "rich", &*session);
        page = &stage->Make("pages/heroes/figure");
        figure = page->Get<HeroFigureViewController>();
    }
    void Show(const std::string& hero, int direction, bool isGrey = false) {
        figure->ChangeFigure(hero + "_UIOffset", hero + "_figure", direction, isGrey);
    }
    float X(const char* image) const { return page->FindChild(image)->Transform().LocalPosition().x; }
    float Alpha(const char* image) const { return page->FindChild(image)->Get<Image>()->Color().a; }
};

TEST_F(HeroFigureTest, TheNextOnePushesTheLastOneOut) {
    constexpr float kPlace = -535;
    Show("h0001s3", 1);
    app.Frames(2);
    EXPECT_EQ(X("Shown"), kPlace) << "the first one comes where it stands";
    app.Run(0.1f);
    EXPECT_FLOAT_EQ(Alpha("Shown"), 1);

    Show("h0002s3", 1);
    app.Frames(2);
    EXPECT_NEAR(X("Shown"), kPlace + 20, 2);
    EXPECT_NEAR(X("Gone/Image"), kPlace, 12);
    EXPECT_TRUE(page->FindChild("Gone")->IsActive());
    const float before = X("Gone/Image");
    app.Run(0.3f);
    EXPECT_LT(X("Gone/Image"), before);
    EXPECT_LT(Alpha("Gone/Image"), 0.5f);
    app.Run(0.3f);
    EXPECT_FALSE(page->FindChild("Gone")->IsActive());
    EXPECT_NEAR(X("Shown"), kPlace, 11) << "it is never quite still";
    EXPECT_FLOAT_EQ(Alpha("Shown"), 1);

    const int loads = counts.loads;
    Show("h0001s3", -1, true);
    app.Frames(1);
    EXPECT_GT(Alpha("Shown"), 0) << "she comes in the next frame";
    EXPECT_LT(X("Shown"), kPlace - 15);
    app.Run(0.7f);
    EXPECT_EQ(counts.loads, loads) << "she was here before";
    EXPECT_TRUE(page->FindChild("Lock")->Get<Image>()->IsEnabled());
    Show("h0002s3", 1);
    app.Run(0.7f);
    EXPECT_FALSE(page->FindChild("Lock")->Get<Image>()->IsEnabled());
}

TEST_F(HeroFigureTest, TheBodyWearsTheSameColours) {
    for (const auto& [battler, rig] :
         {std::pair("h0001s3_skin", "h0001"), {"h0001s4_skin", "h0001s4"}, {"h0001s6_skin", "h0001s6"}}) {
        const auto body = app.Part<Assets>().Load<BattleCharacterAsset>(battler)->prefab;
        EXPECT_EQ(body->Root().GetInChildren<SkeletonRenderer>(true)->rig.Slot()->name, rig);
    }
}

TEST_F(HeroFigureTest, AMissingFigureLeavesItsPlaceEmpty) {
    figure->SetBigFigureMode(true, 0.7f);
    for (int i = 0; i < 2; ++i) {
        Show("h0404s3", 1);
        app.Run(0.2f);
        EXPECT_FLOAT_EQ(Alpha("Shown"), 0);
    }
    EXPECT_EQ(counts.loads, 4) << "it may be there the next time";
    EXPECT_EQ(counts.open, 0);
    Show("h0001s3", 1);
    app.Run(0.2f);
    EXPECT_FLOAT_EQ(Alpha("Shown"), 1);
    EXPECT_EQ(counts.open, 1);
    Show("h0404s3", 1);
    app.Run(0.2f);
    EXPECT_FALSE(page->FindChild("Gone")->IsActive()) << "nor does the last one stand there";
    Destroy(page);
    app.Frames(2);
    EXPECT_EQ(counts.open, 0);
}

}  // namespace
