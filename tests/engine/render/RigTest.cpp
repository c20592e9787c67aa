/*
 * Loads rigs, sprites, textures and materials from files held in memory and checks what comes out,
 * down to the pixels drawn. The fixture registers the loaders and the source first; a test then
 * adds its files to the same source and asks Assets for them by their short names. Loading of
 * large pictures is followed over several frames with a painter that counts its uploads. The last
 * tests replace the layer table, which is shared by the whole program, and put the former one back
 * at their end.
 */
#include <gtest/gtest.h>

#include <map>

#include "Drawn.h"
#include "engine/Project.h"
#include "engine/assets/Assets.h"
#include "engine/core/Error.h"
#include "engine/render/Camera.h"
#include "engine/render/PictureLoads.h"
#include "engine/render/PicturePainter.h"
#include "engine/render/Pictures.h"
#include "engine/render/Render.h"
#include "engine/render/RenderSystem.h"
#include "engine/render/Rig.h"
#include "engine/scene/Transform.h"
#include "engine/testing/TestApp.h"

using namespace Engine;
using namespace Drawn;

namespace {

struct Memory : IAssetSource {
    // The transparent comparison lets a string_view be looked up without making a string of it.
    std::map<std::string, std::string, std::less<>> files;
    std::optional<std::string> Read(std::string_view path) override {
        const auto found = files.find(path);
        return found == files.end() ? std::nullopt : std::optional(found->second);
    }
};

struct Loaded : testing::Test {
    TestApp app;
    // Shared with Assets, so a file a test puts in later can be found through it too.
    std::shared_ptr<Memory> memory = std::make_shared<Memory>();
    Assets& assets = app.Part<Assets>();

    Loaded() {
        AddRenderLoaders(assets);
        assets.AddSource(memory);
        // Four pictures side by side.
        Pixels sheet(40, 10);
        constexpr Color32 kColors[] = {kRed, kGreen, kBlue, kWhite};
        for (int y = 0; y < 10; ++y) {
            // x / 10 picks the colour: 0 to 9 is red, 10 to 19 green, 20 to 29 blue and the rest
            // white.
            for (int x = 0; x < 40; ++x) Fill(sheet, x, y, kColors[x / 10]);
        }
        memory->files["art/rigs/hero.0.png"] = WritePng(sheet);
        // In a frame the first number picks the sheet and the second the left edge in it, so 0,
        // 10, 20 and 30 show red, green, blue and white. The first frame of Hit ends in 0 instead
        // of 10, which lifts it by ten pixels or one unit. The frame of Broken asks for sheet 7
        // while there is one sheet.
        memory->files["art/rigs/hero.json"] = R"({"size": [20, 20], "pivot": [0.5, 0], "pixelsPerUnit": 10,
            "sheets": ["rigs/hero.0"], "animations": {
              "Idle": {"seconds": 1, "loop": true, "frames": [[0, 0, 0, 10, 10, 5, 10], [0, 10, 0, 10, 10, 5, 10]]},
              "Hit": {"seconds": 0.5, "frames": [[0, 20, 0, 10, 10, 5, 0], [0, 30, 0, 10, 10, 5, 10]]},
              "Broken": {"frames": [[7, 0, 0, 10, 10, 5, 10]]}}})";
    }
};

