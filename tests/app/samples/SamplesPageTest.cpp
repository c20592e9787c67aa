// Components that nothing else in the game shows or tests: each is on the page of samples, at its work.

#include <gtest/gtest.h>

#include "app/samples/SamplePageTest.h"
#include "battle/view/camera/SceneCameras.h"
#include "engine/anim/Animator.h"
#include "engine/anim/Graph.h"
#include "engine/core/ActivityIndicator.h"
#include "engine/render/Particles.h"
#include "engine/render/Renderer.h"
#include "engine/scene/PartOf.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/RigImage.h"
#include "guild/common/TextResizer.h"
#include "quest/interaction/InteractionPointCollector.h"

using namespace Engine;
using namespace Tavrin::Omber;

namespace {

struct SamplesPage : SamplePageTest {
    SamplesPage() : SamplePageTest("pages/samples") { Run(0.2f); }
    void TearDown() override {
        EXPECT_TRUE(app.Logged(LogLevel::Error).empty()) << app.Logged(LogLevel::Error).front();
        EXPECT_TRUE(app.Logged(LogLevel::Warning).empty()) << app.Logged(LogLevel::Warning).front();
        executor.Clear();
    }

    template <class T>
    T& At(const char* path) {
        return PartOf<T>(*page, path);
    }
    SceneObject& At(const char* path) {
        SceneObject* const object = page->FindChild(path);
        if (!object) throw Exception("the samples have no " + std::string(path));
        return *object;
    }
    void Tap(const char* path, float seconds = 0.5f) {
        app.Tap(At(path));
        Run(seconds);
    }
    void PressBack() {
        app.Press(InputKey::Back);
        Run(0.5f);
    }
};

TEST_F(SamplesPage, CamerasFollowTheScreenAndEachOther) {
    const CameraManager& cameras = *CameraManager::Instance();
    Camera& scene = *cameras.GetSceneCamera();
    scene.fieldOfView = 33;
    Run(0.1f);
    EXPECT_EQ(cameras.GetHighlightCamera()->fieldOfView, 33);
    EXPECT_NEAR(cameras.GetBottomUICamera()->viewport.height, 1920 / 8.0f / 1080, 0.001f);
    const float height = scene.halfHeight;
    app.SetScreen(1080, 1080);
    At<CameraScaler>("World/Cameras/Scene").ResetCameraSize();
    EXPECT_NEAR(scene.halfHeight, height * 16 / 9, 0.001f);
}

TEST_F(SamplesPage, CanvasesFitTheScreenOnWhichTheyBegin) {
    for (const auto& [width, isWide] : {std::pair(2400, true), std::pair(1200, false)}) {
        app.SetScreen(width, 1080);
        const SceneObject& other = *Instantiate(app.Part<Assets>().Load<Template>("pages/samples"));
        other.FindChild("Loading")->SetActive(true);
        app.Frames(2);
        EXPECT_EQ(PartOf<CanvasScaler>(other, "Page").MatchShare(), isWide ? 1 : 0);
        EXPECT_EQ(PartOf<CanvasScaler>(other, "Loading").MatchShare(), isWide ? 0 : 1);
    }
}

TEST_F(SamplesPage, TheWorldIsAtWork) {
    Color tint;
    Color::FromText("#7FB8FF", tint);
    EXPECT_EQ(*At<Renderer>("World/Tint").GetPropertyBlock().Find<Color>("_Color"), tint);
    const auto read = [&] {
        const auto offset = [&](const char* path) { return At<Renderer>(path).SharedMaterial()->mainTextureOffset.x; };
        return std::vector<float>{At<Renderer>("World/Gleam").SharedMaterial()->parameters.Float("_OffsetX"),
                                  offset("World/Road"),
                                  offset("World/Texture"),
                                  offset("World/Clouds"),
                                  offset("World/Clouds/Stars"),
                                  At<Graphic>("Page/Cloth").Material()->mainTextureOffset.x,
                                  At("World/Stream").Children().front()->Transform().Position().x,
                                  At("World/Bell").Transform().LocalScale().x};
    };
    const auto before = read();
    Run(0.1f);
    const auto after = read();
    for (std::size_t i = 0; i < before.size(); ++i) EXPECT_NE(before[i], after[i]) << i;

    GraphOwner& buff = At<GraphOwner>("World/Buff");
    buff.Object().SetActive(true);
    EXPECT_FALSE(buff.Variables().Get<bool>("Destroy"));
    buff.Object().SetActive(false);
    EXPECT_TRUE(buff.Variables().Get<bool>("Destroy"));
    SceneObject* const moment = Instantiate(&At("World/Moment"));
    const Ref<SceneObject> there(moment);
    moment->SetActive(true);
    Run(0.1f);
    EXPECT_FALSE(there);
    EXPECT_EQ(At<QuestSceneView::InteractionPointCollector>("World/Chests").GetSceneObjectInteractionPoints().size(),
              1u);
}

TEST_F(SamplesPage, ThePageAnswers) {
    Tap("Page/Drawer", 0.1f);
    EXPECT_TRUE(At<Animator>("Page/Drawer/Picture").CurrentState(0).IsName("Here"));
    Tap("Page/Sparks", 0.1f);
    EXPECT_GT(At<ParticleSystem>("Page/Sparks/Burst/Stars").ParticleCount(), 0);

    int touched = 0;
    At<Button>("Page/Hill/Touch").Clicked.Connect([&] { ++touched; });
    const Vector2 middle = app.ScreenPointOf(At("Page/Hill/Touch"));
    app.Tap(middle);
    app.Tap(middle + Vector2(-80, 60));  // beside its peak
    EXPECT_EQ(touched, 1);

    EXPECT_EQ(At("Page/Shadow").Transform().LocalPosition().x - At("Page/Sun").Transform().LocalPosition().x, 120);
    Mesh figure;
    MeshBuilder mesh(figure);
    At<CanvasRenderer>("Page/Figure").BuildMesh(mesh);
    EXPECT_EQ(mesh.Count(), 3);
    EXPECT_EQ(At<Canvas>("Page/Sharp").Mode(), CanvasMode::World);

    Vector2 size;
    At<GUI::Guild::GuildContentSizeFitter>("Page/Note/Text").OnSizeChanged.Connect([&](Vector2 now) { size = now; });
    Label& note = At<Label>("Page/Note/Text");
    note.SetText("Soup at eight");
    Run(0.1f);
    EXPECT_GT(size.x, 0);
    EXPECT_FALSE(note.Settings().bestFit);
    note.SetText("Soup at a quarter past eight, or whenever the bell is rung");
    Run(0.1f);
    EXPECT_TRUE(note.Settings().bestFit);
}

TEST_F(SamplesPage, DialogsComeAndGo) {
    Tap("Page/Do/Warn");
    EXPECT_EQ(At<Label>("Dialogs/Warning/Window/Text").Text(), "The soup is hot.");
    PressBack();
    EXPECT_FALSE(At("Dialogs/Warning").IsActive());
    Tap("Page/Do/Ask");
    Tap("Dialogs/Question/Window/Buttons/No");
    EXPECT_FALSE(At("Dialogs/Question").IsActive());
    EXPECT_EQ(At<Label>("Dialogs/Warning/Window/Text").Text(), "Well.");
    Tap("Dialogs/Warning/Window/Buttons/Yes");
    EXPECT_FALSE(At("Dialogs/Warning").IsActive());
    for (const auto& [button, content] : {std::pair("Page/Do/Tell", "Dialogs/Notice/Window/Place/Told"),
                                          std::pair("Page/Do/Dress", "Dialogs/Notice/Window/Place/Dress"),
                                          std::pair("Page/Guild", "Dialogs/Notice/Window/Place/Deputies")}) {
        Tap(button);
        EXPECT_TRUE(At(content).IsActive());
        PressBack();
        EXPECT_FALSE(At("Dialogs/Notice").IsActive());
    }

    Tap("Page/Do/Wait");
    EXPECT_TRUE(app.Part<ActivityIndicator>().IsRunning());
    Run(2);
    EXPECT_FALSE(app.Part<ActivityIndicator>().IsRunning());
    Tap("Page/Do/Load");
    Tap("Loading/Mascot", 0.1f);
    EXPECT_EQ(At<RigImage>("Loading/Mascot").AnimationName(), "Damage01");
    Run(5);
    EXPECT_FALSE(At("Loading").IsActive());
}

}  // namespace
