#include <gtest/gtest.h>

#include "async/composable/CoroutineExecuter.h"
#include "battle/view/BattleView.h"
#include "battle/view/camera/CameraRuler.h"
#include "battle/view/camera/SceneCameraRenderPath.h"
#include "battle/view/camera/SceneCameras.h"
#include "engine/testing/TestApp.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

namespace {

using namespace Engine;
using Tavrin::Omber::QuestRoad::ICameraViewBound;

// A bound of the size that the game's views have.
class Bound : public Component, public ICameraViewBound {
public:
    Box3 box = Box3::FromSize({5, 1.8125f, 101}, {10, 3.625f, 4});
    Box3 Bounds() const override { return box; }
    void UpdateBounds(const Box3& bounds) override { box = bounds; }
    void UpdateBoundSize(const Box3& bounds) override { box = bounds; }
};

struct CameraTest : testing::Test {
    TestApp app{RegisterBattleView};
    Bound* bound = nullptr;
    Camera* camera = nullptr;
    CameraRuler* ruler = nullptr;

    void Begin(int width = 1600, int height = 900) {
        app.SetScreen(width, height);
        bound = app.Create("Bound")->AddComponent<Bound>();
        auto* object = app.Create("SceneCamera");
        object->SetTag("MainCamera");
        camera = object->AddComponent<Camera>();
        camera->orthographic = false;
        object->AddComponent<SceneCameraRenderPath>();
        ruler = object->AddComponent<CameraRuler>();
    }
    void Settle() {
        ruler->SetCameraSmooth(false);
        ruler->UpdateCamera();
    }
    // Where the bound's lower left and lower right front corners are on the screen, as shares of it.
    Vector3 Corner(float x) const { return camera->WorldToViewportPoint({x, bound->box.Min().y, 100}); }
};

TEST_F(CameraTest, ShowsTheWholeWidthOfTheBoundOnEveryScreen) {
    for (const auto& [width, height] : {std::pair{1600, 900}, {1200, 900}, {2400, 900}}) {
        SCOPED_TRACE(width);
        Begin(width, height);
        ruler->IntoBattle();
        Settle();
        EXPECT_NEAR(Corner(0).x, 0, 0.02f);
        EXPECT_NEAR(Corner(10).x, 1, 0.02f);
        // Room for the board below.
        EXPECT_GT(Corner(5).y, 0.29f);
        EXPECT_LT(Corner(5).y, 0.5f);
        Destroy(&bound->Object());
        Destroy(&camera->Object());
        app.Frames(1);
    }
}

TEST_F(CameraTest, PhasesLookDownAsTheScreenWants) {
    struct Case {
        int width, height;
        float walk, cutscene, battle;
    };
    for (const Case& c :
         {Case{1600, 900, 2.1f, 3.35f, 3.68f}, {1350, 900, 3.475f, 3.975f, 4.09875f}, {900, 900, 4.3f, 4.35f, 4.35f}}) {
        SCOPED_TRACE(c.width);
        Begin(c.width, c.height);
        Settle();
        const auto pitch = [&] { return std::remainder(camera->Transform().EulerAngles().x, 360.0f); };
        const float plain = pitch();
        const auto more = [&](void (CameraRuler::*into)()) {
            (ruler->*into)();
            ruler->UpdateCamera();
            return pitch() - plain;
        };
        EXPECT_NEAR(more(&CameraRuler::IntoWalk), c.walk, 0.002f);
        EXPECT_NEAR(more(&CameraRuler::IntoCutscene), c.cutscene, 0.002f);
        EXPECT_NEAR(more(&CameraRuler::IntoBattle), c.battle, 0.002f);
        ruler->SetAdditiveRotation(1);
        EXPECT_NEAR(more(&CameraRuler::IntoBattle), c.battle - 1, 0.002f);
        Destroy(&bound->Object());
        Destroy(&camera->Object());
        app.Frames(1);
    }
}

TEST_F(CameraTest, FitsAWindowOfAnotherShapeAtOnce) {
    Begin();
    ruler->IntoBattle();
    Settle();
    ruler->SetCameraSmooth(true);
    for (const int width : {1200, 2400, 1600}) {
        SCOPED_TRACE(width);
        app.SetScreen(width, 900);
        app.Frames(1);
        const Vector3 left = Corner(0), right = Corner(10);
        EXPECT_NEAR(left.x, 0, 0.02f);
        EXPECT_NEAR(right.x, 1, 0.02f);
        app.Frames(60);
        EXPECT_NEAR(Corner(0).y, left.y, 0.0001f);
    }
}

TEST_F(CameraTest, TheCameraOfCutscenesTakesOverWhatIsSeen) {
    app.SetScreen(1600, 900);
    bound = app.Create("Bound")->AddComponent<Bound>();
    SceneObject* const stage = app.Load(R"({"name": "Stage", "children": [
        {"name": "SceneCamera", "tag": "MainCamera", "components": [
            {"type": "Camera", "orthographic": false}, {"type": "CameraRuler", "_cgCamera": "@/CGCamera"}]},
        {"name": "CGCamera", "components": [{"type": "Camera", "enabled": false, "orthographic": false}]}]})");
    ruler = stage->GetInChildren<CameraRuler>();
    Settle();
    const Vector3 before = CameraRuler::MainCamera()->WorldToViewportPoint(bound->box.centre);
    ruler->SwitchToCGMode();
    app.Frames(1);
    const Vector3 after = CameraRuler::MainCamera()->WorldToViewportPoint(bound->box.centre);
    EXPECT_EQ(CameraRuler::MainCamera()->Object().Name(), "CGCamera");
    EXPECT_NEAR(after.x, before.x, 0.001f);
    EXPECT_NEAR(after.y, before.y, 0.001f);
}

