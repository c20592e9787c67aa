// Routines of components, and how they end when the component does.

#include <gtest/gtest.h>

#include "async/composable/CoroutineExecuter.h"
#include "async/executors/Defer.h"
#include "async/executors/FrameExecutor.h"
#include "engine/testing/TestApp.h"

using namespace Engine;
using namespace Tavrin::Tessel;

namespace {

std::string trace;
std::string Told() { return std::exchange(trace, {}); }

struct Label : Component {
    std::string text = "label";
};

// Owns two executors bound to itself and steps both from OnUpdate(). The static count tells
// whether a panel is really gone or still held by a routine; it outlasts a test, so each test has
// to leave it at zero or start from there.
struct Panel : Component {
    static inline int alive = 0;
    Executor executor{*this};
    Dravel::CoroutineExecuter motions{*this};
    Label* label = nullptr;

    Panel() { ++alive; }
    ~Panel() override { --alive; }
    // The label sits on a child object, so that a routine reading it during its clean-up shows
    // that the children are still there.
    void OnCreate() override { label = SceneObject::Create("child", &Object())->AddComponent<Label>(); }
    void OnUpdate() override {
        executor.Resume(Clock().Delta());
        motions.Update();
    }
    void OnDestroy() override { trace += "destroy "; }

    Routine Show() {
        const Defer defer([this] { trace += Name() + " hides " + label->text + " "; });
        for (;;) co_yield NextFrame;
    }
    // Runs on when the panel is destroyed, if its executor does.
    Routine Leave() const {
        // Takes four resumes: three that end in a wait and one that runs past the loop.
        for (int i = 0; i < 3; ++i) co_yield NextFrame;
        trace += Name() + " left " + label->text + " ";
    }
};

struct ComponentRoutines : testing::Test {
    TestApp app;
    ComponentRoutines() { trace.clear(); }
    Panel* Add() { return app.Create("panel")->AddComponent<Panel>(); }
};

TEST_F(ComponentRoutines, CleanUpWhileAllIsStillThere) {
    Panel* panel = Add();
    panel->executor.Add(panel->Show());
    panel->motions.Run(panel->Show());
    app.Frames(2);
    Destroy(&panel->Object());
    // Destroy() takes effect in the next frame. There OnDestroy() comes first, then the clean-up
    // of both routines, while name and label can still be read.
    EXPECT_EQ(Told(), "");
    app.Frames(1);
    EXPECT_EQ(Told(), "destroy panel hides label panel hides label ");
    EXPECT_EQ(Panel::alive, 0);
}

TEST_F(ComponentRoutines, OfItsOwnExecutorKeepNoComponent) {
    app.Scenes().AddSource([](std::string_view) {
        return [] {
            Panel* panel = SceneObject::Create("panel")->AddComponent<Panel>();
            panel->executor.Add(panel->Leave());
            panel->motions.Run(panel->Leave());
        };
    });
    // Two frames are too few for Leave() to end, so every change of level meets unfinished
    // routines. If they held their panel, it would hold its executors and these the routines, in a
    // ring, and the count would grow with each level.
    for (int i = 0; i < 20; ++i) {
        app.Scenes().LoadScene("level");
        app.Frames(2);
        EXPECT_EQ(Panel::alive, 1);
    }
}

TEST_F(ComponentRoutines, OfAnotherExecutorHoldTheirComponentFromTheStart) {
    Executor other;
    Panel* panel = Add();
    other.Add(panel->Leave());
    Destroy(&panel->Object());
    for (int i = 0; i < 4; ++i) {
        app.Frames(1);
        // Checked before the resume: the fourth one ends the routine and with it the hold on the
        // panel.
        EXPECT_EQ(Panel::alive, 1);
        other.Resume(0);
    }
    EXPECT_EQ(Told(), "destroy panel left label ");

    // The panel's own executors have ended for good.
    panel->executor.Add(panel->Leave());
    panel->motions.Run(panel->Leave());
    // Neither executor took in the new routine. The panel can still be used here because it goes
    // in the next frame, as the last check shows.
    EXPECT_TRUE(panel->executor.Finished() && panel->motions.Finished());
    app.Frames(1);
    EXPECT_EQ(Panel::alive, 0);
}

TEST_F(ComponentRoutines, AFrameExecutorStepsItselfThroughAllScenes) {
    app.Scenes().AddSource([](std::string_view) { return [] {}; });
    FrameExecutor& frames = FrameExecutor::Create();
    float seconds = 0;
    frames.Add([](float& seconds) -> Routine {
        // The comma puts the addition after the wait, so the first resume, with 0.5, adds nothing.
        // The second adds 0.25, and Resume(8) adds the frame's 0.25 again instead of 8, which
        // makes 0.5.
        for (;;) co_yield NextFrame, seconds += Coroutine::Delta();
    }(seconds));
    app.Step(0.5f);
    app.Scenes().LoadScene("level");
    app.Step(0.25f);
    frames.Resume(8);
    EXPECT_EQ(seconds, 0.5f) << "by the frame's time";
    EXPECT_FALSE(frames.Finished());
}

TEST(HeldComponents, GoBeforeThePartsThatTheyUse) {
    struct Lamp : AppPart {
        explicit Lamp(App&) { trace += "on "; }
        ~Lamp() override { trace += "off "; }
    };
    struct Reader : Component {
        ~Reader() override { trace += "gone "; }
        Routine Read() { co_yield NextFrame; }
    };
    trace.clear();
    Executor executor;
    {
        TestApp app;
        executor.Add(app.Create("reader")->AddComponent<Reader>()->Read());
        // Created after the reader, and the routine holding the reader sits in an executor that
        // outlives the app. Even so the component must go before the part.
        app.Part<Lamp>();
    }
    EXPECT_EQ(Told(), "on gone off ");
}

}  // namespace
