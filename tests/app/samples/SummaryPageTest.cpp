#include <gtest/gtest.h>

#include "app/samples/SamplePageTest.h"
#include "engine/scene/PartOf.h"
#include "engine/ui/Label.h"

using namespace Engine;

namespace {

// The table at which a quest ends, with seven things on it.
struct SummaryPage : SamplePageTest {
    SummaryPage() : SamplePageTest("pages/summary") {}

    // So many pixels in each frame.
    void Swipe(Vector2 from, float step, int frames) {
        app.PointerDown(from.x, from.y);
        Run(0.01f);
        for (int i = 1; i <= frames; ++i) {
            from.x += step;
            app.PointerMove(from.x, from.y);
            if (i == frames) app.PointerUp(from.x, from.y);
            Run(0.01f);
        }
        Run(2);
    }
    float PageX() const { return page->FindChild("Stage/Front/Page")->Transform().LocalPosition().x; }
    float RowX() const { return page->FindChild("Stage/Front/Page/Found/Row")->Transform().LocalPosition().x; }
    std::string Text(const char* label) const { return Engine::PartOf<Label>(*page, label).Text(); }
};

TEST_F(SummaryPage, CountsAllUpAndTurnsToWhatWasFound) {
    Run(3);
    EXPECT_EQ(PageX(), 0);
    EXPECT_EQ(Text("Stage/Player/First/Exp/Gain"), "+320");
    EXPECT_EQ(Text("Stage/Player/Second/Coins/Well/Label"), "+450");
    EXPECT_TRUE(page->FindChild("Stage/Front/Page/Gold/Learned/Light")->IsActive()) << "she has reached level 18";
    EXPECT_FALSE(page->FindChild("Stage/Front/Page/White/Learned/Light")->IsActive());
    EXPECT_FALSE(page->FindChild("Stage/Player/Onward")->IsActive());
    Run(6);
    EXPECT_EQ(PageX(), -1979);
    EXPECT_EQ(RowX(), -753 - 2 * 300) << "the last five of seven";
    EXPECT_TRUE(page->FindChild("Stage/Player/Onward")->IsActive());
    EXPECT_TRUE(app.Logged(LogLevel::Error).empty()) << app.Logged(LogLevel::Error).front();
}

TEST_F(SummaryPage, IsSwiped) {
    constexpr Vector2 kGarden{900, 800}, kTable{900, 340};
    Run(9);
    Swipe(kTable, 4, 30);
    EXPECT_NEAR(RowX(), -753 - 300, 1) << "a whole item further";
    Swipe(kTable, 60, 10);
    EXPECT_NEAR(RowX(), -753, 1);
    Swipe(kTable, -90, 8);
    EXPECT_NEAR(RowX(), -753 - 2 * 300, 1);
    EXPECT_EQ(PageX(), -1979) << "that was the things alone";

    Swipe(kGarden, 5, 20);
    EXPECT_NEAR(PageX(), -1979, 1) << "not far enough";
    Swipe(kGarden, 60, 8);
    EXPECT_NEAR(PageX(), 0, 1);
    Swipe(kTable, -60, 8);
    EXPECT_NEAR(PageX(), -1979, 1) << "nothing lies there on the first page";
}

}  // namespace
