#include "Page.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/scene/MemberAddress.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Layout.h"
#include "engine/ui/RigImage.h"
#include "engine/ui/ScrollView.h"

namespace Engine {
namespace {

struct CanvasTest : Page {
    RecordingPainter painter;

    const std::vector<RecordingPainter::Piece>& Draw() {
        painter.pieces.clear();
        canvas->Get<Canvas>()->DrawOverlay(painter);
        return painter.pieces;
    }
    static Rect PlaceOf(const RecordingPainter::Piece& piece) {
        return Rect::FromCorners(piece.vertices[0].position, piece.vertices[2].position);
    }
    static AssetRef<Sprite> MakeSprite(int width, int height) {
        auto texture = AssetRef<Texture>(std::make_unique<Texture>(Pixels(width, height)));
        return AssetRef<Sprite>(std::make_unique<Sprite>(texture));
    }
};

TEST_F(CanvasTest, ScalerFitsTheReferenceToTheScreen) {
    const struct {
        ScaleMode mode;
        float match;
        Vector2 size;
    } cases[] = {{ScaleMode::Expand, 0, {2000, 1200}},
                 {ScaleMode::Shrink, 0, {500, 300}},
                 {ScaleMode::Match, 0, {500, 300}},
                 {ScaleMode::Match, 1, {2000, 1200}},
                 {ScaleMode::Match, 0.5f, {1000, 600}}};
    auto* scaler = canvas->AddComponent<CanvasScaler>();
    scaler->SetReferenceResolution({500, 1200});
    for (const auto& c : cases) {
        scaler->SetMode(c.mode);
        scaler->SetMatchShare(c.match);
        EXPECT_FLOAT_EQ(canvas->Rect()->Width(), c.size.x);
        EXPECT_FLOAT_EQ(canvas->Rect()->Height(), c.size.y);
        EXPECT_NEAR(canvas->Rect()->WorldCorners()[2].x, 1000, 0.01f);
    }
    scaler->SetMatchShare(1);
    app.Part<Screen>().SetResolution(500, 300);
    app.Frames(1);
    EXPECT_FLOAT_EQ(canvas->Rect()->Width(), 2000);
}

TEST_F(CanvasTest, ScalerKeepsToTheMiddleOfAWideScreen) {
    const SceneObject& narrow = *app.Load(R"({"name": "Narrow", "rect": {}, "components": [
        {"type": "Canvas"}, {"type": "CanvasScaler", "resolution": [400, 300], "mode": "Expand", "widest": 1.5}]})");
    const auto corners = [&] {
        return std::pair(narrow.Rect()->WorldCorners()[0].x, narrow.Rect()->WorldCorners()[2].x);
    };
    EXPECT_NEAR(corners().first, 50, 0.01f);
    EXPECT_NEAR(corners().second, 950, 0.01f);
    EXPECT_FLOAT_EQ(narrow.Rect()->Height(), 300);
    app.Part<Screen>().SetResolution(600, 600);
    app.Frames(1);
    EXPECT_NEAR(corners().second, 600, 0.01f);
}

TEST_F(CanvasTest, CameraCanvasFillsTheView) {
    auto* camera = app.Create("camera")->AddComponent<Camera>();
    camera->Transform().SetPosition({7, 0, 0});
    canvas->AddComponent<CanvasScaler>()->SetReferenceResolution({1800, 1080});
    canvas->Get<Canvas>()->SetMode(CanvasMode::Camera);
    canvas->Get<Canvas>()->SetCamera(camera);
    // 108 units of the canvas for one of the world.
    EXPECT_FLOAT_EQ(canvas->Transform().Scale().x, 1.0f / 108);
    const Vector2 corner = ScreenPoint(camera, canvas->Rect()->WorldCorners()[2]);
    EXPECT_NEAR(corner.x, 1000, 0.01f);
    EXPECT_NEAR(corner.y, 600, 0.01f);

    auto* box = Make<Image>("box", canvas, {1700, 980, 100, 100});
    struct Counter : Component, IPointerDownHandler {
        int presses = 0;
        void OnPointerDown(PointerEvent&) override { ++presses; }
    };
    auto* counter = box->Object().AddComponent<Counter>();
    app.PointerDown(980, 580);
    app.Frames(1);
    EXPECT_EQ(counter->presses, 1);
}

