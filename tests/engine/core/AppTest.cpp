#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/testing/TestApp.h"

using namespace Engine;
using testing::ElementsAre;

namespace {

TEST(App, LiveFrameIsShortButTheWorldGoesOn) {
    TestApp app;
    app.LiveFrame(5);
    EXPECT_FLOAT_EQ(app.Clock().Delta(), 0.1f);
    EXPECT_FLOAT_EQ(app.Clock().Time(), 10.1f);
    EXPECT_DOUBLE_EQ(app.Clock().RealTime(), 15);
    app.Step(5);
    EXPECT_EQ(app.Clock().Delta(), 5);
}

TEST(App, QuitFinishesTheFrameAndTellsEverybody) {
    static std::string told;
    struct Listener : Component {
        void OnPause(bool paused) override { told += paused ? "pause " : "resume "; }
        void OnQuit() override { told += "quit "; }
        void OnDestroy() override { told += "destroy "; }
    };
    told.clear();
    {
        TestApp app;
        app.Create("listener")->AddComponent<Listener>();
        app.At(Phase::Update, 0, [&] { app.Quit(); });
        app.At(Phase::End, 0, [] { told += "end "; });
        app.RunLive();
        app.Pause(true);
        app.Pause(false);
    }
    EXPECT_EQ(told, "end pause resume quit destroy ");
}

TEST(Desktop, OpensOnlyPages) {
    TestApp app;
    auto& browser = app.Part<Browser>();
    for (const char* url :
         {"https://a.example/x?key=1", "HTTP://a.example", "market://details?id=a", "file:///etc/passwd",
          "javascript:alert(1)", "https", "-h", "", "ftp://a.example/?token=secret"}) {
        browser.OpenUrl(url);
    }
    EXPECT_THAT(app.Opened(), ElementsAre("https://a.example/x?key=1", "HTTP://a.example", "market://details?id=a"));
    EXPECT_EQ(app.Logged(LogLevel::Warning).size(), 6u);
    EXPECT_THAT(app.Logged(LogLevel::Warning).back(), testing::Not(testing::HasSubstr("secret")));

    app.Part<Clipboard>().SetText("soup");
    EXPECT_EQ(app.Clipboard(), "soup");
}

}  // namespace
