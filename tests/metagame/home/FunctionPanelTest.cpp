#include "metagame/home/FunctionPanel.h"

#include <gtest/gtest.h>

#include "app/Classes.h"
#include "app/samples/PageTest.h"
#include "engine/assets/Assets.h"
#include "engine/audio/AudioClip.h"
#include "engine/testing/TestApp.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "ui/common/BackButtonIntermediate.h"
#include "ui/common/GameAudio.h"
#include "ui/shell/CheckPanel.h"

namespace {

using namespace Tavrin;
using Engine::SceneObject;
using Omber::GUI::FunctionPanel;
using testing::ElementsAre;

constexpr const char* kScene = R"({"name": "Scene", "rect": {"size": [1920, 1080]},
    "components": [{"type": "Canvas"}], "children": [
    {"name": "Bar", "active": false, "rect": {}, "components": [
        {"type": "FunctionPanel", "panelTransitionInfoList": [{"showFromDuration": 0.1, "closeToDuration": 5}],
         "_adventureBallGameObject": "@Ball",
         "_secondaryButtonGameObjectList": ["@Heroes", "@Guild", "@Summon", "@Store"],
         "_resonateStatusTip": "@Heroes/New", "_guildStatusTip": "@Guild/New", "_summonStatusTip": "@Summon/New",
         "_storeStatusTip": "@Store/New", "adventureBlueMainBall": "@Ball/Main/Ring",
         "adventureBlueFightBall": "@Ball/Fight/Ring", "adventureBallMain": "@Ball/Main",
         "adventureBallFight": "@Ball/Fight", "_checkLeaveGameContent": "@Quit"}],
     "children": [
        {"name": "Heroes", "rect": {"pos": [100, 0]}, "children": [
            {"name": "TotemWhiteImage", "rect": {}}, {"name": "TotemBlackImage", "rect": {}},
            {"name": "New", "rect": {}, "components": [{"type": "Image"}]}]},
        {"name": "Guild", "rect": {}, "children": [{"name": "New", "rect": {}, "components": [{"type": "Image"}]}]},
        {"name": "Summon", "rect": {}, "children": [{"name": "New", "rect": {}, "components": [{"type": "Image"}]}]},
        {"name": "Store", "rect": {}, "children": [{"name": "New", "rect": {}, "components": [{"type": "Image"}]}]},
        {"name": "Ball", "rect": {}, "children": [
            {"name": "Main", "rect": {}, "children": [{"name": "Ring", "rect": {}}]},
            {"name": "Fight", "rect": {}, "children": [{"name": "Ring", "rect": {}}]},
            {"name": "AdventureButton", "rect": {}, "components": [{"type": "Button"}]}]},
        {"name": "Quit", "active": false, "rect": {}, "components": [{"type": "CommonContent"}]}]},
    {"name": "Check", "active": false, "rect": {}, "components": [
        {"type": "CheckPanel", "yesButton": "@Yes", "noButton": "@No", "yesButtonLocalize": "@Yes",
         "noButtonLocalize": "@No", "contentAnchor": "@"}],
     "children": [
        {"name": "Yes", "rect": {}, "components": [{"type": "Button"}, {"type": "LocalizedText"}]},
        {"name": "No", "rect": {}, "components": [{"type": "Button"}, {"type": "LocalizedText"}]}]}]})";

struct FunctionPanelTest : testing::Test {
    Engine::TestApp app{Omber::RegisterGame};
    SceneObject* scene = app.Load(kScene);
    FunctionPanel& bar = *scene->FindChild("Bar")->Get<FunctionPanel>();
    CheckPanel& check = *scene->FindChild("Check")->Get<CheckPanel>();
    Omber::Common::BackButtonIntermediate back{app.Input()};
    std::vector<int> pressed;
    int clicks = 0, quits = 0;
    Tessel::Executor executor;

    FunctionPanelTest() {
        check.Initialize(back, nullptr);
        bar.Initialize(app.Part<Omber::Common::Audio::GameAudio>().Presenter(), back, check, [this] { ++quits; });
        bar.OnSelect.Connect([this](int idx) { pressed.push_back(idx); });
        bar.OnClick.Connect([this] { ++clicks; });
        executor.Add(back.CheckBackButtonState());
        executor.Add(bar.Enter());
        Run(0.2f);
    }
    void Run(float seconds) {
        for (float time = 0; time < seconds; time += 0.02f) {
            app.Step(0.02f);
            executor.Resume(0.02f);
        }
    }
    void PressBack() {
        app.Press(Engine::InputKey::Back);
        Run(0.06f);
    }
    // Degrees in the next second.
    float Turn() {
        const auto& ring = scene->FindChild("Bar/Ball/Main/Ring")->Transform();
        const float before = ring.LocalEulerAngles().z;
        Run(0.99f);
        return std::fmod(ring.LocalEulerAngles().z - before + 360, 360.0f);
    }
};

TEST_F(FunctionPanelTest, ButtonsReportTheirTabs) {
    bar.OnAdventureButton();
    bar.OnHerosButton();
    bar.OnGuildButton();
    bar.OnSummonButton();
    bar.OnStoreButton();
    EXPECT_THAT(pressed, ElementsAre(0, 1, 3, 4)) << "the guild is locked";

    bar.SetSecondaryButton(false);
    bar.OnAdventureButton();
    EXPECT_EQ(clicks, 1);
    EXPECT_FALSE(scene->FindChild("Bar/Heroes")->IsActive());
    EXPECT_EQ(pressed.size(), 4);
}

