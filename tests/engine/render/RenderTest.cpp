/*
 * Draws small scenes on the processor's side of the test app and reads single pixels back. Most
 * tests place coloured squares before one camera, change an order, a layer, a material or a
 * camera, and ask for a new picture after it. Others let a component write down the calls it gets
 * while frames run, or compare the camera's conversions between world, viewport and screen. The
 * scene stays as it is between the steps of a test, so the order of the changes matters.
 */
#include <gtest/gtest.h>

#include "Drawn.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/RenderSystem.h"
#include "engine/render/Screen.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/scene/Transform.h"
#include "engine/testing/TestApp.h"

using namespace Engine;
using namespace Drawn;

namespace {

AssetRef<Texture> TextureOf(Pixels pixels) { return AssetRef<Texture>(std::make_unique<Texture>(std::move(pixels))); }

// A world of one camera, 64 pixels wide and high, with a pixel to a unit and (0, 0) at its lower left.
struct Rendering : testing::Test {
    TestApp app;
    Camera* camera;
    AssetRef<Sprite> white{std::make_unique<Sprite>(TextureOf(Plain(16, 16, kWhite)))};

    // A half height of 32 units on 64 pixels gives one pixel to a unit, and the camera's place at
    // (32, 32) puts the origin into the corner. With one pixel per unit the 16 x 16 sprite is 16
    // units wide, so a body at (32, 32) covers the pixels from 24 to 39. The camera looks along z
    // from -10, so a greater z is further away.
    Rendering() {
        app.Part<Screen>().Resize(64, 64);
        camera = app.Create("camera")->AddComponent<Camera>();
        camera->halfHeight = 32;
        camera->Transform().SetPosition({32, 32, -10});
        white->pixelsPerUnit = 1;
    }

