#include <gtest/gtest.h>

#include "app/Classes.h"
#include "engine/assets/Assets.h"
#include "engine/render/Camera.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/testing/TestApp.h"
#include "engine/ui/Image.h"
#include "ui/common/MeshHelpers.h"
#include "ui/common/ParticleShaderController.h"
#include "ui/common/ParticleSystemExtension.h"
#include "ui/common/StreamController.h"
#include "ui/common/UIParticleSystemCollection.h"

namespace {

using namespace Engine;
using namespace Tavrin::Omber::Common;
using testing::ElementsAre;
using testing::FloatNear;
using testing::Pointwise;

struct Effects : testing::Test {
    TestApp app{Tavrin::Omber::RegisterGame};
};

// ---- Simple animators ----------------------------------------------------------------------------------------------

TEST_F(Effects, AManagerStepsItsAnimatorsAndPutsThemBack) {
    auto* object = app.Load(R"({"name": "Wheel", "components": [
        {"type": "SimpleAnimatorManager", "enabled": false},
        {"type": "ObjectRotate", "RotateVector": [0, 0, 90]},
        {"type": "ObjectSineBehavior", "axis": "All", "transformType": "Scale", "period": 4, "magnitude": 0.5}]})");
    EXPECT_TRUE(object->Get<SimpleAnimatorManager>()->IsEnabled()) << "by itself";
    app.Step(0.016f);
    app.Step(0.016f);
    EXPECT_NEAR(object->Transform().LocalEulerAngles().z, 90 * 0.032f, 0.001f) << "every second frame";
    for (int i = 0; i < 50; ++i) app.Step(0.02f);
    EXPECT_GT(object->Transform().LocalScale().x, 1.4f);
    EXPECT_EQ(object->Transform().LocalScale().x, object->Transform().LocalScale().z);
    object->SetActive(false);
    EXPECT_NEAR(std::remainder(object->Transform().LocalEulerAngles().z, 360), 0, 0.01f);
    EXPECT_NEAR(object->Transform().LocalScale().x, 1, 0.0001f);
}

TEST_F(Effects, RenderersDissolveAndScroll) {
    auto* object = app.Load(R"({"name": "Fog", "components": [{"type": "SpriteRenderer"},
        {"type": "DissolveAnimator", "_dissolveAnimImpl": {"speed": 2}},
        {"type": "ScrollTextureBehavior", "speed": [0.5, 0], "startOffset": [0.25, 0], "loopTimeLength": 1}]})");
    auto& renderer = *object->Get<SpriteRenderer>();
    renderer.Material().mainTextureOffset = {0.1f, 0};
    SimpleAnimatorGroup group(object->GetAll<ISimpleAnimator>());
    group.Restore();
    group.Initialize();
    EXPECT_FLOAT_EQ(renderer.Material().mainTextureOffset.x, 0.25f);
    group.UpdateImpl(0.25f);
    EXPECT_FLOAT_EQ(renderer.GetPropertyBlock().Float("_Progress"), 0.5f);
    group.UpdateImpl(1);
    EXPECT_FLOAT_EQ(renderer.Material().mainTextureOffset.x, 0.375f) << "the second began anew";
    group.UpdateImpl(1);
    EXPECT_FLOAT_EQ(renderer.GetPropertyBlock().Float("_Progress"), 2.5f) << "nothing is left to dissolve";
    group.Restore();
    EXPECT_FLOAT_EQ(renderer.GetPropertyBlock().Float("_Progress"), 0);
    EXPECT_FLOAT_EQ(renderer.Material().mainTextureOffset.x, 0.1f);
}

// ---- Particles on a page -------------------------------------------------------------------------------------------

struct PageParticles : Effects {
    // One particle, two units to the right.
    PageParticles() {
        object = app.Load(R"({"name": "Sparks", "rect": {"size": [0, 0]},
            "components": [{"type": "UIParticleSystemCollection", "playOnAwake": true}], "children": [
            {"name": "Stars", "components": [{"type": "ParticleRenderer"},
              {"type": "ParticleSystem", "playOnAwake": false, "rate": 0, "bursts": [[0, 3]], "speed": [0, 0],
               "scalingMode": "Local", "life": [9, 9]}]}]})");
        collection = object->Get<CanvasUI::UIParticleSystemCollection>();
        system = object->FindChild("Stars")->Get<ParticleSystem>();
        renderer = object->FindChild("Stars")->Get<ParticleRenderer>();
        collection->maxParticles = 2;
    }
    Mesh Build() {
        system->Clear();
        collection->RefreshHierarchy();
        collection->Restore();
        collection->Initialize();
        system->Simulate(0.1f);
        Mesh mesh;
        MeshBuilder builder(mesh);
        object->FindChild("UIParticleContainer/Stars")->Get<CanvasUI::UIParticleSystemElement>()->BuildMesh(builder);
        return mesh;
    }

    SceneObject* object;
    CanvasUI::UIParticleSystemCollection* collection;
    ParticleSystem* system;
    ParticleRenderer* renderer;
};

