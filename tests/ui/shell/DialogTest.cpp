#include <gtest/gtest.h>

#include "async/executors/Executor.h"
#include "async/monads/ConcurrentMonad.h"
#include "async/monads/Job.h"
#include "engine/assets/Assets.h"
#include "engine/audio/Audio.h"
#include "engine/testing/TestApp.h"
#include "engine/text/Format.h"
#include "engine/text/Localization.h"
#include "engine/text/LocalizedText.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "ui/common/BackButtonIntermediate.h"
#include "ui/common/GameAudio.h"
#include "ui/common/IAudioManagerPresenter.h"
#include "ui/shell/CheckPanel.h"
#include "ui/shell/HintPanel.h"
#include "ui/shell/InformPanel.h"
#include "ui/shell/PanelContents.h"
#include "ui/shell/Shell.h"
#include "ui/shell/WarningPanels.h"

namespace {

using namespace Tavrin::Omber;
using Engine::InputKey;
using Engine::SceneObject;
using testing::ElementsAre;

constexpr const char* kScene = R"({"name": "Scene", "rect": {"size": [800, 600]},
    "components": [{"type": "Canvas"}], "children": [
    {"name": "Page", "rect": {}, "children": [
        {"name": "Content", "active": false, "rect": {"pos": [7, 8]}, "components": [{"type": "CommonContent"}]},
        {"name": "Warning", "active": false, "rect": {},
         "components": [{"type": "CommonContent"}, {"type": "Label"}]}]},
    {"name": "Check", "active": false, "rect": {}, "components": [
        {"type": "CheckPanel", "yesButton": "@Yes", "noButton": "@No", "yesButtonLocalize": "@Yes/Label",
         "noButtonLocalize": "@No/Label", "contentAnchor": "@Frame"},
        {"type": "PopupWarningPanel", "_checkPanel": "@", "_text": "@/Page/Warning", "_content": "@/Page/Warning"}],
     "children": [
        {"name": "Frame", "rect": {}},
        {"name": "Yes", "rect": {"pos": [100, 0], "size": [80, 80]},
         "components": [{"type": "EmptyGraphic"}, {"type": "Button"}],
         "children": [{"name": "Label", "rect": {}, "components": [{"type": "Label"}, {"type": "LocalizedText"}]}]},
        {"name": "No", "rect": {"pos": [-100, 0], "size": [80, 80]},
         "components": [{"type": "EmptyGraphic"}, {"type": "Button"}],
         "children": [{"name": "Label", "rect": {}, "components": [{"type": "Label"}, {"type": "LocalizedText"}]}]}]},
    {"name": "Hint", "active": false, "rect": {},
     "components": [{"type": "HintPanel", "_gameObject": "@", "contentAnchor": "@"}]},
    {"name": "Inform", "active": false, "rect": {}, "components": [
        {"type": "InformPanel", "yesButton": "@Yes", "yesButtonLocalize": "@Yes", "contentAnchor": "@"}],
     "children": [{"name": "Yes", "rect": {}, "components": [
        {"type": "EmptyGraphic"}, {"type": "Label"}, {"type": "Button"},
        {"type": "LocalizedText", "term": "Fine"}]}]}]})";

struct DialogTest : testing::Test {
    Engine::TestApp app{RegisterShell};
    SceneObject* scene = app.Load(kScene);
    SceneObject* page = scene->FindChild("Page");
    SceneObject* content = page->FindChild("Content");
    CheckPanel* check = scene->FindChild("Check")->Get<CheckPanel>();
    InformPanel* inform = scene->FindChild("Inform")->Get<InformPanel>();
    Common::BackButtonIntermediate back{app.Input()};
    int backsBelow = 0;  // presses of the back key that reached the page
    Tavrin::Tessel::Executor executor;

    DialogTest() {
        back.PushCallBack([this] { ++backsBelow; });
        check->Initialize(back, nullptr);
        Tavrin::Tessel::Routine watch = back.CheckBackButtonState();
        executor.Add(std::move(watch));
        Step();
    }
    void Step(int frames = 1) {
        for (int i = 0; i < frames; ++i) {
            app.Frames(1);
            executor.Resume(1 / 60.0f);
        }
    }
    // Steps until a press has had its effect.
    void PressBack() {
        app.Press(InputKey::Back);
        Step(2);
    }
    bool IsRunning() const { return executor.Count() > 1; }
    // Nothing of a show is left.
    void ExpectClean(const Engine::Component& dialog) {
        EXPECT_FALSE(dialog.Object().IsActive());
        EXPECT_EQ(content->Parent(), page);
        EXPECT_FALSE(content->IsActive());
        EXPECT_FALSE(check->yesButton->Clicked.HasHandlers());
        EXPECT_FALSE(check->noButton->Clicked.HasHandlers());
        EXPECT_FALSE(inform->yesButton->Clicked.HasHandlers());
        backsBelow = 0;
        PressBack();
        EXPECT_EQ(backsBelow, 1) << "the back key belongs to the page again";
    }
};

