#include "Page.h"
#include "engine/render/Camera.h"
#include "engine/scene/Collider.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"

namespace Engine {
namespace {

std::string trace;

std::string Told() { return std::exchange(trace, {}); }

// Writes every event into the trace, as "name.event ".
struct Teller : Component,
                IPointerEnterHandler,
                IPointerExitHandler,
                IPointerDownHandler,
                IPointerUpHandler,
                IPointerClickHandler {
    void Tell(const char* what) { trace += Name() + "." + what + " "; }
    void OnPointerEnter(PointerEvent&) override { Tell("enter"); }
    void OnPointerExit(PointerEvent&) override { Tell("exit"); }
    void OnPointerDown(PointerEvent&) override { Tell("down"); }
    void OnPointerUp(PointerEvent&) override { Tell("up"); }
    void OnPointerClick(PointerEvent&) override { Tell("click"); }
};

struct DragTeller : Teller, IDragHandler, IBeginDragHandler, IEndDragHandler {
    void OnBeginDrag(PointerEvent&) override { Tell("begin"); }
    void OnDrag(PointerEvent&) override { Tell("drag"); }
    void OnEndDrag(PointerEvent&) override { Tell("end"); }
};

struct ColliderTeller : Component, IColliderHandler {
    void Tell(const char* what) { trace += Name() + "." + what + " "; }
    void OnColliderPressed() override { Tell("pressed"); }
    void OnColliderEntered() override { Tell("entered"); }
    void OnColliderOver() override { Tell("over"); }
    void OnColliderLeft() override { Tell("left"); }
    void OnColliderReleased() override { Tell("released"); }
};

struct PointerTest : Page {
    PointerTest() { trace.clear(); }
};

TEST_F(PointerTest, ClickNeedsDownAndUpOnOneHandler) {
    auto* a = Make<Teller>("a", canvas, {0, 0, 100, 100});
    Make<Teller>("b", canvas, {200, 0, 100, 100});
    app.Tap(a->Object());
    EXPECT_EQ(Told(), "a.enter a.down a.up a.click ");
    app.PointerDown(50, 50);
    app.PointerMove(250, 50);
    app.Frames(1);
    EXPECT_TRUE(app.Input().Pointer().isDragging);
    app.PointerUp(250, 50);
    app.Frames(1);
    EXPECT_EQ(Told(), "a.down a.exit b.enter a.up ");
    // The pointer stays where it was lifted, and things come under it.
    a->Object().Rect()->SetAnchoredPosition({180, 0});
    a->Object().SetAsLastSibling();
    app.Frames(1);
    EXPECT_EQ(Told(), "b.exit a.enter ");
}

TEST_F(PointerTest, HiddenWindowEndsThePressWithoutAClick) {
    auto* a = Make<Teller>("a", canvas, {0, 0, 100, 100});
    app.PointerDown(50, 50);
    app.Frames(1);
    app.Pause(true);  // the finger leaves meanwhile
    app.Pause(false);
    app.Frames(1);
    EXPECT_EQ(Told(), "a.enter a.down a.up ");
    app.Tap(a->Object());
    EXPECT_EQ(Told(), "a.down a.up a.click ");
    app.PointerDown(50, 50);
    app.Pause(true);  // before the press was heard
    app.Pause(false);
    app.Frames(1);
    EXPECT_EQ(Told(), "");
}

TEST_F(PointerTest, OwnDragStillClicks) {
    Make<DragTeller>("a", canvas, {0, 0, 100, 100});
    app.PointerDown(20, 50);
    app.PointerMove(30, 50);  // not more than 10 pixels
    app.Frames(1);
    EXPECT_EQ(Told(), "a.enter a.down ");
    app.PointerMove(40, 50);
    app.Frames(1);
    EXPECT_EQ(Told(), "a.begin a.drag ");
    app.Frames(1);
    app.PointerMove(50, 50);
    app.Frames(1);
    EXPECT_EQ(Told(), "a.drag ");
    app.PointerUp(50, 50);
    app.Frames(1);
    EXPECT_EQ(Told(), "a.up a.click a.end ");
}

TEST_F(PointerTest, DragTakenByAListEndsThePress) {
    auto* list = Make<DragTeller>("list", canvas, {0, 0, 300, 300});
    Make<Teller>("row", &list->Object(), {0, 0, 300, 100});
    app.Drag({20, 50}, {20, 90}, 2);
    EXPECT_EQ(Told(), "row.enter list.enter row.down row.up list.begin list.drag list.drag list.end ");
}

TEST_F(PointerTest, CoverHidesButtonsAndColliders) {
    auto* camera = app.Create("camera")->AddComponent<Camera>();
    camera->Object().SetTag("MainCamera");
    camera->Transform().SetPosition({0, 0, -10});
    auto* stone = app.Create("stone");
    stone->AddComponent<BoxCollider2D>();
    stone->AddComponent<ColliderTeller>();
    // Larger and nearer, but nobody listens there.
    auto* air = app.Create("air");
    air->Transform().SetPosition({0, 0, -5});
    air->AddComponent<BoxCollider>()->SetSize({10, 10, 1});

    app.PointerDown(500, 300);
    app.Frames(1);
    EXPECT_EQ(Told(), "stone.entered stone.pressed stone.over ");
    app.PointerUp(500, 300);
    app.Frames(1);
    EXPECT_EQ(Told(), "stone.released stone.over ");

    auto* button = Make<Teller>("button", canvas, {400, 200, 200, 200});
    auto* cover = Box("cover", canvas, {0, 0, 1000, 600})->AddComponent<Image>();
    cover->SetCatchesPointer(true);
    app.Tap(app.ScreenPointOf(button->Object()));
    EXPECT_EQ(Told(), "stone.left ");
    cover->SetCatchesPointer(false);
    app.Tap(button->Object());
    EXPECT_EQ(Told(), "button.enter button.down button.up button.click ");
    // A canvas that is switched off lets everything through.
    canvas->Get<Canvas>()->SetEnabled(false);
    app.Frames(1);
    EXPECT_EQ(Told(), "button.exit stone.entered stone.over ");
}

TEST_F(PointerTest, PicturesHideOthersOnlyWhereSomebodyListens) {
    auto* button = Make<Teller>("button", canvas, {0, 0, 100, 100});
    Box("icon", &button->Object(), {0, 0, 300, 100})->AddComponent<Image>();
    Box("vignette", canvas, {0, 0, 1000, 600})->AddComponent<Image>();
    app.Tap({200, 50});
    EXPECT_EQ(Told(), "button.enter button.down button.up button.click ");
}

TEST_F(PointerTest, CanvasesByOrderAndMaskedParts) {
    auto* low = Make<Teller>("low", canvas, {0, 0, 100, 100});
    auto* other = SceneObject::Create("other", nullptr, Space::Rect);
    other->AddComponent<Canvas>()->SetSortingOrder(-1);
    Make<Teller>("behind", other, {0, 0, 300, 300});
    app.Tap(low->Object());
    EXPECT_EQ(Told(), "low.enter low.down low.up low.click ");
    other->Get<Canvas>()->SetSortingOrder(1);
    app.Tap(app.ScreenPointOf(low->Object()));
    EXPECT_EQ(Told(), "low.exit behind.enter behind.down behind.up behind.click ");
    other->Get<Canvas>()->SetCatchesPointer(false);

    auto* window = Box("window", canvas, {500, 0, 100, 100});
    window->AddComponent<RectMask>();
    Make<Teller>("wide", window, {-200, 0, 400, 100});
    app.PointerMove(450, 50);
    app.Frames(1);
    EXPECT_EQ(Told(), "behind.exit ");
    app.PointerMove(550, 50);
    app.Frames(1);
    EXPECT_EQ(Told(), "wide.enter ");
}

TEST_F(PointerTest, HandlersMayDestroyWhatTheyStandOn) {
    struct Breaker : Component, IPointerDownHandler, IPointerClickHandler {
        void OnPointerDown(PointerEvent&) override { Destroy(&Object()); }
        void OnPointerClick(PointerEvent&) override { trace += "click "; }
    };
    Make<Breaker>("a", canvas, {0, 0, 100, 100});
    app.PointerDown(50, 50);
    app.PointerUp(50, 50);
    app.Frames(2);
    EXPECT_EQ(Told(), "");
}

TEST_F(PointerTest, EventTriggerTakesKindsOfItsEntriesOrAll) {
    auto* outer = Make<DragTeller>("outer", canvas, {0, 0, 100, 100});
    auto* trigger = Make<EventTrigger>("inner", &outer->Object(), {0, 0, 100, 100});
    app.Drag({10, 10}, {90, 10}, 2);
    EXPECT_EQ(Told(), "outer.enter ");  // which all ancestors hear
    trigger->Add(PointerKind::Down, [](PointerEvent& event) {
        trace += event.selected == event.pressed ? "trigger.selected " : "trigger ";
    });
    app.Tap(outer->Object());
    EXPECT_EQ(Told(), "trigger.selected outer.click ");
}

TEST_F(PointerTest, EditEndsBeforeTheClick) {
    auto* field = Make<InputField>("field", canvas, {0, 0, 200, 50});
    field->EndEdit.Connect([](const std::string& text) { trace += "end:" + text + " "; });
    auto* button = Make<Button>("button", canvas, {300, 0, 200, 50});
    button->Clicked.Connect([] { trace += "clicked "; });
    app.Tap(field->Object());
    app.Type("Nia");
    app.Frames(1);
    app.Tap(button->Object());
    EXPECT_EQ(Told(), "end:Nia clicked ");
}

}  // namespace
}  // namespace Engine