TEST_F(CanvasTest, DrawsInOrderWithGroupsAndMasks) {
    Make<Image>("back", canvas, {0, 0, 1000, 600});
    auto* window = Box("window", canvas, {100, 100, 200, 200});
    window->AddComponent<RectMask>();
    auto* inner = Box("inner", window, {100, 0, 300, 100});
    inner->AddComponent<RectMask>();
    auto* group = inner->AddComponent<CanvasGroup>();
    auto* part = Make<Image>("part", inner, {0, 0, 300, 300});
    part->SetCatchesPointer(true);
    Make<Image>("unseen", window, {300, 0, 10, 10});
    auto* last = Make<Image>("last", canvas, {0, 0, 10, 10});

    auto& pieces = Draw();
    // Make() gives each a second image.
    ASSERT_EQ(pieces.size(), 6u);
    EXPECT_EQ(PlaceOf(pieces[2]), (Rect{200, 100, 300, 300}));
    EXPECT_EQ(pieces[2].clip, (Rect{200, 100, 100, 100}));
    EXPECT_FALSE(pieces[4].clip || painter.clip);
    group->SetAlpha(0.5f);
    EXPECT_EQ(Draw()[2].vertices[0].color, Color32(255, 255, 255, 128));
    group->SetAlpha(0);
    EXPECT_EQ(Draw().size(), 4u);
    app.PointerDown(250, 150);
    app.Frames(1);
    EXPECT_EQ(app.Input().Pointer().hovered, &part->Object());

    last->Object().SetAsFirstSibling();
    EXPECT_EQ(PlaceOf(Draw()[0]), (Rect{0, 0, 10, 10}));
    last->Object().Rect()->SetAnchoredPosition({50, 0});
    last->SetColor({1, 0, 0, 1});
    EXPECT_EQ(PlaceOf(Draw()[0]), (Rect{50, 0, 10, 10}));
    EXPECT_EQ(Draw()[1].vertices[0].color, Color32(255, 0, 0));

    auto* nested = Box("nested", canvas, {0, 0, 50, 50});
    nested->AddComponent<Canvas>();
    Make<Image>("inside", nested, {0, 0, 10, 10});
    EXPECT_EQ(Draw().size(), 6u);
    nested->Get<Canvas>()->SetEnabled(false);
    EXPECT_EQ(Draw().size(), 4u);
    canvas->Get<Canvas>()->SetEnabled(false);
    EXPECT_EQ(app.Part<CanvasSystem>().Roots().size(), 0u);
}