TEST_F(DialogTest, AQuestionBorrowsItsContentAndGivesItBack) {
    executor.Add(check->Confirm(content->Get<CommonContent>(), ButtonArgs::Default().WithKey("Store/buy")));
    Step();
    EXPECT_EQ(content->Parent(), check->contentAnchor.Get());
    EXPECT_TRUE(content->IsActive());
    EXPECT_EQ(content->Transform().LocalPosition(), Engine::Vector3(7, 8, 0));
    EXPECT_EQ(check->yesButtonLocalize->Term(), "Store/buy");
    EXPECT_EQ(check->noButtonLocalize->Term(), "Metagame/cancel");

    check->yesButton->Click();
    Step();
    EXPECT_FALSE(IsRunning());
    EXPECT_TRUE(check->Yes());
    ExpectClean(*check);
}

// Whatever ends a question, it is a no unless the "yes" button was pressed.
TEST_F(DialogTest, AnswersOfAQuestion) {
    executor.Add(check->Confirm(content->Get<CommonContent>()));
    Step();
    app.Tap(check->noButton->Object());
    Step();
    EXPECT_FALSE(check->Yes());

    executor.Add(check->Confirm(content->Get<CommonContent>(), ButtonArgs::Default().Enable(false)));
    Step();
    app.Tap(check->yesButton->Object());
    Step();
    EXPECT_TRUE(IsRunning()) << "a button that can't be used";
    PressBack();
    EXPECT_FALSE(IsRunning());
    EXPECT_TRUE(check->yesButton->IsInteractable());

    executor.Add(check->Notice(content->Get<CommonContent>()));
    Step();
    EXPECT_FALSE(check->noButton->Object().IsActive());
    PressBack();
    EXPECT_FALSE(check->Yes()) << "nobody has agreed";
    EXPECT_EQ(backsBelow, 0) << "the key only closed what was on top";
    ExpectClean(*check);
}

TEST_F(DialogTest, ListenersHearOneShow) {
    std::string heard;
    check->AddYesEvent([&] { heard += check->Yes() ? "late " : "yes "; });
    check->AddNoEvent([&] { heard += "no "; });
    executor.Add(check->Confirm(nullptr));
    Step();
    check->noButton->Click();
    check->yesButton->Click();
    Step();
    EXPECT_EQ(heard, "no yes ");
    executor.Add(check->Confirm(nullptr));
    Step();
    check->yesButton->Click();
    Step();
    EXPECT_EQ(heard, "no yes ");
}

TEST_F(DialogTest, ADroppedDialogLeavesNothingBehind) {
    auto question = executor.Add(check->Confirm(content->Get<CommonContent>()));
    Step();
    back.PushCallBack([] {});  // somebody else's lies above it by now
    executor.Remove(*question);
    back.PopCallBack();
    ExpectClean(*check);

    auto notice = executor.Add(inform->Show(content->Get<CommonContent>(), "Other"));
    Step();
    EXPECT_EQ(inform->yesButtonLocalize->Term(), "Other");
    executor.Remove(*notice);
    EXPECT_EQ(inform->yesButtonLocalize->Term(), "Fine");
    ExpectClean(*inform);
}

// His page may have been switched off meanwhile, and its work with it.
TEST_F(DialogTest, AnAnswerClosesWhatASleeperHasAsked) {
    Tavrin::Tessel::Executor asleep;
    asleep.Add(check->Confirm(content->Get<CommonContent>()));
    asleep.Resume(0);
    app.Tap(check->yesButton->Object());
    ExpectClean(*check);
    asleep.Add(inform->Show(content->Get<CommonContent>(), "Other"));
    asleep.Resume(0);
    app.Tap(inform->yesButton->Object());
    EXPECT_EQ(inform->yesButtonLocalize->Term(), "Fine");
    ExpectClean(*inform);

    // He wakes while somebody else asks.
    executor.Add(check->Confirm(content->Get<CommonContent>()));
    Step();
    asleep.Resume(0);
    EXPECT_TRUE(asleep.Finished());
    EXPECT_TRUE(check->IsShown());
}

