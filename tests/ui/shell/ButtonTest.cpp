#include <gtest/gtest.h>

#include "engine/testing/TestApp.h"
#include "ui/common/PointerButton.h"
#include "ui/shell/GeneralButton.h"
#include "ui/shell/Shell.h"
#include "ui/shell/TextEditScrollView.h"

namespace {

TEST(GeneralButton, OnlyAReleaseOverItIsAClick) {
    Engine::TestApp app(RegisterShell);
    app.SetScreen(1000, 1000);
    app.Load(R"({"name": "Camera", "tag": "MainCamera", "pos": [0, 0, -10], "components": [{"type": "Camera"}]})");
    auto* object = app.Load(R"({"name": "Stone", "components": [
        {"type": "BoxCollider2D"}, {"type": "GeneralButton"}]})");
    auto& button = *object->Get<GeneralButton>();
    std::string heard;
    button.OnPress.Connect([&] { heard += "press "; });
    button.OnRelease.Connect([&] { heard += "release "; });
    button.OnClick.Connect([&] { heard += "click "; });
    button.OnLockedPress.Connect([&] { heard += "locked "; });
    button.OnExit.Connect([&](bool pressed) { heard += pressed ? "drag-out " : "out "; });

    app.Frames(1);
    const Engine::Vector2 middle{500, 500};
    const auto press = [&](float x, float y) {
        app.PointerDown(middle.x, middle.y);
        app.Frames(1);
        app.PointerMove(x, y);
        app.Frames(1);
        app.PointerUp(x, y);
        app.Frames(2);
        return std::exchange(heard, {});
    };
    EXPECT_EQ(press(middle.x, middle.y), "press release click ");
    EXPECT_EQ(press(5, 5), "press drag-out release ");
    EXPECT_EQ(press(520, 500), "press release click ");
    object->AddComponent<Tavrin::Omber::Common::GUIUtility::PointerButton>();
    EXPECT_EQ(press(520, 500), "press release ") << "somebody else takes the drag";
    button.SetClickable(false);
    EXPECT_EQ(press(middle.x, middle.y), "locked ");
}

TEST(TextEditScrollView, ATouchOpensTheDevicesKeyboard) {
    Engine::TestApp app(RegisterShell);
    app.SetScreen(1000, 1000);
    auto* page = app.Load(R"({"name": "Page", "rect": {}, "components": [{"type": "Canvas"}], "children": [
        {"name": "Text", "rect": {"size": [100, 100]}, "components": [{"type": "EmptyGraphic"},
         {"type": "TextEditScrollView", "content": "@Content"}],
         "children": [{"name": "Content", "rect": {}}]}]})");
    auto& view = *page->FindChild("Text")->Get<TextEditScrollView>();
    std::string finished;
    view.OnEditingFinished.Connect(
        [&](bool accepted, const std::string& text) { finished = (accepted ? "yes " : "no ") + text; });
    view.SetKeyboardDefaultText("Supper at six");
    app.Tap(view.Object());
    app.Frames(1);
    app.Type("!");
    app.Frames(1);
    EXPECT_EQ(finished, "");
    app.Press(Engine::InputKey::Return);
    app.Frames(2);
    EXPECT_EQ(finished, "yes Supper at six!");
    view.DisableKeyboardPopup();
    app.Tap(view.Object());
    EXPECT_EQ(app.Scenes().FindByName("TextEditor"), nullptr) << "not everybody may write";
}

}  // namespace