TEST_F(CanvasTest, ImagesShowTheirSprites) {
    auto* image = Box("image", canvas, {0, 0, 100, 60})->AddComponent<Image>();
    EXPECT_EQ(Draw()[0].texture, nullptr);
    image->SetSprite(MakeSprite(60, 60));
    image->SetOverrideSprite(MakeSprite(10, 10));
    EXPECT_EQ(Draw()[0].texture, image->OverrideSprite()->texture.Get());
    EXPECT_EQ(PreferredSize(image->Object(), 0), 10);
    image->SetOverrideSprite(nullptr);
    EXPECT_EQ(Draw()[0].vertices.size(), 4u);

    // The margin reaches beyond the rectangle, the border keeps its size.
    image->Sprite()->margin = {5, 5, 5, 5};
    image->Sprite()->border = {20, 20, 20, 20};
    image->SetKind(ImageKind::Sliced);
    auto vertices = Draw()[0].vertices;
    ASSERT_EQ(vertices.size(), 36u);
    EXPECT_EQ(vertices[0].position, (Vector2{-5, -5}));
    EXPECT_EQ(vertices[2].position, (Vector2{15, 15}));
    EXPECT_EQ(vertices[34].position, (Vector2{105, 65}));
    // Without room all corners shrink alike.
    image->Rect().SetSizeDelta({100, 15});
    EXPECT_EQ(Draw()[0].vertices[2].position, (Vector2{7.5f, 7.5f}));

    image->Sprite()->margin = {};
    image->Rect().SetSizeDelta({100, 60});
    image->SetKind(ImageKind::Tiled);
    vertices = Draw()[0].vertices;
    ASSERT_EQ(vertices.size(), 8u);
    EXPECT_FLOAT_EQ(vertices[6].uv.x, 40.0f / 60);
    image->SetKind(ImageKind::Filled);
    image->SetFillAmount(0.25f);
    image->SetFillSide(Side::Right);
    EXPECT_EQ(PlaceOf(Draw()[0]), (Rect{75, 0, 25, 60}));
    // A sprite that is unloaded under it reads as none.
    image->Sprite().Slot()->asset.reset();
    EXPECT_EQ(Draw()[0].texture, nullptr);
}

TEST_F(CanvasTest, ModifiersWorkInOrderOnWhatWasBuilt) {
    struct Mover : Component, IMeshModifier {
        float by = 0;
        void ModifyMesh(MeshBuilder& mesh) override {
            for (int i = 0; i < mesh.Count(); ++i) {
                Vertex vertex = mesh.Get(i);
                vertex.position.x = (vertex.position.x + by) * 2;
                mesh.Set(i, vertex);
            }
        }
    };
    auto* image = Box("image", canvas, {0, 0, 10, 10})->AddComponent<Image>();
    image->Object().AddComponent<Mover>()->by = 1;
    image->Object().AddComponent<Mover>()->by = 10;
    EXPECT_EQ(Draw()[0].vertices[0].position.x, 24);
    EXPECT_EQ(Draw()[0].vertices[0].position.x, 24);
}

TEST_F(CanvasTest, CanvasSwitchedOffHidesItsObjectToo) {
    for (const bool imageFirst : {true, false}) {
        SceneObject* box = Box("box", canvas, {0, 0, 100, 100});
        if (imageFirst) box->AddComponent<Image>();
        auto* nested = box->AddComponent<Canvas>();
        if (!imageFirst) box->AddComponent<Image>();
        Box("child", box, {0, 0, 50, 50})->AddComponent<Image>();
        EXPECT_EQ(Draw().size(), 2u);
        nested->SetEnabled(false);
        EXPECT_TRUE(Draw().empty());
        EXPECT_EQ(canvas->Get<Canvas>()->Hit({20, 20}, nullptr), nullptr);
        Destroy(box);
    }
}

TEST_F(CanvasTest, RigStandsOnThePivotAndPlaysUntilItIsUnloaded) {
    auto rig = std::make_unique<Rig>();
    rig->size = {100, 100};
    rig->pivot = {0.25f, 0.1f};
    rig->textures.emplace_back(std::make_unique<Texture>(Pixels(20, 10)));
    rig->animations["Idle1"] = {1, true, {{0, 0, 0, 10, 10, 0, 0}, {0, 10, 0, 10, 10, 50, 90}}};
    const auto slot = std::make_shared<AssetSlot>("rig", std::move(rig));
    SceneObject* body = Box("body", canvas, {100, 100, 300, 200});
    body->AddComponent<RigImage>();
    const auto member = FindMember(*body, "RigImage.rig");
    ASSERT_TRUE(member);
    member->type->asset->set(member->member, slot);
    member->component->OnFieldsChanged();
    app.Step(0.25f);
    ASSERT_EQ(Draw().size(), 1u);
    EXPECT_EQ(PlaceOf(painter.pieces[0]), (Rect{50, 260, 20, 20}));
    app.Step(0.5f);
    EXPECT_EQ(PlaceOf(Draw()[0]), (Rect{150, 80, 20, 20}));
    // The shadow comes with the body, below it, and moves as the picture says.
    auto& drawn = dynamic_cast<class Rig&>(*slot->asset);
    drawn.shadow = {0, 0, 0, 10, 4, 20, 88};
    drawn.animations["Idle1"].frames[0].shadowMove = 15;
    app.Step(0.5f);
    EXPECT_EQ(PlaceOf(Draw()[0]), (Rect{120, 96, 20, 8}));
    ASSERT_EQ(painter.pieces[0].vertices.size(), 8u);
    EXPECT_EQ(painter.pieces[0].vertices[4].position, (Vector2{50, 260}));
    slot->asset.reset();
    Draw();
    app.Frames(1);
    EXPECT_TRUE(Draw().empty());
}

