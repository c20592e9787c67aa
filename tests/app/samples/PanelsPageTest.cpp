#include <gtest/gtest.h>

#include "app/samples/SamplePageTest.h"
#include "ui/shell/HintPanel.h"
#include "ui/shell/LoadingPanel.h"

using namespace Engine;

namespace {

// The page on which panels and dialogs come and go, with the game's own templates.
struct PanelsPage : SamplePageTest {
    PanelsPage() : SamplePageTest("pages/panels") { Run(0.1f); }

    void Tap(const char* button) {
        app.Tap(*page->FindChild(button));
        Run(0.5f);
    }
    void PressBack() {
        app.Press(InputKey::Back);
        Run(0.5f);
    }
    bool IsSeen(const char* name) {
        const SceneObject* object = app.Scenes().FindByName(name);
        return object && object->IsActive();
    }
};

TEST_F(PanelsPage, TheBackKeyClosesWhatIsOnTop) {
    Tap("Do/Come");
    Tap("Do/Ask");
    EXPECT_TRUE(IsSeen("SmallQuestion"));
    EXPECT_EQ(page->FindChild("Lent/Call"), nullptr) << "the question has it";
    PressBack();
    EXPECT_NE(page->FindChild("Lent/Call"), nullptr);
    EXPECT_TRUE(IsSeen("Page")) << "a no is answered by a warning over all";
    EXPECT_THROW(app.Tap(*page->FindChild("Do/Ask")), std::exception) << "which lies over the buttons";
    PressBack();
    EXPECT_TRUE(IsSeen("Page"));
    PressBack();
    EXPECT_FALSE(IsSeen("Page"));
    EXPECT_TRUE(app.Logged(LogLevel::Error).empty()) << app.Logged(LogLevel::Error).front();
}

TEST_F(PanelsPage, EverythingThatLiesOverAPageGoesAgain) {
    for (const char* button : {"Do/Hint", "Do/Wait", "Do/Walk"}) {
        Tap(button);
        Run(5);
    }
    EXPECT_FALSE(app.Scenes().Find<HintPanel>()->Object().IsActive());
    EXPECT_FALSE(IsSeen("Waiting"));
    EXPECT_EQ(app.Scenes().Find<Tavrin::Omber::GUI::ILoadingView>(), nullptr);
    Tap("Do/Tell");
    EXPECT_TRUE(IsSeen("MediumNotice"));
    executor.Clear();
    app.Frames(1);
    EXPECT_EQ(app.Scenes().FindByName("Dialogs"), nullptr);
    EXPECT_TRUE(app.Logged(LogLevel::Error).empty()) << app.Logged(LogLevel::Error).front();
    EXPECT_TRUE(app.Logged(LogLevel::Warning).empty()) << app.Logged(LogLevel::Warning).front();
}

}  // namespace
