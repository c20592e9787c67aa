#include <gtest/gtest.h>

#include "app/Game.h"
#include "engine/core/Error.h"
#include "engine/testing/TestApp.h"
#include "engine/text/Localization.h"
#include "engine/ui/Input.h"

using namespace Engine;

namespace {

TEST(GameTest, TitleAndHomeLeadToEachOther) {
    TestApp app;
    app.SetScreen(1280, 720);
    Tavrin::Omber::OpenContent(app, "content", "build/content");
    Tavrin::Omber::Game game(app);
    app.Run(1);
    SceneObject* title = app.Scenes().FindByName("Title");
    ASSERT_NE(title, nullptr);
    EXPECT_EQ(app.Sounds(), (std::vector<std::string>{"evening", "music_ui_title"}));

    app.Tap(*title->FindChild("Begin"));
    app.Run(1);
    EXPECT_EQ(app.Scenes().FindByName("Title"), nullptr);
    SceneObject* home = app.Scenes().FindByName("Home");
    ASSERT_NE(home, nullptr);
    EXPECT_EQ(app.Sounds(), (std::vector<std::string>{"evening", "music_ui_title", "press", "music_ui_menu"}))
        << "the evening goes on";
    app.Tap(*home->FindChild("SubPages/Mail"));
    app.Tap(*home->FindChild("FunctionBar/Ball"));
    app.Run(1);
    EXPECT_NE(app.Scenes().FindByName("Title"), nullptr);

    app.Press(InputKey::Back);
    app.Run(0.1f);
    EXPECT_TRUE(app.IsQuitting());
    EXPECT_TRUE(app.Logged(LogLevel::Error).empty()) << app.Logged(LogLevel::Error).front();
}

TEST(GameTest, APageStartsAloneWithItsCode) {
    TestApp app;
    Tavrin::Omber::OpenContent(app, "content", "build/content");
    Tavrin::Omber::Game game(app, "widgets");
    app.Run(1);
    app.Tap(FindObject("Widgets/Settings/Rows/Language"));
    app.Tap(FindObject("Cover/List/Option#4"));
    EXPECT_EQ(app.Part<Localization>().Language(), "Chinese (Simplified)");
    app.Press(InputKey::Back);
    app.Run(0.1f);
    EXPECT_TRUE(app.IsQuitting());
    EXPECT_THROW(Tavrin::Omber::Game(app, "nowhere"), Exception);
}

}  // namespace