// Data may put anything anywhere, and numbers that nobody means.
TEST_F(CanvasTest, StrayComponentsDoNoHarm) {
    const char* const places[] = {R"("pos": [0, 0, 0])", R"("rect": {"size": [0, 0]})",
                                  R"("rect": {"size": [-50, 1e30]})"};
    for (const char* place : places) {
        for (const char* type : {"Canvas",        "CanvasScaler",     "CanvasGroup",    "CanvasRenderer", "RectMask",
                                 "Graphic",       "EmptyGraphic",     "Image",          "RawImage",       "Label",
                                 "LayoutElement", "HorizontalLayout", "VerticalLayout", "GridLayout",     "SizeFitter",
                                 "RatioFitter",   "EventTrigger",     "Button",         "Toggle",         "Dropdown",
                                 "Slider",        "ScrollBar",        "InputField",     "ScrollView",     "RigImage"}) {
            SceneObject* stray =
                app.Load(std::string(R"({"name": "stray", )") + place +
                         R"(, "components": [{"type": "Image"}, {"type": "Label", "text": "a b"}, {"type": ")" + type +
                         R"("}], "children": [{"name": "child", )" + place +
                         R"(, "components": [{"type": "SizeFitter", "vertical": "Preferred"}, {"type": "Button"}]}]})");
            stray->SetParent(canvas);
            app.Tap(app.ScreenPointOf(*stray));
            if (auto* field = stray->Get<InputField>()) field->Begin();
            if (auto* dropdown = stray->Get<Dropdown>()) dropdown->Open();
            if (auto* view = stray->Get<ScrollView>()) view->SetVerticalPosition(0.5f);
            EXPECT_GE(PreferredSize(*stray, 0), 0);
            RefreshLayout();
            Draw();
            Destroy(stray);
            app.Frames(1);
        }
    }
    // Nothing goes wrong but what the template lacks.
    EXPECT_THAT(app.Logged(LogLevel::Error), testing::Each(testing::EndsWith(": is missing")));
}

TEST_F(CanvasTest, LabelMeasuresAtOnce) {
    auto* label = Box("label", canvas, {0, 0, 100, 60})->AddComponent<Label>();
    label->Change([](TextSettings& settings) { settings.size = 20; });
    label->SetText("abcd 日本 efgh");
    EXPECT_EQ(label->PreferredWidth(), 140);
    EXPECT_EQ(label->MinWidth(), 40);
    ASSERT_EQ(label->Lines().size(), 2u);
    EXPECT_EQ(label->Lines()[1].begin, 12u);
    EXPECT_EQ(label->Measure("ab", 0, 0).PreferredSize(), (Vector2{20, 20}));
    EXPECT_FALSE(label->CatchesPointer());
    label->Rect().SetSizeDelta({200, 60});
    EXPECT_EQ(label->Lines().size(), 1u);
    EXPECT_FALSE(Draw().empty());
}

}  // namespace
}  // namespace Engine
