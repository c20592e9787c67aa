#include "Page.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutGroups.h"

namespace Engine {
namespace {

struct LayoutTest : Page {
    LayoutElement* Element(const char* name, SceneObject* parent, float width, float height) {
        auto* element = SceneObject::Create(name, parent)->AddComponent<LayoutElement>();
        element->SetPreferredWidth(width);
        element->SetPreferredHeight(height);
        return element;
    }
    static Rect PlaceOf(const Component* component) {
        const RectTransform& rect = *component->Object().Rect();
        const auto corners = rect.WorldCorners();
        return Rect::FromCorners(corners[0].XY(), corners[2].XY());
    }
};

TEST_F(LayoutTest, ListSharesItsRoom) {
    auto* list = Box("list", canvas, {0, 0, 300, 100})->AddComponent<HorizontalLayout>();
    list->SetPadding({.left = 10, .right = 20, .top = 5, .bottom = 15});
    list->SetSpacing(5);
    auto* a = Element("a", &list->Object(), 50, 40);
    auto* b = Element("b", &list->Object(), 50, 200);
    auto* off = Element("off", &list->Object(), 500, 500);
    off->Object().SetActive(false);
    RefreshLayout();
    EXPECT_EQ(PlaceOf(a), (Rect{10, 55, 50, 40}));
    EXPECT_EQ(PlaceOf(b), (Rect{65, 15, 50, 80}));
    EXPECT_EQ(list->PreferredWidth(), 135);

    b->SetFlexibleWidth(1);
    RefreshLayout(*list->Object().Rect());
    EXPECT_EQ(PlaceOf(b), (Rect{65, 15, 215, 80}));

    // Without room, sizes go from the preferred towards the minimum alike.
    a->SetMinWidth(30);
    b->SetMinWidth(10);
    list->Object().Rect()->SetSize(0, 105);
    RefreshLayout();
    EXPECT_EQ(PlaceOf(a).width, 40);
    EXPECT_EQ(PlaceOf(b).width, 30);
}

TEST_F(LayoutTest, HighestPriorityWinsThenTheLargerValue) {
    auto* a = Element("a", canvas, 50, 40);
    auto* b = a->Object().AddComponent<LayoutElement>();
    b->SetPreferredWidth(30);
    EXPECT_EQ(PreferredSize(a->Object(), 0), 50);
    b->SetLayoutPriority(2);
    EXPECT_EQ(PreferredSize(a->Object(), 0), 30);
    EXPECT_EQ(PreferredSize(a->Object(), 1), 40);
    b->SetMinWidth(70);
    EXPECT_EQ(PreferredSize(a->Object(), 0), 70);
}

TEST_F(LayoutTest, NestedListsTextsAndFittersInOnePass) {
    auto* outer = Box("outer", canvas, {0, 0, 200, 10})->AddComponent<VerticalLayout>();
    outer->Object().AddComponent<SizeFitter>()->SetVertical(FitMode::Preferred);
    auto* inner = SceneObject::Create("inner", &outer->Object())->AddComponent<HorizontalLayout>();
    inner->SetExpands(true, false);
    auto* label = SceneObject::Create("label", &inner->Object())->AddComponent<Label>();
    label->Change([](TextSettings& settings) { settings.size = 20; });
    // Ten narrow characters a word: 100 units each, so that one line holds one word.
    label->SetText("abcdefghij abcdefghij");
    auto* last = Element("last", &outer->Object(), 10, 30);
    RefreshLayout();
    EXPECT_EQ(label->Lines().size(), 2u);
    EXPECT_FLOAT_EQ(label->Rect().Height(), 40);
    EXPECT_FLOAT_EQ(outer->Object().Rect()->Height(), 70);
    label->SetText("abc");
    EXPECT_EQ(label->PreferredHeight(), 20);
    app.Frames(1);
    EXPECT_FLOAT_EQ(outer->Object().Rect()->Height(), 50);
    // Children may also be moved, hidden and destroyed.
    last->Object().SetAsFirstSibling();
    app.Frames(1);
    EXPECT_FLOAT_EQ(PlaceOf(label).y, PlaceOf(outer).y);
    EXPECT_FLOAT_EQ(PlaceOf(last).y, PlaceOf(outer).y + 20);
    Destroy(&last->Object());
    RefreshLayout();
    EXPECT_FLOAT_EQ(outer->Object().Rect()->Height(), 20);
}

TEST_F(LayoutTest, ABestFitIsAsLargeWhateverStoodThereBefore) {
    auto* list = Box("list", canvas, {0, 0, 200, 50})->AddComponent<HorizontalLayout>();
    auto* label = SceneObject::Create("label", &list->Object())->AddComponent<Label>();
    label->Change([](TextSettings& settings) { settings.bestFit = true, settings.wrap = false; });
    const struct {
        const char* text;
        float size, width;
    } cases[] = {
        {"abcd", 40, 80}, {"abcdefghijklmnopqrst", 20, 200}, {"a", 40, 20}, {"", 40, 0}, {"abcdefgh", 40, 160}};
    for (const auto& [text, size, width] : cases) {
        label->SetText(text);
        RefreshLayout();
        EXPECT_EQ(label->Layout().UsedSize(), size) << text;
        EXPECT_FLOAT_EQ(label->Rect().Width(), width) << text;
    }
}

TEST_F(LayoutTest, HandlersOfANewSizeMayChangeMore) {
    struct Follower : Component {
        LayoutElement* other = nullptr;
        void OnRectChanged() override {
            if (other) other->SetPreferredHeight(Object().Rect()->Height() / 2);
        }
    };
    auto* list = Box("list", canvas, {0, 0, 100, 10})->AddComponent<VerticalLayout>();
    list->Object().AddComponent<SizeFitter>()->SetVertical(FitMode::Preferred);
    auto* a = Element("a", &list->Object(), 10, 20);
    auto* b = Element("b", &list->Object(), 10, 10);
    a->Object().AddComponent<Follower>()->other = b;
    a->SetPreferredHeight(60);
    RefreshLayout();
    EXPECT_EQ(list->Object().Rect()->Height(), 90);
}

TEST_F(LayoutTest, GridFillsRowsOrColumns) {
    auto* grid = Box("grid", canvas, {0, 0, 250, 250})->AddComponent<GridLayout>();
    grid->SetCellSize({100, 50});
    grid->SetSpacing({10, 20});
    std::vector<Component*> cells;
    for (int i = 0; i < 5; ++i) cells.push_back(Element("cell", &grid->Object(), 1, 1));
    RefreshLayout();
    EXPECT_EQ(PlaceOf(cells[3]), (Rect{110, 130, 100, 50}));
    EXPECT_EQ(grid->PreferredHeight(), 190);
    grid->SetRows(3);
    RefreshLayout();
    EXPECT_EQ(PlaceOf(cells[3]), (Rect{110, 200, 100, 50}));
    grid->SetColumns(5);
    RefreshLayout();
    EXPECT_EQ(PlaceOf(cells[4]), (Rect{440, 200, 100, 50}));
    EXPECT_EQ(grid->PreferredWidth(), 540);
}

TEST_F(LayoutTest, WidthFollowsAHeightThatAListGives) {
    auto* list = Box("list", canvas, {0, 0, 400, 100})->AddComponent<VerticalLayout>();
    list->SetControls(false, true);
    list->SetExpands(false, true);
    auto* square = Element("square", &list->Object(), 1, 1)->Object().AddComponent<RatioFitter>();
    square->SetMode(RatioMode::HeightSetsWidth);
    RefreshLayout();
    EXPECT_EQ(square->Object().Rect()->Size(), (Vector2{100, 100}));
}

TEST_F(LayoutTest, RatioFollowsTheParent) {
    auto* frame = Box("frame", canvas, {0, 0, 400, 100});
    auto* picture = Box("picture", frame, {0, 0, 10, 10})->AddComponent<RatioFitter>();
    picture->SetRatio(2);
    picture->SetMode(RatioMode::FitInParent);
    RefreshLayout();
    EXPECT_EQ(picture->Object().Rect()->Size(), (Vector2{200, 100}));
    frame->Rect()->SetSize(0, 100);
    RefreshLayout();
    EXPECT_EQ(picture->Object().Rect()->Size(), (Vector2{100, 50}));
    picture->SetMode(RatioMode::CoverParent);
    RefreshLayout();
    EXPECT_EQ(picture->Object().Rect()->Size(), (Vector2{200, 100}));
}

}  // namespace
}  // namespace Engine