TEST_F(Loaded, RigsShowThePictureOfTheirTime) {
    auto* camera = app.Create("camera")->AddComponent<Camera>();
    camera->Transform().SetPosition({0, 0, -5});
    camera->halfHeight = 1;
    auto* body = app.Create("Rig");
    auto* target = body->AddComponent<AnimationTarget>();
    auto* skeleton = app.Create("skeleton", body)->AddComponent<SkeletonRenderer>();
    // Without a rig it is invalid and has empty bounds, but may be asked for both.
    EXPECT_FALSE(skeleton->IsValid());
    EXPECT_EQ(skeleton->Bounds().extents, Vector3());
    skeleton->rig = assets.Load<Rig>("hero");
    ASSERT_TRUE(skeleton->IsValid());
    ASSERT_NE(target->FindAnimation("Hit"), nullptr);
    EXPECT_EQ(target->FindAnimation("Hit")->seconds, 0.5f);
    EXPECT_EQ(target->FindAnimation("Sing"), nullptr);

    // A picture of 20 x 20: a unit has 10 pixels, and the body stands on its middle.
    const auto shown = [&](const char* animation, float time, bool loop) {
        target->Pose(animation, -1, time, loop, 1);
        return At(camera->RenderTo(20, 20), 10, 12);
    };
    // Two frames share one second, so the picture changes at 0.5. Looping wraps the time both
    // ways: 7.25 becomes 0.25, and -0.25 becomes 0.75.
    EXPECT_EQ(shown("Idle", 0.49f, true), kRed);
    EXPECT_EQ(shown("Idle", 0.51f, true), kGreen);
    EXPECT_EQ(shown("Idle", 7.25f, true), kRed);
    EXPECT_EQ(shown("Idle", -0.25f, true), kGreen);
    // Past its end an animation that doesn't loop keeps its last picture, while the pose still
    // reports the time it was given.
    EXPECT_EQ(shown("Hit", 9, false), kWhite);
    EXPECT_EQ(skeleton->LastPose().time, 9);
    EXPECT_EQ(shown("Hit", 0, false), kBlack);  // it jumps
    // The lifted picture begins one unit up, which is above the pixel that was read.
    EXPECT_FLOAT_EQ(skeleton->Bounds().Min().y, 1);
    EXPECT_EQ(shown("Broken", 0, false), kBlack);

    auto* mascot = app.Create("mascot")->AddComponent<SkeletonAnimation>();
    mascot->rig = skeleton->rig;
    mascot->SetAnimationName("Idle");
    app.Run(1.6f);
    EXPECT_NEAR(mascot->LastPose().time, 1.6f, 0.01f);
    // Another animation starts at 0 at once, without waiting for a frame. Disabled, it stays
    // there.
    mascot->SetAnimationName("Hit");
    EXPECT_EQ(mascot->LastPose().time, 0);
    mascot->SetEnabled(false);
    app.Run(1);
    EXPECT_EQ(mascot->LastPose().time, 0);
}

TEST_F(Loaded, SpritesBringTheirMeasures) {
    memory->files["art/button.png"] = WritePng(Plain(30, 20, kRed));
    memory->files["art/button.json"] = R"({"pixelsPerUnit": 10, "border": [1, 2, 3, 4], "pivot": [0, 0]})";
    memory->files["art/plain.png"] = WritePng(Plain(4, 4, kRed));
    memory->files["art/broken.png"] = "\x89PNG\r\n\x1a\n and so on";
    memory->files["art/glow.material.json"] =
        R"({"blend": "Add", "mainTexture": "plain", "parameters": {"_Color": "#FF000080", "_Alpha": 0.5}})";
    const auto button = assets.Load<Sprite>("button");
    ASSERT_TRUE(button);
    // 30 x 20 pixels at 10 to a unit give 3 x 2 units, and a pivot of (0, 0) puts the corner at
    // the origin.
    EXPECT_EQ(button->Bounds(), (Rect{0, 0, 3, 2}));
    EXPECT_EQ(button->border, (Vector4{1, 2, 3, 4}));
    EXPECT_EQ(button->texture, assets.Load<Texture>("button"));
    // No file of measures lies beside this one, so the default holds.
    EXPECT_EQ(assets.Load<Sprite>("plain")->pixelsPerUnit, 100);
    EXPECT_FALSE(assets.Load<Sprite>("broken"));
    // Counted here, so that whatever the broken picture logged doesn't matter. Three failed loads
    // of one name add a single error.
    const std::size_t errors = app.Logged(LogLevel::Error).size();
    for (int i = 0; i < 3; ++i) EXPECT_FALSE(assets.Load<Sprite>("missing"));
    EXPECT_EQ(app.Logged(LogLevel::Error).size(), errors + 1);
    memory->files["art/missing.png"] = memory->files["art/plain.png"];
    // After a frame the name is looked for again, and the file added meanwhile is found.
    app.Frames(1);
    EXPECT_TRUE(assets.Load<Sprite>("missing"));
    const auto glow = assets.Load<Material>("glow");
    ASSERT_TRUE(glow);
    EXPECT_EQ(glow->blend, Blend::Add);
    EXPECT_EQ(glow->parameters.Float("_Alpha"), 0.5f);
    EXPECT_EQ(glow->mainTexture->Width(), 4);
}