    SpriteRenderer* Body(Color32 color, Vector3 position, SceneObject* parent = nullptr) {
        auto* body = app.Create("body", parent)->AddComponent<SpriteRenderer>();
        body->sprite = white;
        body->color = color;
        body->Transform().SetPosition(position);
        return body;
    }
    // Draws the scene as it is now, so a change shows without a frame in between.
    Pixels Picture() { return app.Part<RenderSystem>().Picture(); }
    Color32 Middle() { return At(Picture(), 32, 32); }
};

TEST_F(Rendering, FarThingsComeFirstUnlessLayersSayOtherwise) {
    auto* red = Body(kRed, {32, 32, 0});
    auto* green = Body(kGreen, {32, 32, 0});
    EXPECT_EQ(Middle(), kGreen);  // later in the hierarchy
    green->Transform().SetPosition({32, 32, 5});
    EXPECT_EQ(Middle(), kRed);  // nearer
    PropertyBlock block;
    // Green stands at z 5, and 5 - 6 = -1 puts it before red at 0.
    block.Set("_Offset", -6.0f);
    green->SetPropertyBlock(block);
    EXPECT_EQ(Middle(), kGreen);  // counts as nearer
    // The order within a layer outweighs the distance, and the sorting layer set next outweighs
    // the order.
    red->SetSortingOrder(1);
    EXPECT_EQ(Middle(), kRed);
    green->SetSortingLayer(*SortingLayer::ByName("InFrontOfCharacters"));
    EXPECT_EQ(Middle(), kGreen);
    // The block is taken, extended and given back, since setting a block replaces the one before
    // it. With this parameter at 0 red shows even over a higher sorting layer.
    block = red->GetPropertyBlock();
    block.Set("_ZTest", 0.0f);
    red->SetPropertyBlock(block);
    EXPECT_EQ(Middle(), kRed);

    // Along an axis of one's own: what stands lower is nearer.
    red->SetPropertyBlock({});
    green->SetPropertyBlock({});
    red->SetSortingOrder(0);
    green->SetSortingLayer({});
    // Red is nearer along z, 1 against 5. Once the axis is set, z no longer decides: green at y 32
    // covers red at y 30.
    red->Transform().SetPosition({32, 30, 1});
    EXPECT_EQ(Middle(), kRed);
    camera->sortAxis = Vector3(0, -1, 0);
    EXPECT_EQ(Middle(), kGreen);
}

TEST_F(Rendering, CamerasDrawByDepthWhatTheirLayersHold) {
    Body(kRed, {32, 32, 0});
    Body(kGreen, {32, 32, 0})->Object().SetLayer(Layers::UI);
    camera->layerMask = 1u << Layers::Default;
    auto* second = app.Create("second")->AddComponent<Camera>();
    // The copy takes over the view and the mask of the first camera, so what differs has to be set
    // after it.
    second->CopyFrom(*camera);
    second->depth = 1;
    // Without a clear of its own the second camera paints over the first one's picture.
    second->clear = CameraClear::Nothing;
    second->layerMask = 1u << Layers::UI;
    EXPECT_EQ(Middle(), kGreen);
    // Now the second camera draws first, and the first one clears its green away before it draws
    // red.
    second->depth = -1;
    EXPECT_EQ(Middle(), kRed);

    // Half of the screen, on a ground of its own; the other half stays as it was.
    second->depth = 2;
    second->clear = CameraClear::Colour;
    second->background = Color(0, 0, 1, 1);
    // The left half is 32 pixels wide, and the camera's middle falls on its pixel 16. So the green
    // square appears there, from 8 to 23, while pixel 31 shows the blue ground and pixel 32
    // already belongs to the first camera.
    second->viewport = {0, 0, 0.5f, 1};
    const Pixels picture = Picture();
    EXPECT_EQ(At(picture, 16, 32), kGreen);
    EXPECT_EQ(At(picture, 31, 4), kBlue);
    EXPECT_EQ(At(picture, 32, 32), kRed);
    EXPECT_EQ(At(picture, 32, 4), kBlack);

    Body(kBlue, {32, 32, -5})->Object().SetLayer(Layers::NumberOf("IgnoreRendering"));
    // An empty mask stands for the default, which takes in the UI layer but leaves out the blue
    // body, though that is the nearest. Pixel 39 is read because it lies outside the second
    // camera's half and still on the square, which ends there.
    camera->layerMask = {};
    EXPECT_EQ(At(Picture(), 39, 32), kGreen);
}

TEST_F(Rendering, ParametersAreDrawn) {
    // The upper half is clear.
    const auto half = [](const Color32& color) {
        Pixels pixels = Plain(16, 16, color);
        // The first 128 of the 256 pixels are the upper eight rows, and the fourth byte of a pixel
        // is its alpha.
        for (int i = 0; i < 128; ++i) pixels.data[4 * i + 3] = 0;
        return TextureOf(std::move(pixels));
    };
    auto* body = Body(kWhite, {32, 32, 0});
    body->sprite = AssetRef<Sprite>(std::make_unique<Sprite>(half({200, 100, 0})));
    body->sprite->pixelsPerUnit = 1;
    camera->background = Color(0, 0, 1, 1);
    // Draws the body with a fresh block, so nothing carries over from one case to the next. Row 35
    // lies in the clear half and has to show the blue ground whatever the parameters are; row 28
    // lies in the painted half and is the result.
    const auto with = [&](std::initializer_list<std::pair<const char*, ParameterValue>> values) {
        PropertyBlock block;
        for (const auto& [name, value] : values) block.Set(name, value);
        body->SetPropertyBlock(std::move(block));
        const Pixels picture = Picture();
        EXPECT_EQ(At(picture, 32, 35), kBlue);
        return At(picture, 32, 28);
    };
    // The picture's colour is (200, 100, 0) and the ground is (0, 0, 255). With _Alpha at 0.5 half
    // of both is mixed: (100, 50, 127). With _Progress at 0.25 three quarters of the picture stay:
    // 200 * 0.75 = 150, and 255 * 0.25 gives 64 of blue. The plain _AddColor adds its colour times
    // its alpha, so green becomes 100 + 127 = 227. With _BlendFlag at 2 it is mixed in instead:
    // 200 * 0.44 = 88. _CurTime changes nothing here.
    const struct {
        std::initializer_list<std::pair<const char*, ParameterValue>> values;
        Color32 expected;
    } cases[] = {
        {{}, {200, 100, 0}},
        {{{"_Color", Color(0.5f, 1, 1, 1)}}, {100, 100, 0}},
        {{{"_TintColor", Color(1, 0.5f, 1, 0.5f)}}, {100, 25, 127}},
        {{{"_Alpha", 0.5f}}, {100, 50, 127}},
        {{{"_Progress", 0.25f}}, {150, 75, 64}},
        {{{"_Saturation", 0.25f}}, {100, 50, 0}},
        {{{"_Saturation", 0.9f}}, {200, 100, 0}},
        {{{"_AddColor", Color(0, 1, 1, 0.5f)}}, {200, 227, 127}},
        {{{"_AddColor", Color(0, 0, 0, 0.56f)}, {"_BlendFlag", 2.0f}}, {88, 44, 0}},
        {{{"_MainTex", half(kWhite)}}, {255, 255, 255}},
        {{{"_CurTime", 7.0f}}, {200, 100, 0}},
    };
    for (const auto& test : cases) {
        // A distance of up to 3 is left for rounding. The message names the first parameter of the
        // case that failed.
        EXPECT_LE(Distance(with(test.values), test.expected), 3)
            << (test.values.size() ? test.values.begin()->first : "none");
    }
}

// Tells what it hears of the drawing.
struct Witness : Component {
    std::string heard;
    void OnBecameVisible() override { heard += "visible "; }
    void OnBecameInvisible() override { heard += "invisible "; }
    void OnWillRender(Camera&) override { heard += "draw "; }
    void OnPreRender() override { heard += "before "; }
    // Hands over the text and empties it, so a check sees what came since the one before.
    std::string Heard() { return std::exchange(heard, {}); }
};

TEST_F(Rendering, ObjectsHearWhenTheyAreSeen) {
    // At x 200 the body is far outside the 64 units the camera sees.
    auto* body = Body(kRed, {200, 32, 0});
    auto* witness = body->Object().AddComponent<Witness>();
    app.Frames(2);
    EXPECT_EQ(witness->Heard(), "");
    body->Transform().SetPosition({64, 32, 0});  // half of it
    app.Frames(2);
    // It is told once that it became visible, but of the drawing in both frames.
    EXPECT_EQ(witness->Heard(), "visible draw draw ");
    auto* second = app.Create("second")->AddComponent<Camera>();
    second->CopyFrom(*camera);
    app.Frames(1);
    // Two cameras draw it in one frame, and it hears of each.
    EXPECT_EQ(witness->Heard(), "draw draw ");
    camera->SetEnabled(false);
    app.Frames(1);
    EXPECT_EQ(witness->Heard(), "draw ");
    second->layerMask = 0u;
    app.Frames(2);
    // The second frame brings no further word, since nothing changed in it.
    EXPECT_EQ(witness->Heard(), "invisible ");
    second->layerMask = {};
    app.Frames(1);
    body->SetEnabled(false);
    app.Frames(1);
    EXPECT_EQ(witness->Heard(), "visible draw invisible ");
    // Behind the camera.
    body->SetEnabled(true);
    body->Transform().SetPosition({32, 32, -20});
    app.Frames(1);
    EXPECT_EQ(witness->Heard(), "");
    // A picture on request is a drawing too.
    body->Transform().SetPosition({32, 32, 0});
    second->Object().AddComponent<Witness>();
    // The body has come into view but no frame has run, so it hears of the drawing and not that it
    // became visible. OnPreRender goes to the components beside the camera, which is why the
    // second witness hears it and the body's doesn't.
    second->RenderTo(8, 8);
    EXPECT_EQ(witness->Heard(), "draw ");
    EXPECT_EQ(second->Get<Witness>()->Heard(), "before ");
}

TEST_F(Rendering, PreRenderMayClearWhatTheViewportLeavesFree) {
    struct Bars : Component {
        // It runs before the camera clears its own viewport. The green fills the whole target, and
        // then the camera's red covers the middle from pixel 16 to 47. In the other order the
        // middle would be green too.
        void OnPreRender() override { Get<Camera>()->ClearNow({0, 1, 0, 1}); }
    };
    camera->viewport = {0.25f, 0, 0.5f, 1};
    camera->background = Color(1, 0, 0, 1);
    camera->Object().AddComponent<Bars>();
    const Pixels picture = Picture();
    EXPECT_EQ(At(picture, 4, 32), kGreen);
    EXPECT_EQ(At(picture, 32, 32), kRed);
    EXPECT_EQ(At(picture, 60, 32), kGreen);
}

TEST_F(Rendering, DisabledCamerasConvertBothWays) {
    app.Part<Screen>().Resize(1920, 1080);
    camera->SetEnabled(false);
    camera->Transform().SetPosition({3, 4, -20});
    camera->Transform().SetEulerAngles({10, 20, 0});
    camera->viewport = {0.25f, 0, 0.5f, 1};
    const Vector3 world(4, 2, 7);
    // Perspective comes last, and the checks after the loop rely on the camera being left that
    // way.
    for (const bool orthographic : {true, false}) {
        camera->orthographic = orthographic;
        const Vector3 screen = camera->WorldToScreenPoint(world);
        EXPECT_LT((camera->ScreenToWorldPoint(screen) - world).Length(), 1e-3f);
        EXPECT_LT((camera->ViewportToWorldPoint(camera->WorldToViewportPoint(world)) - world).Length(), 1e-3f);
        // The z of a screen point is the distance along the camera's forward direction, not the
        // length of the way to the point.
        EXPECT_NEAR(screen.z, Dot(world - camera->Transform().Position(), camera->Transform().Forward()), 1e-4f);
        const Vector3 middle = camera->WorldToScreenPoint(camera->Transform().PointToWorld({0, 0, 5}));
        // The viewport spans the pixels from 480 to 1440, so its middle is that of the whole
        // screen.
        EXPECT_NEAR(middle.x, 960, 0.01f);
        EXPECT_NEAR(middle.y, 540, 0.01f);
        EXPECT_NEAR(middle.z, 5, 1e-4f);
    }
    // 60 degrees from top to bottom, over half of the width.
    const float edge = 10 * std::tan(30 * 3.14159265f / 180);
    EXPECT_NEAR(camera->WorldToViewportPoint(camera->Transform().PointToWorld({0, edge, 10})).y, 1, 1e-4f);
    EXPECT_NEAR(camera->WorldToViewportPoint(camera->Transform().PointToWorld({edge * 960 / 1080, 0, 10})).x, 1, 1e-4f);
    camera->aspect = 2.0f;
    EXPECT_NEAR(camera->WorldToViewportPoint(camera->Transform().PointToWorld({edge * 2, 0, 10})).x, 1, 1e-4f);
    // Without a camera x and y come back unchanged.
    EXPECT_EQ(ScreenPoint(nullptr, {5, 6, 7}), (Vector2{5, 6}));
    EXPECT_EQ(Camera::Main(), nullptr);
    camera->Object().SetTag("MainCamera");
    // The tag isn't enough while the camera is disabled.
    EXPECT_EQ(Camera::Main(), nullptr);
    camera->SetEnabled(true);
    EXPECT_EQ(Camera::Main(), camera);
}

// As a bar is that is cut into three, with nothing in the middle but the line between its halves. A camera from above
// sees each piece a little narrower at its top.
TEST_F(Rendering, PiecesOfATiltedPictureStayTight) {
    app.Part<Screen>().Resize(1280, 720);
    camera->orthographic = false;
    camera->fieldOfView = 10;
    camera->Transform().SetPosition({0, 10, -56});
    camera->Transform().SetEulerAngles({10, 0, 0});
    auto* filter = app.Create("bar")->AddComponent<MeshFilter>();
    filter->Object().AddComponent<MeshRenderer>();
    filter->texture = TextureOf(Plain(16, 16, kGreen));
    // The middle strip, from -0.34 to -0.32, has a texture height of 0.5 - 0.5 = 0. Neighbouring
    // strips share their y, so no ground may show between them.
    const float y[] = {-0.5f, -0.34f, -0.32f, -0.17f}, v[] = {0, 0.5f, 0.5f, 1};
    for (int row = 0; row < 3; ++row) {
        MeshBuilder(filter->mesh)
            .AddRect(Rect::FromCorners({-4, y[row]}, {4, y[row + 1]}), {0, v[row], 1, v[row + 1] - v[row]}, kWhite);
    }
    const Pixels picture = Picture();
    const Vector3 low = camera->WorldToScreenPoint({-4, -0.5f, 0}), high = camera->WorldToScreenPoint({4, -0.17f, 0});
    int holes = 0;
    // A few pixels at the border are left out, because the edges are slanted and may be covered in
    // part.
    for (int py = static_cast<int>(low.y) + 2; py < static_cast<int>(high.y) - 1; ++py) {
        for (int px = static_cast<int>(low.x) + 3; px < static_cast<int>(high.x) - 3; ++px) {
            holes += At(picture, px, py) != kGreen;
        }
    }
    // Makes sure the loop above had rows to look at; without them no hole could be found.
    EXPECT_GT(high.y - low.y, 20);
    EXPECT_EQ(holes, 0);
}

TEST_F(Rendering, MaterialsAreSharedUntilOneIsChanged) {
    const AssetRef<Material> material(std::make_unique<Material>());
    material->parameters.Set("_Color", Color(1, 0, 0, 1));
    auto *first = Body(kWhite, {16, 32, 0}), *second = Body(kWhite, {48, 32, 0});
    first->SetSharedMaterial(material);
    second->SetSharedMaterial(material);
    // Asking for the material to change it gives the first body one of its own. The second still
    // refers to the shared asset, as the comparison of addresses below shows, and stays red.
    first->Material().parameters.Set("_Color", Color(0, 1, 0, 1));
    const Pixels picture = Picture();
    EXPECT_EQ(At(picture, 16, 32), kGreen);
    EXPECT_EQ(At(picture, 48, 32), kRed);
    EXPECT_EQ(&second->SharedMaterial().Slot()->asset, &material.Slot()->asset);
    // A copy begins with the same one, and changes its own.
    auto* copy = Instantiate(first);
    copy->Material().parameters.Set("_Color", Color(0, 0, 1, 1));
    EXPECT_EQ(*first->Material().parameters.Find<Color>("_Color"), Color(0, 1, 0, 1));
}

}  // namespace
