#include <gtest/gtest.h>

#include <filesystem>

#include "async/util/GameObjectPool.h"
#include "battle/view/BattleStage.h"
#include "battle/view/bodies/BuffViewWithFSM.h"
#include "battle/view/bodies/ShadowController.h"
#include "battle/view/effects/BlackHoleController.h"
#include "battle/view/effects/BuffAsset.h"
#include "battle/view/effects/CanvasHelpers.h"
#include "engine/anim/Graph.h"
#include "engine/anim/Spline.h"
#include "engine/render/MeshRenderer.h"
#include "engine/ui/Canvas.h"

namespace GamePlay {
namespace {

struct EffectTest : testing::Test, BattleStage {};

TEST_F(EffectTest, EveryBuffThatShowsHasAnIcon) {
    const auto& assets = app.Part<BuffAssets>();
    int count = 0;
    for (const auto& file : std::filesystem::directory_iterator("content/buffs")) {
        const std::string id = file.path().stem();
        const AssetRef<BuffAsset> buff = assets.Get(id);
        EXPECT_TRUE(buff && buff->buffIcon) << id;
        ++count;
    }
    EXPECT_GT(count, 10);
    EXPECT_TRUE(app.Logged(LogLevel::Error).empty());
    EXPECT_FALSE(assets.Get("nothing"));
}

TEST_F(EffectTest, ABuffsEffectRunsOutAndIsParked) {
    auto* effect = Instantiate(app.Part<BuffAssets>().Get("glow")->buffViewPrefab);
    auto& view = *effect->Get<BuffViewWithFSM>();
    view.OnInit({.ID = "glow", .Level = 1});
    view.OnBuffUpdate({.ID = "glow", .Level = 3});
    EXPECT_EQ(view.Get<GraphOwner>()->Variables().Get<int>("LevelUp"), 2);
    app.Run(2);
    view.OnRemove();
    app.Frames(10);
    EXPECT_TRUE(effect->IsActive());  // the last sparks rise
    app.Run(2);
    EXPECT_FALSE(effect->IsActive());
    EXPECT_EQ(GameObjectPool::Instance().GetOrCreateObject(effect->Name(), nullptr), effect);
}

TEST_F(EffectTest, AShadowStaysOnTheRoad) {
    auto* road = app.Create("Road")->AddComponent<Spline>();
    road->points = {{-10, 0, 0}, {0, 0, 0}, {10, 0, 0}, {20, 0, 0}};
    road->Refresh();
    auto* body = app.Create("Body");
    auto* shadow = app.Create("Shadow", body);
    shadow->AddComponent<SpriteRenderer>();
    auto& controller = *body->AddComponent<ShadowController>();
    controller.SetShadow(&shadow->Transform());
    controller.Init(*road);
    body->Transform().SetPosition({3, 2, 1});
    controller.SetVariation(0.5f, {2, 1, 1}, 0.5f);
    app.Frames(1);
    EXPECT_NEAR(shadow->Transform().Position().x, 3.5f, 0.01f);
    EXPECT_NEAR(shadow->Transform().Position().y, 0, 0.01f);
    EXPECT_NEAR(shadow->Transform().LocalScale().x, 0.86f, 0.001f);
    EXPECT_EQ(shadow->Get<SpriteRenderer>()->color.a, 0.5f);

    // Uphill it leans with the road, whichever way the body looks; beyond the end it stays below its body.
    road->points = {{-10, -5, 0}, {0, 0, 0}, {10, 5, 0}, {20, 10, 0}};
    road->Refresh();
    for (const float turned : {0.0f, 180.0f}) {
        body->Transform().SetLocalEulerAngles({0, turned, 0});
        app.Frames(1);
        const Vector3 along = shadow->Transform().Right();
        EXPECT_NEAR(along.y / along.x, 0.5f, 0.01f);
        EXPECT_NEAR(shadow->Transform().Position().y, 1.75f, 0.01f);
    }
    body->Transform().SetPosition({14, 2, 1});
    app.Frames(1);
    EXPECT_NEAR(shadow->Transform().Position().x, 14.5f, 0.01f);
}

TEST_F(EffectTest, AShadowGoesWithItsBody) {
    auto* road = app.Create("Road")->AddComponent<Spline>();
    road->points = {{-10, 0, 0}, {0, 0, 0}, {10, 0, 0}, {20, 0, 0}};
    road->Refresh();
    auto rig = std::make_unique<Rig>();
    rig->size = {100, 100};
    rig->pivot = {0.5f, 0};
    rig->textures.emplace_back(std::make_unique<Texture>(Pixels(20, 10)));
    rig->shadow = {0, 0, 0, 20, 4, 40, 98};
    rig->animations["Leap"] = {1, false, {{0, 0, 0, 10, 10, 0, 0, 50, 0.5f}}};
    auto* body = Instantiate(app.Part<Assets>().Load<Template>("bodies/parts/body"));
    auto* skeleton = body->GetInChildren<SkeletonRenderer>();
    skeleton->rig = AssetRef<Rig>(std::move(rig));
    skeleton->Reset();
    skeleton->Transform().SetLocalPosition({2, 3, 0});
    auto& controller = *body->Get<ShadowController>();
    controller.Init(*road);
    app.Frames(1);
    const SpriteRenderer& sprite = *controller.ShadowSprite();
    ASSERT_TRUE(sprite.sprite);
    EXPECT_EQ(sprite.sprite->Bounds(), (Rect{-0.1f, -0.02f, 0.2f, 0.04f}));
    EXPECT_NEAR(controller.Shadow()->Position().x, 2.5f, 0.01f);
    EXPECT_NEAR(controller.Shadow()->Position().y, 0, 0.01f);
    EXPECT_EQ(controller.Shadow()->LocalScale().x, 0.5f);

    PropertyBlock faded;
    faded.Set("_Color", Color(1, 1, 1, 0));
    skeleton->SetPropertyBlock(faded);
    app.Frames(1);
    EXPECT_EQ(sprite.color.a, 0);
    // Taken out of the pool, it has its shadow back.
    controller.Init(*road);
    skeleton->SetPropertyBlock({});
    app.Frames(1);
    EXPECT_EQ(sprite.color.a, 1);
}

TEST_F(EffectTest, ABlackHoleWandersThroughItsPoints) {
    auto* object = app.Create("Hole");
    auto* renderer = object->AddComponent<MeshRenderer>();
    auto& hole = *object->AddComponent<BlackHoleController>();
    hole.pathPoints = {{0, 0}, {4, 0}, {0, 4}};
    hole.holeSpeed = 2;
    hole.Restore();
    const auto place = [&] {
        const PropertyBlock block = renderer->GetPropertyBlock();
        return Vector2{block.Float("_CenterX"), block.Float("_CenterY")};
    };
    bool reached[2] = {};
    Vector2 last = place();
    for (int i = 0; i < 2000; ++i) {
        hole.UpdateImpl(1.0f / 60);
        EXPECT_LT((place() - last).Length(), 0.6f);
        last = place();
        reached[0] |= (last - hole.pathPoints[1]).Length() < 0.3f;
        reached[1] |= (last - hole.pathPoints[2]).Length() < 0.3f;
    }
    EXPECT_TRUE(reached[0] && reached[1]);
    EXPECT_THAT(hole.pathPoints, testing::Contains(hole.RandomSamplePoint()));
}

TEST_F(EffectTest, CanvasesFitTheScreen) {
    auto* box = app.Load(R"({"name": "Box", "rect": {},
        "components": [{"type": "CompositeImage", "minSize": [10, 10], "maxSize": [100, 100]}]})");
    box->Get<CompositeImage>()->SetSize(5, 500);
    EXPECT_EQ(box->Get<CompositeImage>()->currentSize(), (Vector2{10, 100}));

    app.SetScreen(2000, 900);
    auto* canvas = app.Load(R"({"name": "Page", "rect": {},
        "components": [{"type": "Canvas"}, {"type": "CanvasScaler"}, {"type": "CustomCanvasScale"}]})");
    app.Frames(1);
    EXPECT_EQ(canvas->Get<CanvasScaler>()->MatchShare(), 1);
}

}  // namespace
}  // namespace GamePlay
