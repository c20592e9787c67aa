#include "Page.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/LayoutGroups.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TextEditor.h"

namespace Engine {
namespace {

using WidgetTest = Page;

TEST_F(WidgetTest, ButtonTellsListenersInOrder) {
    auto* button = Make<Button>("button", canvas, {0, 0, 100, 100});
    std::string heard;
    std::weak_ptr<Connection> second;
    button->Clicked.Connect([&] {
        heard += "a";
        button->Clicked.Disconnect(second);
    });
    second = button->Clicked.Connect([&] { heard += "b"; });
    button->Clicked.Connect([&] { heard += "c"; });
    app.Tap(button->Object());
    EXPECT_EQ(heard, "ac");
    button->SetInteractable(false);
    app.Tap(button->Object());
    EXPECT_EQ(heard, "ac");
    button->Click();
    EXPECT_EQ(heard, "acac");
}

TEST_F(WidgetTest, PressedAndDisabledButtonsAreTinted) {
    auto* button = Make<Button>("button", canvas, {0, 0, 100, 100});
    Make<Image>("icon", &button->Object(), {0, 0, 10, 10});
    const auto brightness = [&] {
        RecordingPainter painter;
        canvas->Get<Canvas>()->DrawOverlay(painter);
        EXPECT_EQ(painter.pieces.back().vertices[0].color, painter.pieces.front().vertices[0].color);
        return painter.pieces.back().vertices[0].color.g;
    };
    EXPECT_EQ(brightness(), 255);
    app.PointerDown(50, 50);
    app.Frames(1);
    EXPECT_LT(brightness(), 255);
    app.PointerUp(50, 50);
    app.Frames(1);
    EXPECT_EQ(brightness(), 255);
    button->SetInteractable(false);
    EXPECT_LT(brightness(), 200);
}

TEST_F(WidgetTest, SliderIsClampedAndTellsOnlyOfChanges) {
    auto* slider = Make<Slider>("slider", canvas, {100, 0, 200, 40});
    auto* handle = Make<Image>("handle", &slider->Object(), {0, 0, 20, 40});
    handle->Rect().SetPivot({0.5f, 0.5f});
    handle->Rect().SetAnchoredPosition({0, 0});
    std::vector<float> heard;
    slider->Changed.Connect([&](float value) { heard.push_back(value); });
    slider->SetHandle(&handle->Rect());
    slider->SetRange(0, 10);
    slider->SetValue(20);
    slider->SetValue(12);
    EXPECT_EQ(heard, std::vector<float>{10});
    EXPECT_EQ(app.ScreenPointOf(handle->Object()).x, 300);
    app.Drag({299, 20}, {199, 20}, 4);  // by the handle, a little beside its middle
    EXPECT_FLOAT_EQ(slider->Value(), 5);
    app.PointerDown(120, 20);
    app.PointerUp(120, 20);
    app.Frames(1);
    EXPECT_FLOAT_EQ(slider->Value(), 1);
    slider->SetInteractable(false);
    app.Drag({120, 20}, {300, 20}, 2);
    EXPECT_FLOAT_EQ(slider->Value(), 1);
}

TEST_F(WidgetTest, ScrollBarSnapsToItsSteps) {
    auto* bar = Make<ScrollBar>("bar", canvas, {0, 0, 200, 40});
    float heard = -1;
    bar->Changed.Connect([&](float value) { heard = value; });
    bar->SetValue(0.3f);
    EXPECT_EQ(heard, 0.3f);
    bar->SetSteps(5);
    EXPECT_EQ(heard, 0.25f);
    heard = -1;
    bar->SetValue(0.3f);
    EXPECT_EQ(heard, -1);
    bar->SetSteps(0);
    bar->SetValue(1.5f);
    EXPECT_EQ(heard, 1);
}

struct ScrollTest : Page {
    ScrollView* view;
    RectTransform* content;

