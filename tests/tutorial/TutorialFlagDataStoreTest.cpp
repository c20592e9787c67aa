#include "tutorial/TutorialFlagDataStore.h"

#include "app/samples/PageTest.h"
#include "data/analytics/AnalyticsMock.h"
#include "engine/io/Preferences.h"
#include "net/backend/IBackendUser.h"

namespace Tavrin::Omber::Tutorial {
namespace {

struct TutorialFlagDataStoreTest : PageTest {
    struct Told : Analytics::AnalyticsMock {
        std::vector<std::string> flags;
        void LogTutorialCompleted(const std::string& flag) override { flags.push_back(flag); }
    };

    // The server remembers nothing but what a test says that it does.
    TutorialFlagDataStoreTest() { store.SetTutorialFlag(TutorialFlagDataStore::SkipAllFlag, false); }

    void Say(const std::string& flags) { answers["/p/tutorial"] = R"({"tutorialFlags": )" + flags + "}"; }

    Told analytics;
    ServerTutorialFlagDataStoreTessel store{{std::shared_ptr<void>(), &stage.Services().user}, analytics};
};

TEST_F(TutorialFlagDataStoreTest, WhatIsSetCountsAtOnceAndOutlivesOlderAnswers) {
    store.SetTutorialFlag("first", true);
    store.SetTutorialFlag("second", true);
    EXPECT_TRUE(store.IsTutorialCompleted("first"));
    EXPECT_TRUE(store.IsTutorialCompleted("second"));
    EXPECT_FALSE(store.IsTutorialCompleted("third"));

    Say(R"(["first"])");  // each answer is older than what comes after it
    stage.Work.Add(store.Run());
    for (int frame = 0; frame < 30; ++frame) {
        Run(1);
        ASSERT_TRUE(store.IsTutorialCompleted("first")) << "in frame " << frame;
        if (analytics.flags.size() < 3) ASSERT_TRUE(store.IsTutorialCompleted("second")) << "in frame " << frame;
    }
    EXPECT_EQ(analytics.flags, (std::vector<std::string>{"_ALL_", "first", "second"}));
    EXPECT_FALSE(store.IsTutorialCompleted("second")) << "the server has the last word";
}

TEST_F(TutorialFlagDataStoreTest, WhatDoesNotReachTheServerStaysHere) {
    store.SetTutorialFlag("first", true);
    stage.Work.Add(store.Run());
    Run(30);  // no answer
    EXPECT_EQ(analytics.flags.size(), 2u);
    EXPECT_TRUE(store.IsTutorialCompleted("first"));

    answers["/p/tutorial"] = "{}";  // nor a list
    store.SetTutorialFlag("second", true);
    Run(30);
    EXPECT_TRUE(store.IsTutorialCompleted("first"));
    EXPECT_TRUE(store.IsTutorialCompleted("second"));
}

TEST_F(TutorialFlagDataStoreTest, OneFlagStandsForAllAndTakesAllAway) {
    store.SetTutorialFlag("first", true);
    store.SetTutorialFlag("first", true);
    store.SetTutorialFlag("first", false);
    EXPECT_TRUE(store.IsTutorialCompleted("first")) << "it was set twice";
    store.SkipAllTutorial();
    EXPECT_TRUE(store.IsTutorialCompleted("anything"));
    store.SetTutorialFlag("_ALL_", false);
    EXPECT_FALSE(store.IsTutorialCompleted("anything"));
    EXPECT_FALSE(store.IsTutorialCompleted("first"));
}

TEST_F(TutorialFlagDataStoreTest, MayGoWhileItsLastWordIsOnTheWay) {
    auto gone = std::make_unique<ServerTutorialFlagDataStoreTessel>(
        std::shared_ptr<Backend::IBackendUser>(std::shared_ptr<void>(), &stage.Services().user), analytics);
    gone->SetTutorialFlag("first", true);
    gone->SetTutorialFlag("second", true);
    Say(R"(["first"])");
    stage.Work.Add(gone->Run());
    stage.Work.Resume(0);
    gone.reset();
    Run(30);
    EXPECT_EQ(analytics.flags, std::vector<std::string>{"first"});
}

TEST_F(TutorialFlagDataStoreTest, AnAuthorsDeviceKeepsThemByItself) {
    PlayerPrefsTutorialFlagDataStore local(app.Part<Engine::Preferences>());
    local.SetTutorialFlag("first", true);
    EXPECT_TRUE(local.IsTutorialCompleted("first"));
    local.SetTutorialFlag("first", false);
    local.SkipAllTutorial();
    EXPECT_FALSE(local.IsTutorialCompleted("first"));
    EXPECT_TRUE(local.IsTutorialCompleted("_ALL_"));
}

}  // namespace
}  // namespace Tavrin::Omber::Tutorial