TEST_F(CameraTest, WhatBelongsToABattlerStandsWhereHeIsSeen) {
    bound = app.Create("Bound")->AddComponent<Bound>();
    SceneObject* const stage = app.Load(R"({"name": "Stage", "children": [
        {"name": "SceneCamera", "tag": "MainCamera", "components": [
            {"type": "Camera", "orthographic": false}, {"type": "CameraRuler", "_gameviewUiCamera": "@/Interface"}]},
        {"name": "Interface", "components": [{"type": "Camera"}]}]})");
    ruler = stage->GetInChildren<CameraRuler>();
    camera = ruler->Get<Camera>();
    const auto shown = [&](const Vector3& point) {
        return stage->FindChild("Interface")->Get<Camera>()->WorldToViewportPoint(ruler->GameviewToUIPoint(point));
    };
    ruler->IntoBattle();
    for (const auto& [width, height] : {std::pair{1600, 900}, {900, 900}, {600, 900}, {420, 900}, {360, 800}}) {
        SCOPED_TRACE(width);
        app.SetScreen(width, height);
        app.Frames(1);
        EXPECT_NEAR(shown({5, 0, 100}).x, Corner(5).x, 0.001f);
        EXPECT_NEAR(shown({5, 0, 100}).y, Corner(5).y, 0.001f);
        // Neither below the stones nor at the upper edge.
        EXPECT_NEAR(shown({5, -9, 100}).y, width < 600 ? 0.255f * width / height : 0.17f, 0.0001f);
        EXPECT_NEAR(shown({5, 90, 100}).y, 0.89f, 0.0001f);
    }
}

TEST_F(CameraTest, FollowsTheBoundByASeventhOfTheWay) {
    Begin();
    Settle();
    const float before = camera->Transform().Position().x;
    bound->box.centre.x += 7;
    ruler->SetCameraSmooth(true);
    ruler->UpdateCamera();
    EXPECT_NEAR(camera->Transform().Position().x, before + 1, 0.001f);
    EXPECT_FALSE(ruler->IsCloseEnough());
    app.Frames(80);
    EXPECT_TRUE(ruler->IsCloseEnough());
    // Low and high bounds are seen from the same height.
    Settle();
    bound->box.centre.y -= 1;
    const float height = camera->Transform().Position().y;
    ruler->UpdateCamera();
    EXPECT_FLOAT_EQ(camera->Transform().Position().y, height);
}

