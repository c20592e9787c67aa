#include <algorithm>

#include "app/Content.h"
#include "app/samples/SamplePages.h"
#include "engine/assets/Assets.h"
#include "engine/scene/PartOf.h"
#include "engine/scene/Templates.h"
#include "engine/testing/TestApp.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "tutorial/InGameTutorialUiView.h"
#include "tutorial/MetagameTutorialUiView.h"

namespace Tavrin::Omber::Tutorial {
namespace {

using namespace Engine;

// On the overlays as they are.
struct TutorialUiViewTest : testing::Test {
    TestApp app;
    SceneObject* page = nullptr;

    TutorialUiViewTest() {
        app.SetScreen(1920, 1080);
        OpenContent(app, "content", "build/content");
    }
    template <class View>
    View& Make(const char* name) {
        page = Instantiate(app.Part<Assets>().Load<Template>(name));
        app.Frames(1);
        View& view = *page->Get<View>();
        view.SetActive(true);
        return view;
    }
    Battle::InGameTutorialUiView& MakeBattle() { return Make<Battle::InGameTutorialUiView>("pages/lessons/battle"); }

    const RectTransform& Rect(const char* path) const { return PartOf<RectTransform>(*page, path); }
    bool IsShown(const char* path) const { return page->FindChild(path)->IsActive(); }
};

TransformMaskingInfo Region(float left, float bottom, float right, float top) {
    return {nullptr, Box3{{(left + right) / 2, (bottom + top) / 2, 0}, {(right - left) / 2, (top - bottom) / 2, 0}}};
}

TEST_F(TutorialUiViewTest, CoversAllAroundWhatIsMeant) {
    auto& view = MakeBattle();
    constexpr struct {
        int width, height;
        float pixels;  // for a unit
    } kScreens[] = {{1920, 1080, 1}, {2400, 1080, 1}, {960, 540, 0.5f}, {1440, 1080, 0.75f}};
    for (const auto& screen : kScreens) {
        SCOPED_TRACE(screen.width);
        app.SetScreen(screen.width, screen.height);
        app.Frames(2);
        const float k = screen.pixels, height = static_cast<float>(screen.height) / k;
        const float width = std::min(static_cast<float>(screen.width) / k, 1920.0f);  // of a fight, between two bars
        const float left = (static_cast<float>(screen.width) - width * k) / 2;
        view.SetUnmaskRegionToMatch({Region(left + 100 * k, 100 * k, left + 150 * k, 150 * k),
                                     Region(left + 300 * k, 50 * k, left + 400 * k, 90 * k)});
        app.Frames(2);
        EXPECT_NEAR(Rect("Mask/Covers/Left").Width(), 100, 0.1f);
        EXPECT_NEAR(Rect("Mask/Covers/Left").Height(), height, 0.1f);
        EXPECT_NEAR(Rect("Mask/Covers/Right").Width(), width - 400, 0.1f);
        EXPECT_NEAR(Rect("Mask/Covers/Bottom").Height(), 50, 0.1f);
        EXPECT_NEAR(Rect("Mask/Covers/Top").Height(), height - 150, 0.1f);
        for (const char* panel : {"Mask/Covers/Hole", "Mask/Covers/Top", "Mask/Covers/Bottom"}) {
            EXPECT_NEAR(Rect(panel).WorldCorners()[0].x, left + 100 * k, 0.1f) << panel;
            EXPECT_NEAR(Rect(panel).WorldCorners()[2].x, left + 400 * k, 0.1f) << panel;
        }
    }
}

TEST_F(TutorialUiViewTest, CoversNothingForWhatIsNotThere) {
    auto& view = MakeBattle();
    view.MaskAll();
    EXPECT_TRUE(IsShown("Mask/Covers/All"));
    view.SetUnmaskRegionToMatch({Region(100, 100, 150, 150)});
    EXPECT_FALSE(IsShown("Mask/Covers/All"));
    EXPECT_TRUE(IsShown("Mask/Covers/Left"));
    view.SetFingerIndicatorActive(true);
    view.MatchIndicatorPositionToMask();
    EXPECT_TRUE(IsShown("Finger"));
    view.SetUnmaskRegionToMatch(std::vector<TransformMaskingInfo>());
    view.MatchIndicatorPositionToMask();
    EXPECT_FALSE(IsShown("Finger")) << "it would point at what was shown before";
    for (const char* cover : {"All", "AllInvisible", "Left", "Right", "Top", "Bottom", "Hole"}) {
        EXPECT_FALSE(IsShown((std::string("Mask/Covers/") + cover).c_str())) << cover;
    }
}

TEST_F(TutorialUiViewTest, TextStandsBesideTheHighlightAndOnTheScreen) {
    auto& view = MakeBattle();
    view.SetText("Finders keepers!\nFollow the hand to the trials.");
    const Vector2 box = Rect("Text/Box").Size();
    ASSERT_GT(box.x, 400);
    const struct {
        const char* what;
        Vector2 min, max, middle;
    } places[] = {
        {"above", {900, 300}, {1000, 400}, {950, 400 + box.y / 2}},
        {"below what reaches the top", {900, 900}, {1000, 1080}, {950, 900 - box.y / 2}},
        {"in the left corner", {0, 300}, {100, 400}, {box.x / 2, 400 + box.y / 2}},
        {"in the right corner", {1800, 300}, {1920, 400}, {1920 - box.x / 2, 400 + box.y / 2}},
        {"over what fills the height", {900, 10}, {1000, 1000}, {950, 505}},
    };
    for (const auto& place : places) {
        view.SetUnmaskRegionCoordinate(place.min, place.max);
        view.MatchTextPositionToMask();
        app.Frames(2);
        EXPECT_NEAR(Rect("Text").AnchoredPosition().x, place.middle.x, 0.1f) << place.what;
        EXPECT_NEAR(Rect("Text").AnchoredPosition().y, place.middle.y, 0.1f) << place.what;
    }
}

TEST_F(TutorialUiViewTest, HandPointsFromWhereThereIsRoom) {
    auto& view = MakeBattle();
    const float hand = Rect("Finger").Width();
    view.SetUnmaskRegionCoordinate({hand + 1, 500}, {hand + 101, 600});
    view.MatchIndicatorPositionToMask();
    app.Frames(2);
    EXPECT_EQ(Rect("Finger").AnchoredPosition(), Vector2(hand + 1, 550));
    EXPECT_EQ(Rect("Finger/Image").LocalScale().x, 1);
    EXPECT_EQ(Rect("Tap").AnchoredPosition(), Vector2(hand + 51, 550));

    view.SetUnmaskRegionCoordinate({hand, 500}, {hand + 100, 600});  // its sleeve would end at the edge
    view.MatchIndicatorPositionToMask();
    app.Frames(2);
    EXPECT_EQ(Rect("Finger").AnchoredPosition(), Vector2(hand + 100 + hand, 550));
    EXPECT_EQ(Rect("Finger/Image").LocalScale().x, -1);
}

TEST_F(TutorialUiViewTest, PlacesKeepTheirDistanceFromTheMiddle) {
    app.SetScreen(2400, 1080);
    auto& view = Make<Metagame::MetagameTutorialUiView>("pages/lessons/menu");
    view.SetUnmaskRegionCoordinate({860, 440}, {1060, 640});
    view.SetTextPosition({960, 540});
    view.SetSlideFingerIndicatorPosition({960, 540});
    app.Frames(2);
    for (const char* part : {"Mask/Covers/Hole", "Text", "Slide"}) {
        EXPECT_EQ(Rect(part).AnchoredPosition(), Vector2(1200, 540)) << part;
    }
}

TEST_F(TutorialUiViewTest, FiguresAreConfirmed) {
    auto& view = MakeBattle();
    view.SetReviveFigureActive(false);
    int confirmed = 0;
    Connections connections;
    view.OnConfirmClicked.Connect(connections, [&] { ++confirmed; });
    app.Frames(20);
    app.Tap(*page->FindChild("Erasing/Confirm"));
    EXPECT_EQ(confirmed, 1);
}

TEST_F(TutorialUiViewTest, ListsStandStillWhileOneOfTheirCardsIsMeant) {
    auto& view = Make<Metagame::MetagameTutorialUiView>("pages/lessons/menu");
    SceneObject* const list = app.Load(R"({"name": "List", "rect": {"size": [400, 400]},
        "components": [{"type": "Canvas"}, {"type": "ScrollView", "content": "@Card"}],
        "children": [{"name": "Card", "rect": {"size": [400, 1200]}}]})");
    const auto& scroll = *list->Get<ScrollView>();
    Metagame::MetagameTutorialUiView::Locators locators;
    locators[static_cast<std::size_t>(Metagame::MaskingTarget::HeroSelectionPanelCard)] = [&](const std::string&) {
        return std::vector{list->FindChild("Card")->Rect()};
    };
    view.Initialize(std::move(locators), nullptr);
    view.SetUnmaskRegionToMatch(Metagame::MaskingTarget::HeroSelectionPanelCard, "32");
    EXPECT_FALSE(scroll.IsEnabled());
    view.SetActive(false);
    EXPECT_TRUE(scroll.IsEnabled());
}

// The sample page leads through it: she speaks, then the hand shows the trials.
TEST_F(TutorialUiViewTest, TouchesReachOnlyWhatIsUncovered) {
    page = Instantiate(app.Part<Assets>().Load<Template>("pages/lesson"));
    Tessel::Executor code;
    code.Add(FindSamplePage("pages/lesson")->run(app, *page));
    const auto run = [&] {
        for (int i = 0; i < 20; ++i) {
            app.Frames(1);
            code.Resume(1 / 60.0f);
        }
    };
    int pressed = 0;
    Connections connections;
    const SceneObject& trials = *page->FindChild("Page/Categories/Trials");
    PartOf<Button>(*page, "Page/Categories/Trials").Clicked.Connect(connections, [&] { ++pressed; });
    const auto tap = [&](const SceneObject& object) {  // whatever lies over it
        const auto corners = object.Rect()->WorldCorners();
        app.Tap(((corners[0] + corners[2]) * 0.5f).XY());
    };
    run();
    EXPECT_TRUE(IsShown("Lesson/Figure"));
    tap(trials);
    EXPECT_EQ(pressed, 0) << "all is covered";
    run();
    EXPECT_EQ(PartOf<Label>(*page, "Lesson/Text/Box/Label").Text(), "Finders keepers!\nFollow the hand to the trials.");
    tap(trials);
    EXPECT_EQ(pressed, 1);
    PartOf<Button>(*page, "Page/Categories/Regions").Clicked.Connect(connections, [&] { ++pressed; });
    tap(*page->FindChild("Page/Categories/Regions"));
    EXPECT_EQ(pressed, 1) << "beside the highlight";
}

}  // namespace
}  // namespace Tavrin::Omber::Tutorial
