#include "async/intents/Intent.h"

#include <gtest/gtest.h>

#include <string>

#include "async/executors/Executor.h"
#include "async/intents/CommandQueue.h"

using namespace Tavrin::Gyre;
using Tavrin::Tessel::NextFrame;

namespace {

std::string trace;
std::string Told() { return std::exchange(trace, {}); }

Block Tells(std::string name, int frames = 0) {
    return [=]() -> Routine {
        trace += name;
        for (int i = 0; i < frames; ++i) co_yield NextFrame;
        trace += "." + name + " ";
    };
}

Intent Step(std::string name, Intent next, int frames = 0) {
    return Intent([=](IReturn<Intent>& result) -> Routine {
        co_yield Tells(name, frames)();
        result.Accept(next);
    });
}

Intent Fails(std::string text) {
    return Intent([=](IReturn<Intent>& result) -> Routine {
        result.Fail(Engine::MakeError(text));
        co_return;
    });
}

// Runs a job to its end; "|" stands for each frame between.
template <class T>
std::string TellRun(const MonadPtr<T>& monad) {
    Tavrin::Tessel::Coroutine coroutine(monad->Do());
    for (int frame = 0; !coroutine.Finished() && frame < 50; ++frame) {
        if (frame > 0) trace += "|";
        try {
            coroutine.Resume(0.1f);
        } catch (const std::exception&) {
            trace += "*";
        }
    }
    return Told() + (monad->Error() ? "!" + monad->Error()->Text() : "");
}

struct IntentTest : testing::Test {
    IntentTest() { trace.clear(); }
};

TEST_F(IntentTest, Chains) {
    const Intent end = IntentTool::End();
    const Intent last = Step("L", end);
    const Intent throws([](IReturn<Intent>&) -> Routine { throw Engine::Exception("thrown"); });
    const struct {
        MonadPtr<Intent> chain;
        std::string told;
        Intent result;
    } cases[] = {
        {IntentTool::Run(end), "", end},
        {IntentTool::Run(Step("a", last, 1)), "a|.a L.L ", end},
        {IntentTool::Run(Step("a", IntentTool::MakeExit(last))), "a.a ", last},
        {IntentTool::Run(Step("a", Fails("no"))), "a.a !no", {}},
        {IntentTool::Run(Step("a", throws)), "a.a *|!thrown", {}},
        {IntentTool::Run(IntentTool::Wrap(Tells("b", 1))), "b|.b ", end},
        {IntentTool::Run(IntentTool::Prepend(end, Tells("b"))), "b.b ", end},
        {IntentTool::Run(IntentTool::Prepend(last, Tells("b", 1))), "b|.b L.L ", end},
        // The block is the newer one, and steps first.
        {IntentTool::Run(IntentTool::Combine(Step("a", last, 1), Tells("b", 2))), "ba|.a |.b L.L ", end},
        {IntentTool::Run(IntentTool::CombineNext(Step("a", end), Tells("b", 1))), "a.a b|.b ", end},
        {IntentTool::Run(IntentTool::Combine(Step("a", last), Tells("b"), Tells("c"))), "b.b a.a c.c L.L ", end},
        {IntentTool::Run(IntentTool::ToIntent(last, Tells("b", 1))), "b|.b L.L ", end},
        {IntentTool::Run(IntentTool::Prepend(Step("a", last), Step("b", Step("c", end)))), "b.b c.c a.a L.L ", end},
        {IntentTool::Run(IntentTool::Combine(Step("a", last), Step("b", end, 1))), "ba.a L.L |.b ", end},
        {IntentTool::Run(IntentTool::AsIntent(IntentTool::Run(Step("a", IntentTool::MakeExit(last))))), "a.a L.L ",
         end},
    };
    for (const auto& [chain, told, result] : cases) {
        EXPECT_EQ(TellRun(chain), told);
        EXPECT_EQ(chain->Result(), result) << told;
    }
}

TEST_F(IntentTest, RunAllGoesOnWhereAChainIsLeft) {
    EXPECT_EQ(IntentTool::RunAll(IntentTool::End()), Tavrin::Tessel::Monad::NoneMonad());
    const Intent second = Step("b", Step("c", IntentTool::End()));
    EXPECT_EQ(TellRun(IntentTool::RunAll(Step("a", IntentTool::MakeExit(second), 1))), "a|.a b.b c.c ");
    EXPECT_EQ(TellRun(IntentTool::RunAll(Step("a", IntentTool::MakeExit(Fails("no"))))), "a.a !no");
}

TEST_F(IntentTest, MissingStep) {
    struct Presenter {
        Routine Enter(IReturn<Intent>&) { return {}; }
    };
    const Intent nameless(std::bind_front(&Presenter::Enter, std::make_shared<Presenter>()));
    const std::string told = TellRun(IntentTool::Run(nameless));
    EXPECT_TRUE(told.starts_with("*|!A null intent returned from an intent: ")) << told;
    EXPECT_NE(told.find("Presenter"), std::string::npos) << told;
    EXPECT_THROW((void)IntentTool::Run({}), Engine::Exception);
    EXPECT_THROW((void)IntentTool::MakeExit({}), Engine::Exception);
}

TEST_F(IntentTest, JoinedBlocks) {
    const struct {
        Block block;
        std::string told;
    } cases[] = {
        {BlockTool::Append(nullptr, Tells("b")), "b.b "},
        {BlockTool::Append(Tells("a", 1), Tells("b")), "a|.a b.b "},
        {BlockTool::Combine(nullptr, Tells("b")), "b.b "},
        {BlockTool::Combine(Tells("a", 1), Tells("b", 2)), "ab|.a |.b "},
        {BlockTool::Combine(nullptr, Tells("b", 1), Tells("c", 1)), "bc|.b .c "},
        {BlockTool::Combine(Tells("a"), Tells("b"), Tells("c"), Tells("d", 1)), "a.a b.b c.c d|.d "},
        {BlockTool::Make([] { trace += "made "; }), "made "},
    };
    for (const auto& [block, told] : cases) {
        EXPECT_EQ(Told(), "");
        EXPECT_EQ(TellRun(Tavrin::Tessel::Monad::Do<None>([block](IReturn<None>&) { return block(); })), told);
    }
}

TEST_F(IntentTest, QueueRunsOneBlockAtATime) {
    CommandQueue queue;
    Tavrin::Tessel::Executor executor;
    const auto step = [&] {
        try {
            executor.Resume(0.1f);
        } catch (const Engine::Exception& e) {
            trace += "!" + e.Error()->Text() + " ";
        }
        return Told();
    };
    queue.Stop();  // void before the start
    queue.Enqueue(Tells("a"));
    queue.Enqueue(Tells("b", 1));
    queue.Enqueue(Tells("c"));
    executor.Add(queue.Start());
    EXPECT_EQ(step(), "a.a b");
    EXPECT_TRUE(queue.Running());
    executor.Add(queue.Start());
    EXPECT_EQ(step(), "!Cannot start command queue while running ");
    queue.Stop();
    EXPECT_EQ(step(), ".b ");
    EXPECT_FALSE(queue.Running());
    EXPECT_FALSE(queue.Empty());
    EXPECT_TRUE(executor.Empty());

    executor.Add(queue.Start());
    EXPECT_EQ(step(), "c.c ");
    EXPECT_TRUE(queue.Empty());
    // An exception of a block's routine ends that block alone; one from making the routine ends the start.
    queue.Enqueue([]() -> Routine {
        throw Engine::Exception("broken");
        co_return;
    });
    queue.Enqueue([]() -> Routine { throw Engine::Exception("never made"); });
    queue.Enqueue(Tells("d", 1));
    EXPECT_EQ(step(), "!broken ");
    EXPECT_TRUE(queue.Running());
    EXPECT_EQ(step(), "!never made ");
    EXPECT_FALSE(queue.Running());
    EXPECT_EQ(step(), "");
    executor.Add(queue.Start());
    EXPECT_EQ(step(), "d");
    EXPECT_FALSE(queue.Empty());
    queue.Clear();
    EXPECT_TRUE(queue.Empty());
    executor.Clear();
    EXPECT_FALSE(queue.Running());
}

TEST_F(IntentTest, CommandMayDestroyItsQueue) {
    struct Presenter {
        CommandQueue queue;
        Tavrin::Tessel::Executor executor;
    };
    auto presenter = std::make_unique<Presenter>();
    presenter->queue.Enqueue(BlockTool::Make([&] { presenter.reset(); }));
    presenter->queue.Enqueue(Tells("never"));
    presenter->executor.Add(presenter->queue.Start());
    presenter->executor.Resume(0);
    EXPECT_EQ(presenter, nullptr);

    // The same on somebody else's executor.
    Tavrin::Tessel::Executor executor;
    presenter = std::make_unique<Presenter>();
    presenter->queue.Enqueue(Tells("a", 1));
    executor.Add(presenter->queue.Start());
    executor.Resume(0);
    presenter.reset();
    executor.Resume(0);
    EXPECT_TRUE(executor.Empty());
    EXPECT_EQ(Told(), "a.a ");
}

}  // namespace