TEST_F(Loaded, APagesPicturesAreTakenInOverSeveralFrames) {
    for (const char* name : {"a", "b", "c", "d", "e", "f"}) {
        // 1000 x 1000 pixels of four bytes are 4 million bytes a picture, enough to fill a frame's
        // share quickly.
        memory->files["art/" + std::string(name) + ".pixels"] = BakePicture(Plain(1000, 1000, kRed));
    }
    auto& loads = app.Part<PictureLoads>();
    const auto unseen = assets.Load<Texture>("f");
    EXPECT_TRUE(loads.AreReady());  // nothing is drawn, so nothing is read

    struct Target : IFrameTarget {
        PicturePainter painter{8, 8};
        Painter& Begin(Vector2) override { return painter; }
        void End() override {}
        Pixels Read() override { return {}; }
    } target;
    app.Part<RenderSystem>().SetTarget(&target);
    std::vector<AssetRef<Texture>> page;
    for (const char* name : {"a", "b", "c", "d", "e"}) page.push_back(assets.Load<Texture>(name));
    auto gone = assets.Load<Texture>("hero.0");
    // Let go before it was read; the loop below must come to its end without it.
    gone = {};
    EXPECT_FALSE(loads.AreReady());
    while (!loads.AreReady()) {
        const int before = target.painter.Uploads();
        app.Frames(1);
        // The uploads are counted around one frame, to show that the work is spread out and not
        // done in one go.
        EXPECT_LE(target.painter.Uploads() - before, 3);  // of 4 MB each
    }
    EXPECT_GE(target.painter.Uploads(), 5);  // one may come in two parts

    // The silhouette comes later than the call: the reference is held while frames run, and its
    // content is read once the loads are ready. It is half as wide as the picture, and the red has
    // become opaque white.
    const Texture& silhouette = loads.SilhouetteOf(*page[0]);
    EXPECT_FALSE(loads.AreReady()) << "no frame waits for it either";
    while (!loads.AreReady()) app.Frames(1);
    EXPECT_EQ(silhouette.Width(), 500);
    EXPECT_THAT(std::span(silhouette.Content().At(9, 9), 4), testing::Each(255));
    // The target is a local of this test and the app outlives it, so the pointer has to be taken
    // back.
    app.Part<RenderSystem>().SetTarget(nullptr);
}

TEST(LayerTables, RefuseWhatIsAmbiguous) {
    const LayerTable before = LayerTable::Current();
    // A mask has 32 bits, numbered 0 to 31, so 32 has no place. The next two give one number to
    // two names, and one name to two sorting layers.
    EXPECT_THROW(LayerTable::Use({{{"A", 32}}, {}}), Exception);
    EXPECT_THROW(LayerTable::Use({{{"A", 1}, {"B", 1}}, {}}), Exception);
    EXPECT_THROW(LayerTable::Use({{}, {{"A", 1}, {"A", 2}}}), Exception);
    LayerTable::Use({{{"Near", 3}, {"Far", 31}}, {{"Back", 7}, {"Front", 2}}});
    // The position follows the order of the list and not the number: Front has number 2 but comes
    // second, at 1.
    EXPECT_EQ(SortingLayer{2}.Position(), 1);
    EXPECT_EQ(SortingLayer::ByName("Default"), std::nullopt);
    // 8 is the bit of Near, 1 << 3, and 0xFFFFFFF7 is everything but Near. Most bits have no name
    // in this table, yet the text has to bring them back.
    for (const std::uint32_t bits : {0u, 8u, 0xFFFFFFFFu, 0xFFFFFFF7u}) {
        // Starts with a value that isn't among those tested, so a mask left unwritten would be
        // noticed.
        LayerMask mask = 1u;
        EXPECT_TRUE(LayerMask::FromText(LayerMask(bits).ToText(), mask));
        EXPECT_EQ(mask, bits) << LayerMask(bits).ToText();
    }
    LayerMask mask;
    // One unknown name makes the whole text fail, though Near is known.
    EXPECT_FALSE(LayerMask::FromText("Near, Nowhere", mask));
    LayerTable::Use(before);
}

TEST(LayerTables, StayWhereAProjectNamesNone) {
    const LayerTable before = LayerTable::Current();
    TestApp app;
    const auto memory = std::make_shared<Memory>();
    // Names sorting layers but no object layers, so the object layers keep what they had and UI
    // can still be found.
    memory->files["project.json"] = R"({"sortingLayers": [{"name": "Back"}]})";
    app.Part<Assets>().AddSource(memory);
    OpenProject(app, [](Registry&) {});
    EXPECT_TRUE(SortingLayer::ByName("Back"));
    SceneObject* const object = app.Create("object");
    object->SetLayer(Layers::NumberOf("UI"));
    // A name that isn't in the table leaves the object on the layer it had.
    object->SetLayerInChildren(Layers::NumberOf("Nowhere"));
    EXPECT_EQ(object->Layer(), Layers::UI);
    LayerTable::Use(before);
}

}  // namespace