    // Three rows of 200 in a view of 300.
    ScrollTest() {
        view = Make<ScrollView>("view", canvas, {0, 0, 300, 300});
        content = Make<RectMask>("content", &view->Object(), {0, -300, 300, 600})->Object().Rect();
        view->SetContent(content);
        view->SetHorizontal(false);
    }
};

TEST_F(ScrollTest, PositionsRunFromTheTop) {
    EXPECT_EQ(view->NormalizedPosition(), (Vector2{0, 1}));
    std::vector<float> heard;
    view->Changed.Connect([&](Vector2 position) { heard.push_back(position.y); });
    view->SetVerticalPosition(0.5f);
    EXPECT_EQ(content->LocalPosition().y, -150);
    EXPECT_EQ(heard, std::vector<float>{0.5f});
    content->SetSize(1, 250);
    EXPECT_EQ(view->NormalizedPosition(), (Vector2{0, 1}));
    view->SetVerticalPosition(0);
    EXPECT_EQ(content->LocalPosition().y, -150);
}

TEST_F(ScrollTest, BringsPartsIntoView) {
    RectTransform& middle = *Box("middle", &content->Object(), {0, 250, 300, 100})->Rect();
    RectTransform& last = *Box("last", &content->Object(), {0, 0, 300, 60})->Rect();
    RectTransform& large = *Box("large", &content->Object(), {0, 0, 300, 500})->Rect();
    const auto shown = [&](const RectTransform& part) {
        view->BringIntoView(part);
        return view->VerticalPosition();
    };
    EXPECT_FLOAT_EQ(shown(middle), 1 - 50.0f / 300);
    EXPECT_FLOAT_EQ(shown(last), 0);
    EXPECT_FLOAT_EQ(shown(middle), 50.0f / 300);
    EXPECT_FLOAT_EQ(shown(large), 1 - 100.0f / 300);  // its beginning
}

TEST_F(ScrollTest, WheelStopsAtTheEnds) {
    view->Wheel(-1);
    EXPECT_FLOAT_EQ(view->VerticalPosition(), 1 - 120.0f / 300);
    view->Wheel(-5);
    EXPECT_FLOAT_EQ(view->VerticalPosition(), 0);
    view->Wheel(5);
    EXPECT_FLOAT_EQ(view->VerticalPosition(), 1);
}

TEST_F(ScrollTest, HandleStaysLargeEnoughForAFinger) {
    auto* bar = Make<ScrollBar>("bar", canvas, {400, 0, 200, 20});
    RectTransform& handle = *Box("handle", &bar->Object(), {0, 0, 0, 20})->Rect();
    handle.Object().AddComponent<Image>();
    bar->SetHandle(&handle);
    bar->SetSize(0.01f);
    bar->SetValue(1);
    EXPECT_FLOAT_EQ(handle.Width(), 48);
    EXPECT_FLOAT_EQ(handle.AnchorMax().x, 1);
    app.Drag({580, 10}, {504, 10});
    EXPECT_FLOAT_EQ(bar->Value(), 0.5f);
}

TEST_F(ScrollTest, GlidesAndSpringsBackInUnscaledTime) {
    app.Clock().SetTimeScale(0);
    app.Drag({150, 100}, {150, 160}, 3);
    const float atRelease = view->VerticalPosition();
    EXPECT_LT(atRelease, 0.9f);
    app.Run(0.2f);
    EXPECT_LT(view->VerticalPosition(), atRelease);
    app.PointerDown(150, 100);  // a touch stops it
    app.Frames(1);
    const float caught = view->VerticalPosition();
    app.Frames(5);
    EXPECT_EQ(view->VerticalPosition(), caught);
    app.PointerUp(150, 100);
    app.Frames(1);

    view->SetVerticalPosition(1);
    app.PointerDown(150, 250);
    app.PointerMove(150, 200);
    app.Frames(1);
    app.PointerMove(150, 50);
    app.Frames(1);
    const float pulled = view->VerticalPosition();
    EXPECT_GT(pulled, 1.05f);
    EXPECT_LT(pulled, 1.5f);  // less than the finger
    app.PointerUp(150, 50);
    app.Run(1);
    EXPECT_EQ(view->VerticalPosition(), 1);
    const Vector3 rest = content->LocalPosition();
    app.Frames(1);
    EXPECT_EQ(content->LocalPosition(), rest);
}

TEST_F(ScrollTest, ContentThatFitsComesBackToItsPlace) {
    view->SetHorizontal(true);
    content->SetPivot({0.5f, 1});
    content->SetSizeDelta({100, 200});
    app.Run(2);
    const Vector3 place = content->LocalPosition();
    EXPECT_EQ(place, Vector3(150, 300));
    app.PointerDown(150, 100);
    app.Frames(1);
    app.PointerMove(170, 120);
    app.Frames(1);
    app.PointerMove(250, 250);
    app.Frames(1);
    EXPECT_GT(content->LocalPosition().y, place.y + 20);
    EXPECT_GT(content->LocalPosition().x, place.x + 20);
    EXPECT_EQ(view->NormalizedPosition(), (Vector2{0, 1}));
    app.PointerUp(250, 250);
    app.Run(2);
    EXPECT_EQ(content->LocalPosition(), place);
    view->SetNormalizedPosition({1, 0});
    EXPECT_EQ(content->LocalPosition(), place);
}

TEST_F(ScrollTest, TakesDragsFromItsButtonsUnlessSwitchedOff) {
    auto* button = Make<Button>("button", &content->Object(), {0, 400, 300, 200});
    int clicks = 0;
    button->Clicked.Connect([&] { ++clicks; });
    app.Drag({150, 150}, {150, 250});
    EXPECT_EQ(clicks, 0);
    EXPECT_FALSE(button->IsPressed());
    EXPECT_LT(view->VerticalPosition(), 0.8f);
    view->SetVerticalPosition(1);
    view->SetEnabled(false);
    app.Drag({150, 150}, {150, 250});
    EXPECT_EQ(clicks, 1);
    EXPECT_EQ(view->VerticalPosition(), 1);
}

struct FieldTest : Page {
    InputField* field;
    Label* label;
    std::string heard;