TEST_F(CameraTest, ShakesOnlyWhileItIsAskedTo) {
    Begin();
    Settle();
    const Vector3 rest = camera->Transform().Position();
    float farthest = 0;
    for (int i = 0; i < 120; ++i) {
        ruler->StartShake();
        ruler->SetShakeStrength(0.3f, 0);
        ruler->SetShakeStrength(0.5f, 0);
        ruler->SetShakeSpeed(20);
        app.Frames(1);
        farthest = std::max(farthest, std::abs(camera->Transform().Position().x - rest.x));
        EXPECT_FLOAT_EQ(camera->Transform().Position().y, rest.y);
    }
    EXPECT_GT(farthest, 0.15f);
    EXPECT_LE(farthest, 0.5f);
    ruler->StopShake();
    app.Frames(1);
    EXPECT_FLOAT_EQ(camera->Transform().Position().x, rest.x);
}

TEST_F(CameraTest, WideScreensHaveBlackSides) {
    Begin(2160, 1080);
    EXPECT_NEAR(camera->viewport.x, 0.0556f, 0.0001f);
    EXPECT_NEAR(camera->viewport.width, 0.8889f, 0.0001f);
    EXPECT_TRUE(camera->Get<SceneCameraRenderPath>()->OnPreRenderTask);
}

TEST_F(CameraTest, FitsANewScreenInItsFirstPicture) {
    Begin(2160, 1080);
    app.Frames(1);
    Rect drawn;
    app.At(Phase::Render, -1000, [&] { drawn = camera->viewport; });
    app.SetScreen(1200, 900);
    app.Frames(1);
    EXPECT_EQ(drawn, Rect(0, 0, 1, 1));
}

TEST(RenderPath, MixesColoursByTheirAlphas) {
    MultipleColorControlManager mask;
    EXPECT_EQ(mask.Evaluate().a, 0);
    const int black = mask.RequestControl(), red = mask.RequestControl();
    mask.SetControl(black, {0, 0, 0, 0.5f});
    mask.SetControl(red, {1, 0, 0, 0.25f});
    EXPECT_NEAR(mask.Evaluate().r, 1.0f / 3, 0.0001f);
    EXPECT_EQ(mask.Evaluate().a, 0.5f);
    mask.ReleaseControl(black);
    mask.ReleaseControl(black);
    EXPECT_EQ(mask.Evaluate().a, 0.25f);
    EXPECT_EQ(mask.RequestControl(), black);
    EXPECT_EQ(mask.RequestControl(), 2);
    TestApp app;
    mask.ReleaseControl(7);
    EXPECT_EQ(app.Logged(LogLevel::Warning),
              std::vector<std::string>{"InValid control id [7] for multipleColorControlManager."});
}

TEST_F(CameraTest, TheMaskKeepsUpWithTheCamera) {
    Begin();
    Settle();
    auto* const highlight = app.Create("HighlightCamera")->AddComponent<Camera>();
    SceneObject* const cover = SceneObject::Create("Mask", nullptr, Space::Rect);
    auto* const canvas = cover->AddComponent<Canvas>();
    canvas->SetMode(CanvasMode::Camera);
    canvas->SetCamera(highlight);
    auto* const mask = highlight->Object().AddComponent<SceneCameraForHighlightMask>();
    mask->sceneCamera = camera;
    mask->maskImage = cover->AddComponent<Image>();
    app.Frames(2);
    bound->box.centre = bound->box.centre + Vector3{4, 1, 0};
    app.Frames(1);
    const Vector3 middle = camera->WorldToViewportPoint(canvas->Transform().Position());
    EXPECT_NEAR(middle.x, 0.5f, 0.0001f);
    EXPECT_NEAR(middle.y, 0.5f, 0.0001f);
}

TEST_F(CameraTest, FadesTheMask) {
    Begin();
    auto& path = *camera->Get<SceneCameraRenderPath>();
    Dravel::CoroutineExecuter executer;
    executer.Run(path.FadeMaskColor({1, 1, 1, 1}, 0));
    executer.Update();
    EXPECT_EQ(path.FinalMaskColor(), Color(1, 1, 1, 1));
    executer.Run(path.FadeMaskColor({1, 1, 1, 0}, 0.5f));
    for (int i = 0; i < 16; ++i) {
        app.Frames(1);
        executer.Update();
    }
    EXPECT_NEAR(path.MaskColor().a, 0.5f, 0.04f);
    for (int i = 0; i < 16; ++i) {
        app.Frames(1);
        executer.Update();
    }
    EXPECT_EQ(path.MaskColor().a, 0);
}

}  // namespace