TEST_F(DialogTest, WhoeverSleepsThroughHisAnswerHearsNobodyElses) {
    std::string heard;
    const auto ask = [&](const char* who) -> Tavrin::Tessel::Routine {
        co_yield check->Confirm(nullptr);
        heard += Engine::Format("{0} {1} ", who, check->Yes() ? "yes" : "no");
    };
    Tavrin::Tessel::Executor asleep;
    asleep.Add(ask("first"));
    asleep.Resume(0);
    app.Tap(check->noButton->Object());
    executor.Add(ask("second"));
    Step();
    app.Tap(check->yesButton->Object());
    asleep.Resume(0);
    Step();
    EXPECT_EQ(heard, "first no second yes ");
}

TEST_F(DialogTest, ADialogMayGoWhileItIsOpen) {
    auto* const warning = app.Load(R"({"name": "Own", "active": false, "rect": {}, "components": [
        {"type": "WarningPanel", "messageLabel": "@"}, {"type": "Label"}]})")
                              ->Get<WarningPanel>();
    executor.Add(check->Confirm(nullptr));
    executor.Add(inform->Show(nullptr));
    executor.Add(warning->ShowPlainText("first"));
    Step();
    executor.Add(check->Confirm(nullptr));
    executor.Add(check->Get<GUI::PopupWarningPanel>()->ShowPlainText("too late"));
    executor.Add(warning->ShowPlainText("too late"));
    Step();
    Engine::Destroy(&check->Object());
    Engine::Destroy(&inform->Object());
    Engine::Destroy(&warning->Object());
    Step(2);
    EXPECT_FALSE(IsRunning());
    PressBack();
    EXPECT_EQ(backsBelow, 1);
    EXPECT_TRUE(app.Logged(Engine::LogLevel::Error).empty());
}

TEST_F(DialogTest, APageThatGoesTakesItsContentAlong) {
    executor.Add(check->Confirm(content->Get<CommonContent>()));
    Step();
    const Engine::Ref<SceneObject> lent = content;
    Engine::Destroy(page);
    check->yesButton->Click();
    Step(2);
    EXPECT_FALSE(lent);
}

TEST_F(DialogTest, QuestionsWaitForEachOther) {
    Engine::Component* const warning = page->FindChild("Warning")->Get<Engine::Label>();
    auto& view = *check->Get<GUI::PopupWarningPanel>();
    executor.Add(view.ShowPlainText("second"));
    executor.Add(view.ShowPlainText("first"));  // the newest is resumed first
    Step(3);
    EXPECT_EQ(warning->Get<Engine::Label>()->Text(), "first");
    check->yesButton->Click();
    Step(3);
    EXPECT_TRUE(IsRunning());
    EXPECT_EQ(warning->Get<Engine::Label>()->Text(), "second");
    EXPECT_TRUE(warning->Object().IsActive());
    check->yesButton->Click();
    Step(2);
    EXPECT_FALSE(IsRunning());
}

TEST_F(DialogTest, WhatFailsTogetherIsToldOnce) {
    auto& view = *check->Get<GUI::PopupWarningPanel>();
    const auto refused = [&view](const char* why) {
        return Tavrin::Tessel::Step([&view, why]() -> Tavrin::Tessel::Routine {
            co_yield view.ShowPlainText(why);
            co_yield Tavrin::Tessel::Monad::Failed<Tavrin::Tessel::None>(Engine::MakeError(why));
        });
    };
    const auto both = Tavrin::Tessel::Monad::WhenAll(refused("second"), refused("first"));
    executor.Add(both->Do());
    Step(2);
    check->yesButton->Click();
    Step(2);
    EXPECT_EQ(both->Error()->Text(), "first");
    EXPECT_EQ(page->FindChild("Warning")->Get<Engine::Label>()->Text(), "first");
    ExpectClean(*check);
}

// Whoever showed the first one may have gone to sleep with its page.
TEST_F(DialogTest, AHintMakesWayForTheNextOne) {
    const SceneObject& hint = *scene->FindChild("Hint");
    auto& panel = *hint.Get<HintPanel>();
    Tavrin::Tessel::Executor asleep;
    asleep.Add(panel.Show(content->Get<CommonContent>()));
    asleep.Resume(1 / 60.0f);
    EXPECT_TRUE(content->IsActive());
    panel.EndAnimation();

    SceneObject& next = *page->FindChild("Warning");
    executor.Add(panel.Show(next.Get<CommonContent>()));
    Step();
    EXPECT_FALSE(content->IsActive());
    EXPECT_TRUE(next.IsActive());
    panel.EndAnimation();
    Step();
    EXPECT_FALSE(IsRunning());
    EXPECT_FALSE(hint.IsActive());
    EXPECT_EQ(next.Parent(), page);
}