TEST_F(PageParticles, BillboardsAreDrawnInThePagesUnits) {
    const Mesh mesh = Build();
    ASSERT_EQ(mesh.vertices.size(), 8u) << "two of three";
    constexpr float kHalf = ParticleSystemExtension::CANVAS_SCALE / 2;
    EXPECT_NEAR(mesh.vertices[0].position.x, kHalf, 0.01f);
    EXPECT_NEAR(mesh.vertices[0].position.y, -kHalf, 0.01f);
    EXPECT_EQ(mesh.vertices[0].uv, Vector2(1, 0));
    EXPECT_EQ(mesh.vertices[2].uv, Vector2(0, 1));
    EXPECT_EQ(object->FindChild("Stars")->Layer(), Layers::NumberOf("IgnoreRendering"));
    EXPECT_TRUE(app.Logged(LogLevel::Error).empty());
}

TEST_F(PageParticles, MeshesAndStretchedOnes) {
    renderer->renderMode = ParticleRenderMode::Mesh;
    EXPECT_TRUE(Build().vertices.empty()) << "without a mesh";
    renderer->mesh.vertices = {{{0, 0}, {}, {0, 0}}, {{0, 1}, {}, {0, 1}}, {{1, 0}, {}, {1, 0}}};
    renderer->mesh.indices = {0, 1, 2};
    const Mesh meshes = Build();
    EXPECT_THAT(meshes.indices, ElementsAre(0, 1, 2, 3, 4, 5));
    EXPECT_NEAR(meshes.vertices[4].position.y, ParticleSystemExtension::CANVAS_SCALE, 0.01f);

    renderer->renderMode = ParticleRenderMode::Stretch;
    renderer->lengthScale = 3;
    system->scalingMode = ScalingMode::Hierarchy;
    system->speed = {1, 1};
    const Mesh stretched = Build();
    EXPECT_NEAR(std::abs(stretched.vertices[0].position.x), 0.5f, 0.001f);
    EXPECT_NEAR(stretched.vertices[2].position.y - stretched.vertices[0].position.y, -3, 0.01f)
        << "its tail hangs below what flies upwards";
}

TEST_F(PageParticles, WithoutItsElementsNothingIsDrawn) {
    collection->Restore();
    collection->Initialize();
    EXPECT_THAT(app.Logged(LogLevel::Error),
                ElementsAre("[UIParticleSystemCollection] UI Particle system container lost"));
}

TEST_F(Effects, AFlipbookFollowsItsParticles) {
    auto* object = app.Load(R"({"name": "Flame", "components": [{"type": "ParticleRenderer"},
        {"type": "ParticleSystem", "playOnAwake": false}, {"type": "AnimationTextureParticles"},
        {"type": "TimeBasedParticleShaderController", "speed": 2}]})");
    auto* const camera = app.Create("Camera")->AddComponent<Camera>();
    const auto at = [&](float time) {
        object->Get<ParticleSystem>()->Simulate(time, true);
        for (auto* controller : object->GetAll<ParticleShaderController>()) controller->OnWillRender(*camera);
        return object->Get<Renderer>()->Material().mainTextureOffset;
    };
    EXPECT_EQ(at(0), Vector2(0, 0.5f));
    EXPECT_EQ(at(0.7f), Vector2(0.25f, 0)) << "the sixth of eight";
    EXPECT_NEAR(object->Get<Renderer>()->Material().parameters.Float("_CurTime"), 1.4f, 0.001f);
    EXPECT_EQ(at(1.2f), Vector2(0.25f, 0)) << "it stays";
}

// ---- Streams -------------------------------------------------------------------------------------------------------

struct Stream : Effects {
    Stream() {
        controller = app.Create("Sky")->AddComponent<StreamSpriteController>();
        controller->spawnList = {AssetRef<Sprite>(std::make_unique<Sprite>(), "cloud")};
        controller->traverseTime = 3;
    }
    void Begin() {
        controller->Restore();
        controller->Initialize();
    }
    // Where its things are now.
    std::vector<float> Places() {
        std::vector<float> places;
        for (const SceneObject* child : controller->Object().Children()) {
            if (child->IsActive()) places.push_back(child->Transform().Position().x);
        }
        return places;
    }