    FieldTest() {
        field = Make<InputField>("field", canvas, {0, 0, 200, 40});
        label = Make<Label>("label", &field->Object(), {0, 0, 200, 40});
        field->Use(*label, false, false);
        field->Changed.Connect([&](const std::string& text) { heard += text + "|"; });
        field->EndEdit.Connect([&](const std::string& text) { heard += "end " + text + "|"; });
    }
};

TEST_F(FieldTest, EditsByKeysAndTypedText) {
    app.Tap(field->Object());
    app.Type("ab\ncd");
    app.Press(InputKey::Left);
    app.Press(InputKey::Backspace);
    app.Type("é");
    app.Press(InputKey::Return);
    app.Type("lost");
    app.Frames(1);
    EXPECT_EQ(heard, "abcd|abd|abéd|end abéd|");
    EXPECT_EQ(label->Text(), "abéd");
    EXPECT_TRUE(app.Input().WentDown(InputKey::Return));
    field->Object().SetActive(false);
    field->Object().SetActive(true);
    EXPECT_EQ(field->Text(), "abéd");
}

TEST_F(FieldTest, WhatIsTypedReplacesAChosenText) {
    app.Tap(field->Object());
    app.Type("abc");
    const auto after = [&](std::initializer_list<InputKey> keys, const char* typed = "") {
        field->SetText("abc");
        app.Press(InputKey::All);
        for (const InputKey key : keys) app.Press(key);
        app.Type(typed);
        app.Frames(1);
        return field->Text();
    };
    EXPECT_EQ(after({}, "d"), "d");
    EXPECT_EQ(after({}, "abc"), "abc");
    app.Type("d");  // a text that didn't change isn't chosen any more
    app.Frames(1);
    EXPECT_EQ(field->Text(), "abcd");
    EXPECT_EQ(after({InputKey::Backspace}), "");
    EXPECT_EQ(after({InputKey::Delete}), "");
    EXPECT_EQ(after({InputKey::Left}, "d"), "dabc");
    EXPECT_EQ(after({InputKey::Right}, "d"), "abcd");
    EXPECT_EQ(after({InputKey::Return}), "abc");
}

TEST_F(FieldTest, HandlerThatRewritesIsCalledOnceMore) {
    field->Changed.Connect([&](const std::string& text) { field->SetText(text.substr(0, 3)); });
    app.Tap(field->Object());
    app.Type("abcde");
    app.Frames(1);
    EXPECT_EQ(heard, "abcde|abc|");
    app.Type("x");
    app.Frames(1);
    EXPECT_EQ(field->Text(), "abc");
}

TEST_F(FieldTest, EscapeGivesTheEditUpAndIsNoBackKey) {
    field->SetText("old");
    field->Begin();
    app.Type("er");
    app.Frames(1);
    app.Press(InputKey::Back);
    app.Frames(1);
    EXPECT_EQ(heard, "old|older|old|end old|");
    EXPECT_FALSE(app.Input().WentDown(InputKey::Back));
    app.Press(InputKey::Back);
    app.Frames(1);
    EXPECT_TRUE(app.Input().WentDown(InputKey::Back));
    app.Frames(1);
    EXPECT_FALSE(app.Input().WentDown(InputKey::Back));
}

TEST_F(FieldTest, TabGoesOnToTheNextFieldThatCanBeWrittenIn) {
    auto* locked = Make<InputField>("locked", canvas, {0, 100, 200, 40});
    locked->SetInteractable(false);
    auto* next = Make<InputField>("next", canvas, {0, 200, 200, 40});
    app.Tap(field->Object());
    app.Type("address");
    app.Press(InputKey::Next);
    app.Type("secret");
    app.Press(InputKey::Next);
    app.Type("!");
    app.Frames(1);
    EXPECT_EQ(field->Text(), "address!");
    EXPECT_EQ(next->Text(), "secret");
}

TEST_F(FieldTest, CaretStaysBehindTheTextWhenTheFieldGrows) {
    label->Rect().SetAnchors({0, 0}, {1, 1});
    label->Rect().SetOffsets({}, {});
    label->Change([](TextSettings& settings) { settings.alignment = TextAnchor::MiddleRight; });
    field->SetText("ab");
    field->Begin();
    const Transform& caret = label->Object().FindChild("Caret")->Transform();
    const float before = caret.LocalPosition().x;
    field->Object().Rect()->SetSizeDelta({600, 40});
    EXPECT_FLOAT_EQ(caret.LocalPosition().x, before + 400);
}

TEST_F(FieldTest, TapPlacesTheCaretAndLongTextsMove) {
    label->Change([](TextSettings& settings) {
        settings.size = 20;
        settings.alignment = TextAnchor::MiddleLeft;
    });
    field->SetText("abcdef");  // ten units each
    app.PointerDown(31, 20);
    app.PointerUp(31, 20);
    app.Frames(1);
    app.Type("X");
    app.Frames(1);
    EXPECT_EQ(field->Text(), "abcXdef");
    app.Press(InputKey::End);
    app.Type(std::string(30, 'o'));
    app.Frames(1);
    EXPECT_EQ(label->Rect().LocalPosition().x, -170);
    field->SetText(field->Text().substr(0, 25));
    EXPECT_EQ(label->Rect().LocalPosition().x, -50) << "what is left fills the field";
    app.Press(InputKey::Home);
    app.Frames(1);
    EXPECT_EQ(label->Rect().LocalPosition().x, 0);

    label->Change([](TextSettings& settings) { settings.alignment = TextAnchor::UpperLeft; });
    field->Use(*label, true, false);
    field->SetText("1\n2\n3\n4");
    app.Press(InputKey::End);
    app.Frames(1);
    EXPECT_GT(label->Rect().LocalPosition().y, 0) << "the last line is seen";
    app.Press(InputKey::Home);
    app.Frames(1);
    EXPECT_EQ(label->Rect().LocalPosition().y, 0);
}

TEST_F(WidgetTest, DropdownOffersItsOptions) {
    auto* dropdown = Make<Dropdown>("dropdown", canvas, {0, 500, 200, 50});
    auto* list = Box("list", &dropdown->Object(), {0, -150, 200, 150});
    list->SetActive(false);
    auto* item = Make<Button>("item", list, {0, 100, 200, 50});
    Make<Label>("text", &item->Object(), {0, 0, 200, 50});
    list->AddComponent<VerticalLayout>()->SetControls(true, false);
    dropdown->SetList(list);
    dropdown->SetOptions({"English", "日本語", "繁體中文"});
    int heard = -1;
    dropdown->Changed.Connect([&](int index) { heard = index; });

    app.Tap(dropdown->Object());
    ASSERT_TRUE(dropdown->IsOpen());
    app.Frames(1);
    std::vector<Button*> items;
    for (Button* button : canvas->GetAllInChildren<Button>()) {
        if (button->Name() == "item") items.push_back(button);
    }
    ASSERT_EQ(items.size(), 3u);
    app.Tap(items[1]->Object());
    EXPECT_EQ(heard, 1);
    EXPECT_FALSE(dropdown->IsOpen());
    app.Tap(dropdown->Object());
    app.PointerDown(900, 20);
    app.PointerUp(900, 20);
    app.Frames(1);
    EXPECT_FALSE(dropdown->IsOpen());
    EXPECT_EQ(heard, 1);
}

TEST_F(WidgetTest, TextEditorEndsAtReturnOrEscape) {
    TextEditor editor("Tavern");
    app.Type("s");
    app.Frames(1);
    EXPECT_EQ(editor.Text(), "Taverns");
    EXPECT_FALSE(editor.IsDone());
    app.Press(InputKey::Return);
    app.Frames(1);
    EXPECT_TRUE(editor.IsDone() && !editor.WasCancelled());
    TextEditor other("Tavern", true);
    app.Type("s\nof Omber");
    app.Frames(1);
    EXPECT_EQ(other.Text(), "Taverns\nof Omber");
    app.Press(InputKey::Back);
    app.Frames(1);
    EXPECT_TRUE(other.IsDone() && other.WasCancelled());
    EXPECT_EQ(other.Text(), "Tavern");
    EXPECT_EQ(app.Scenes().FindByName("TextEditor"), nullptr);
}

TEST_F(WidgetTest, TextEditorKeepsTheTextAtItsTickOrBesideThePaper) {
    for (const char* part : {"Done", "Shade"}) {
        TextEditor editor("Tavern", true);
        app.Type("s");
        app.Frames(1);
        app.Tap(*app.Scenes().FindByName(part));
        EXPECT_TRUE(editor.IsDone() && !editor.WasCancelled()) << part;
        EXPECT_EQ(editor.Text(), "Taverns") << part;
    }
}

}  // namespace
}  // namespace Engine