TEST(Dialogs, MayEndBeforeThoseWhoHaveAsked) {
    Tavrin::Tessel::Executor executor;
    {
        Engine::TestApp app{RegisterShell};
        const SceneObject& scene = *app.Load(kScene);
        executor.Add(scene.FindChild("Check")->Get<CheckPanel>()->Confirm(nullptr));
        executor.Add(scene.FindChild("Hint")->Get<HintPanel>()->Show(nullptr));
        executor.Resume(0);
    }
    executor.Clear();
}

TEST_F(DialogTest, AWarningIsAsLoudAsThePlayerWantsIt) {
    const auto knock = app.Part<Engine::Assets>().Load(
        typeid(Engine::AudioClip), "ui_popup", [] { return std::make_unique<Engine::AudioClip>("ui_popup", 0.4f); });
    app.Part<Common::Audio::GameAudio>().Presenter().UpdateSFXVolume(0.25f);
    std::vector<float> heard;
    app.Part<Engine::Audio>().Started.Connect(
        [&heard](const Engine::AudioSource& source) { heard.push_back(source.Volume()); });
    auto& view = *check->Get<GUI::PopupWarningPanel>();
    view.Initialize(back);
    executor.Add(view.ShowPlainText("The bread is burning"));
    Step(2);
    EXPECT_THAT(heard, ElementsAre(0.25f));
}

TEST_F(DialogTest, ANoHasOneSound) {
    const auto clip = app.Part<Engine::Assets>().Load(
        typeid(Engine::AudioClip), "cancel", [] { return std::make_unique<Engine::AudioClip>("cancel", 0.4f); });
    check->Initialize(back, &app.Part<Common::Audio::GameAudio>().Presenter());
    int sounds = 0;
    app.Part<Engine::Audio>().Started.Connect([&sounds](const Engine::AudioSource&) { ++sounds; });
    for (const bool hasPageItsOwn : {false, true}) {
        if (hasPageItsOwn) check->AddNoEvent([] {});
        executor.Add(check->Confirm(nullptr));
        Step();
        sounds = 0;
        check->noButton->Click();
        Step();
        EXPECT_EQ(sounds, hasPageItsOwn ? 0 : 1);
    }
}

TEST_F(DialogTest, ANoticeThatNobodyWaitsForStaysUntilItsButtonIsPressed) {
    inform->Initialize(nullptr, back);
    inform->ShowPanel();
    Step();
    PressBack();
    EXPECT_TRUE(inform->IsShown());
    EXPECT_EQ(backsBelow, 0);
    app.Tap(inform->yesButton->Object());
    EXPECT_FALSE(inform->Object().IsActive());
    ExpectClean(*inform);
}

TEST_F(DialogTest, WarningsSpeakThePlayersLanguage) {
    auto source = std::make_unique<Engine::LocalizationSource>();
    source->languages = {"English"};
    source->terms = {{"Error/FULL", {"{0} is full."}}};
    app.Part<Engine::Localization>().AddSource(Engine::AssetRef<Engine::LocalizationSource>(std::move(source)));

    struct View : GUI::IWarningView {
        std::string shown;
        Tavrin::Tessel::Routine ShowPlainText(std::string text) override {
            shown = std::move(text);
            return {};
        }
    } view;
    const Engine::FormatValue args[]{"The barn"};
    (void)GUI::WarningViewExtension::Show(view, "Error/FULL", args);
    EXPECT_EQ(view.shown, "The barn is full.");
    (void)GUI::WarningViewExtension::Show(view, "Error/UNHEARD_OF");
    EXPECT_EQ(view.shown, "Error/UNHEARD_OF");
    (void)GUI::WarningViewExtension::Show(view, Engine::MakeError("FULL"));
    EXPECT_EQ(view.shown, "{0} is full.");
    (void)GUI::WarningViewExtension::Show(view, Engine::MakeError("there is no key \"?\""));
    EXPECT_EQ(view.shown, "Error/UNKOWN_CLIENT_ERROR") << "he can do nothing with the other";
}

}  // namespace