// The page that is open takes its time to leave, or stays.
TEST_F(FunctionPanelTest, ATabIsHeardWithTheTouch) {
    const auto knock = app.Part<Engine::Assets>().Load(typeid(Engine::AudioClip), "index_page", [] {
        return std::make_unique<Engine::AudioClip>("index_page", 0.4f);
    });
    const auto heard = [&] { return app.Sounds().size(); };
    bar.Select(0);
    EXPECT_EQ(heard(), 1u) << "home comes by itself";
    bar.OnHerosButton();
    EXPECT_EQ(heard(), 2u);
    Run(0.3f);
    bar.Select(1);
    EXPECT_EQ(heard(), 2u);
    for (std::size_t touches = 1; touches <= 2; ++touches) {
        bar.OnStoreButton();
        EXPECT_EQ(heard(), 2 + touches);
    }
}

TEST_F(FunctionPanelTest, TheOpenTabIsLit) {
    const SceneObject& heroes = *scene->FindChild("Bar/Heroes");
    bar.Select(1);
    Run(0.6f);
    EXPECT_TRUE(heroes.FindChild("TotemWhiteImage")->IsActive());
    EXPECT_FALSE(heroes.FindChild("TotemBlackImage")->IsActive());
    EXPECT_NEAR(heroes.Transform().LocalPosition().x, 80, 0.01f);
    bar.Select(4);
    Run(0.6f);
    EXPECT_FALSE(heroes.FindChild("TotemWhiteImage")->IsActive());
    EXPECT_NEAR(heroes.Transform().LocalPosition().x, 100, 0.01f);
}

TEST_F(FunctionPanelTest, EachTabHasADotOfItsOwn) {
    const struct {
        const char* name;
        void (FunctionPanel::*light)();
        void (FunctionPanel::*darken)();
    } tabs[] = {{"Heroes", &FunctionPanel::EnableResonateTip, &FunctionPanel::DisableResonateTip},
                {"Guild", &FunctionPanel::EnableGuildTip, &FunctionPanel::DisableGuildTip},
                {"Summon", &FunctionPanel::EnableSummonTip, &FunctionPanel::DisableSummonTip},
                {"Store", &FunctionPanel::EnableStoreTip, &FunctionPanel::DisableStoreTip}};
    const auto lit = [&] {
        std::vector<std::string> names;
        for (const auto& tab : tabs) {
            const SceneObject& dot = *scene->FindChild("Bar")->FindChild(tab.name)->FindChild("New");
            if (dot.Get<Engine::Image>()->IsEnabled()) names.emplace_back(tab.name);
        }
        return names;
    };
    for (const auto& tab : tabs) (bar.*tab.darken)();
    EXPECT_THAT(lit(), testing::IsEmpty());
    for (const auto& tab : tabs) {
        (bar.*tab.light)();
        EXPECT_THAT(lit(), ElementsAre(tab.name));
        (bar.*tab.darken)();
    }
}

// The light of an open tab is larger than its button.
TEST_F(PageTest, NothingBesideAMenuButtonBelongsToIt) {
    const SceneObject& bar = stage.Make("pages/menu/function_bar");
    for (const char* name : {"Heroes", "Guild", "Summon", "Store"}) {
        const SceneObject& button = *bar.FindChild("Strip")->FindChild(name);
        const Engine::Rect place = button.Rect()->Rect();
        for (const auto* part : button.GetAllInChildren<Engine::Graphic>(true)) {
            if (!part->CatchesPointer()) continue;
            for (const Engine::Vector3& corner : part->Rect().WorldCorners()) {
                const Engine::Vector3 at = button.Transform().PointToLocal(corner);
                EXPECT_TRUE(std::abs(at.x) <= place.width / 2 + 1 && std::abs(at.y) <= place.height / 2 + 1)
                    << name << "/" << part->Name();
            }
        }
    }
}

TEST_F(FunctionPanelTest, TheBallTurnsFasterAtHome) {
    bar.Select(0);
    Run(3);
    EXPECT_NEAR(Turn(), 72, 2);
    bar.Select(1);
    Run(2.1f);
    EXPECT_NEAR(Turn(), 24, 1);
}

TEST_F(FunctionPanelTest, TheBackKeyLeadsHomeAndThenOut) {
    bar.Select(3);
    PressBack();
    EXPECT_THAT(pressed, ElementsAre(0));
    bar.Select(0);
    PressBack();
    EXPECT_TRUE(check.IsShown());
    check.noButton->Click();
    Run(0.06f);
    EXPECT_EQ(quits, 0);
    PressBack();
    check.yesButton->Click();
    Run(0.06f);
    EXPECT_EQ(quits, 1);

    PressBack();
    executor.Add(bar.Leave());
    Run(0.2f);
    EXPECT_FALSE(bar.Object().IsActive());
    EXPECT_FALSE(check.IsShown()) << "nobody hears the answer any more";
    PressBack();
    EXPECT_THAT(pressed, ElementsAre(0));
    EXPECT_FALSE(check.IsShown());
}

}  // namespace
