#include "async/executors/Coroutine.h"
#include "engine/testing/TestApp.h"
#include "guild/common/GuildErrorCodeString.h"
#include "guild/common/RunLoopState.h"
#include "guild/common/Sentinel.h"

using namespace Tavrin::Omber::GUI::Guild;
using namespace Tavrin::Gyre;
using Tavrin::Tessel::NextFrame;
namespace Monad = Tavrin::Tessel::Monad;
namespace Net = Tavrin::Net;

namespace {

// What happens, in a word each.
struct GuildStateTest : testing::Test {
    Engine::TestApp app;
    std::string trace;
    std::shared_ptr<AbstractStateContext> context = std::make_shared<AbstractStateContext>();
    Engine::Signal<> touched;

    Intent Says(std::string word) {
        return IntentTool::Wrap(BlockTool::Make([this, word] { trace += word + " "; }));
    }
    Block Work(std::string word, int frames) {
        return [this, word, frames]() -> Routine {
            for (int i = 0; i < frames; ++i) co_yield NextFrame;
            trace += word + " ";
        };
    }
    std::string Run(std::function<void(RunLoopState&)> onTouch, int touchAt = 2) {
        const Intent state =
            RunLoopState::CreateIntent(context, {.registerUIEvents =
                                                     [this, onTouch](RunLoopState& state, Engine::Connections& events) {
                                                         touched.Connect(events, [&state, onTouch] { onTouch(state); });
                                                     },
                                                 .leaveState = [this] { return Says("left"); }});
        const auto job = IntentTool::RunAll(state);
        Tavrin::Tessel::Coroutine running(job->Do());
        for (int frame = 0; !running.Finished() && frame < 30; ++frame) {
            if (frame == touchAt) touched.Raise();
            try {
                running.Resume(0.1f);
            } catch (const Engine::Exception&) {  // is told to whoever steps the frames, too
            }
        }
        EXPECT_FALSE(touched.HasHandlers()) << "it listens no longer";
        return std::exchange(trace, {}) + (job->Error() ? "!" + job->Error()->Text() : "");
    }
};

TEST_F(GuildStateTest, EndsAsItWasTold) {
    EXPECT_EQ(Run([&](RunLoopState& state) {
                  state.SetNext(Says("first"));
                  state.SetNext(Says("second"));
                  state.Stop();
              }),
              "first ");
    EXPECT_EQ(Run([&](RunLoopState& state) {
                  state.SubmitCommand(Work("done", 3));
                  state.SubmitCommand(BlockTool::Make([&] { state.Stop(); }));
                  state.SubmitCommand(Work("never", 0));
              }),
              "done left ");
    EXPECT_EQ(Run([&](RunLoopState& state) {
                  state.SubmitQuestion(Work("answered", 3));
                  state.SubmitQuestion([this, &state]() -> Routine {
                      state.SetNext(Says("elsewhere"));
                      co_yield Work("never", 3)();
                  });
              }),
              "answered elsewhere ");
    EXPECT_EQ(Run([&](RunLoopState& state) {
                  state.SubmitCommand(Monad::Failed<None>(Engine::MakeError("broken")));
                  state.SubmitCommand(Work("never", 0));
              }),
              "!broken");
    EXPECT_EQ(Run([&](RunLoopState& state) {
                  state.SubmitCommand(BlockTool::Make([] { throw Engine::Exception("thrown"); }));
              }),
              "!thrown");
    EXPECT_EQ(Run([&](RunLoopState& state) {
                  state.SubmitCommand([]() -> Routine {
                      co_yield NextFrame;
                      throw Engine::Exception("thrown later");
                  });
              }),
              "!thrown later");
    EXPECT_EQ(Run([&](RunLoopState&) { context->Interrupt(); }), "left ");
    EXPECT_EQ(Run([&](RunLoopState&) { trace += "touched "; }), "left ") << "an interrupted context leaves at once";
}

struct Warnings : Tavrin::Omber::GUI::IWarningView {
    int shown = 0;
    Routine ShowPlainText(std::string) override {
        ++shown;
        return {};
    }
};

Engine::ErrorPtr Refusal(const std::string& code) {
    return std::make_shared<const Net::RequestException>(std::make_shared<const Net::RequestError>(code, ""));
}

TEST_F(GuildStateTest, AFailureIsShownOnce) {
    Warnings warnings;
    const auto run = [](const auto& monad) {
        Tavrin::Tessel::Coroutine running(monad->Do());
        for (int i = 0; !running.Finished() && i < 30; ++i) running.Resume(0.1f);
    };
    int attempts = 0;
    const auto ask = [&] {
        return ++attempts < 3 ? Monad::Failed<int>(Refusal("NETWORK_ERROR"))
                              : Monad::Failed<int>(Refusal("NO_PERMISSION"));
    };
    const auto asked = GuildErrorHandlerUtility::GeneralRetryErrorHandler(ask, warnings);
    run(asked);
    EXPECT_EQ(attempts, 3);
    EXPECT_EQ(warnings.shown, 3);
    ASSERT_TRUE(asked->Error());
    EXPECT_EQ(Net::NetErrorCode(*asked->Error()), "NO_PERMISSION");
    EXPECT_EQ(Sentinel::ShownException::Unwrap(asked->Error())->Code(), "NO_PERMISSION");

    const auto other = Sentinel::BypassError(asked, warnings, GuildErrorCodeString::GUILD_NOT_FOUND, [] { return 1; });
    const auto passed = Sentinel::BypassError(other, warnings, GuildErrorCodeString::NO_PERMISSION, [] { return 7; });
    attempts = 2;
    run(passed);
    EXPECT_FALSE(passed->Error());
    EXPECT_EQ(passed->Result(), 7);
    EXPECT_EQ(warnings.shown, 4) << "only by the innermost";
    EXPECT_TRUE(Net::IsNetworkError(Sentinel::ShownException::Wrap(Refusal("NETWORK_ERROR"))));
}

}  // namespace