    StreamSpriteController* controller;
};

TEST_F(Stream, ThingsFollowEachOtherAndComeAgain) {
    Begin();
    ASSERT_EQ(Places().size(), 3u) << "as if it had always run";
    EXPECT_THAT(Places(), Pointwise(FloatNear(0.1f), {0.0f, 2 / 3.0f, 4 / 3.0f}));
    for (int i = 0; i < 200; ++i) controller->UpdateImpl(0.1f);
    EXPECT_THAT(Places().size(), testing::AllOf(testing::Ge(3u), testing::Le(4u)));
    EXPECT_LE(controller->Object().Children().size(), 5u) << "those that arrived are used again";
    controller->Restore();
    EXPECT_TRUE(controller->Object().Children().empty());
}

TEST_F(Stream, ThereAndBack) {
    controller->preWarm = false;
    controller->backAndForth = true;
    controller->spawnPeriod = 100;
    Begin();
    controller->UpdateImpl(101);
    controller->UpdateImpl(3);
    EXPECT_NEAR(Places().at(0), 2, 0.001f);
    controller->UpdateImpl(2);
    EXPECT_GT(Places().at(0), 0);
    EXPECT_LT(Places().at(0), 1);
    controller->UpdateImpl(1);
    controller->UpdateImpl(0.1f);
    EXPECT_TRUE(Places().empty());
}

TEST_F(Stream, AnEmptyListOrPeriodMakesNothing) {
    controller->spawnPeriod = 0;
    Begin();
    EXPECT_TRUE(Places().empty());
    controller->spawnList.clear();
    controller->spawnPeriod = 1;
    Begin();
    for (int i = 0; i < 20; ++i) controller->UpdateImpl(1);
    EXPECT_TRUE(Places().empty());
    EXPECT_TRUE(app.Logged(LogLevel::Warning).empty());
}

// ---- Meshes --------------------------------------------------------------------------------------------------------

TEST_F(Effects, ABarKeepsItsTip) {
    app.Part<Assets>().AddLoader<Sprite>([](Assets&, std::string_view) {
        auto sprite = std::make_unique<Sprite>();
        sprite->rect = {0, 0, 100, 20};
        sprite->border = {0, 0, 10, 0};
        return sprite;
    });
    auto* object = app.Load(R"({"name": "Bar", "components": [{"type": "MeshFilter"},
        {"type": "ResizableBarMesh", "_fullWidth": 2, "_barSprite": "bar"}]})");
    const auto width = [&](float ratio) {
        object->Get<ResizableBarMesh>()->SetRatio(ratio);
        return object->Get<MeshFilter>()->mesh.vertices.at(5).position.x;
    };
    EXPECT_FLOAT_EQ(width(0), 0.2f);
    EXPECT_FLOAT_EQ(width(0.5f), 1.1f);
    EXPECT_FLOAT_EQ(width(1), 2);
}

TEST_F(Effects, AnImageIsCutToItsOutline) {
    auto* page = app.Load(R"({"name": "Page", "rect": "Fill", "components": [{"type": "Canvas"}], "children": [
        {"name": "Flag", "rect": {"size": [200, 100]},
         "components": [{"type": "Image"}, {"type": "TightImageMeshEffect"}]}]})");
    auto sprite = std::make_unique<Sprite>();
    sprite->rect = {0, 0, 100, 100};
    sprite->mesh.vertices = {{{-0.5f, -0.5f}, {}, {0, 0}}, {{0, 0.5f}, {}, {0.5f, 1}}, {{0.5f, -0.5f}, {}, {1, 0}}};
    sprite->mesh.indices = {0, 1, 2};
    auto& image = *page->FindChild("Flag")->Get<Image>();
    image.SetSprite(AssetRef<Sprite>(std::move(sprite)));
    const auto build = [&] {
        Mesh mesh;
        MeshBuilder builder(mesh);
        image.BuildMesh(builder);
        page->FindChild("Flag")->Get<IMeshModifier>()->ModifyMesh(builder);
        return mesh;
    };
    const Mesh flag = build();
    ASSERT_EQ(flag.vertices.size(), 3u);
    EXPECT_EQ(flag.vertices[1].position, Vector3(0, 50, 0));
    EXPECT_EQ(flag.vertices[2].position, Vector3(100, -50, 0));
    image.SetKind(ImageKind::Sliced);
    EXPECT_NE(build().vertices.size(), 3u);
}

}  // namespace
