#include "async/monads/Monad.h"
#include "engine/core/Worker.h"

#include <gtest/gtest.h>

#include <atomic>
#include <string>
#include <thread>

#include "async/executors/Defer.h"
#include "async/executors/Executor.h"
#include "async/monads/ConcurrentMonad.h"
#include "async/monads/SelectMany.h"
#include "async/monads/ThreadedMonad.h"

using namespace Tavrin::Tessel;
using Engine::ErrorPtr;

namespace {

const ErrorPtr kBroken = Engine::MakeError("broken");
const ErrorPtr kOther = Engine::MakeError("other");

// Runs a job to its end and says what came of it: "frames: result" or "frames: !error", with a "*" for each exception
// that left a step.
template <class T>
std::string Outcome(const MonadPtr<T>& monad) {
    Coroutine coroutine([](MonadPtr<T> monad) -> Routine { co_yield monad->Do(); }(monad));
    std::string text;
    int frames = 0;
    for (; !coroutine.Finished() && frames < 100; ++frames) {
        try {
            coroutine.Resume(0.1f);
        } catch (const Engine::Exception&) {
            text += "*";
        }
    }
    text = std::to_string(frames - 1) + ": " + text;
    if (monad->Error()) return text + "!" + monad->Error()->Text();
    if constexpr (std::is_same_v<T, None>) {
        return text + "none";
    } else if constexpr (std::is_same_v<T, std::vector<int>>) {
        return text + testing::PrintToString(monad->Result());
    } else if constexpr (std::is_same_v<T, int>) {
        return text + std::to_string(monad->Result());
    } else {
        return text + ToString(monad->Result());
    }
}

// Takes some frames, then reports a number, or an error instead.
MonadPtr<int> After(int frames, int result, ErrorPtr error = nullptr) {
    return Monad::Do<int>([=](IReturn<int>& job) -> Routine {
        for (int i = 0; i < frames; ++i) co_yield NextFrame;
        job.Accept(result);
        if (error) job.Fail(error);
    });
}

// Throws, directly or in a body nested in the job's own.
MonadPtr<int> Throws(bool nested, bool acceptsLater = false) {
    return Monad::Do<int>([=](IReturn<int>& job) -> Routine {
        const auto thrower = [](int frames) -> Routine {
            while (frames-- > 0) co_yield NextFrame;
            throw Engine::Exception(kBroken);
        };
        if (!nested) throw Engine::Exception(kBroken);
        co_yield thrower(1);
        if (acceptsLater) job.Accept(4);
    });
}

TEST(Monads, Outcomes) {
    int calls = 0;
    const auto plusOne = [&](int n) {
        ++calls;
        return Monad::Of(n + 1);
    };
    const auto fails = [](int) -> int { throw Engine::Exception(kOther); };
    const struct {
        MonadPtr<int> monad;
        std::string outcome;
    } cases[] = {
        {Monad::Of(5), "0: 5"},
        {Monad::Failed<int>(kBroken), "0: !broken"},
        {Monad::Failed<int>(nullptr), "0: !failed without naming an error"},
        {After(2, 3), "2: 3"},
        {After(1, 3, kBroken), "1: !broken"},
        {Monad::Do<int>([](IReturn<int>& job) -> Routine {
             job.Fail(kBroken);
             job.Accept(3);
             co_return;
         }),
         "0: 3"},
        {Monad::Do<int>([](IReturn<int>& job) -> Routine {
             job.Fail(nullptr);
             co_return;
         }),
         "0: !failed without naming an error"},
        {Monad::Do<int>([](IReturn<int>&) { return Routine(); }), "0: 0"},
        {Monad::Of(2)->Then(plusOne), "0: 3"},
        {After(2, 1)->Then([](int n) { return After(1, n * 10); }), "3: 10"},
        {Monad::Failed<int>(kBroken)->Then(plusOne), "0: !broken"},
        {Monad::SelectMany(
             After(1, 2), [](int n) { return After(1, n * 10); }, [](int a, int b) { return a + b; }),
         "2: 22"},
        {Monad::Of(2)->Map(fails), "0: !other"},
        {Monad::Of(2)->Then([&](int n) { return Monad::Of(fails(n)); }), "0: !other"},
        {Monad::Failed<int>(kBroken)->Catch([](const ErrorPtr& e) { return Monad::Of(e == kBroken ? 7 : 0); }), "0: 7"},
        {After(1, 2)->Catch([](const ErrorPtr&) -> MonadPtr<int> { throw Engine::Exception(kOther); }), "1: 2"},
        {Monad::Failed<int>(kBroken)->Catch([](const ErrorPtr&) -> MonadPtr<int> { throw Engine::Exception(kOther); }),
         "1: *!other"},
        // An exception leaves the step, and is the error of the nearest job.
        {Throws(false), "1: *!broken"},
        {Throws(true), "2: *!broken"},
        {Throws(true, true), "2: *4"},
        {Throws(true)->Then(plusOne), "2: *!broken"},
        {Throws(true)->Catch([](const ErrorPtr&) { return Monad::Of(8); }), "2: *8"},
        {Monad::Do<int>([](IReturn<int>&) { return Throws(false)->Do(); }), "1: *!broken"},
    };
    for (const auto& [monad, outcome] : cases) EXPECT_EQ(Outcome(monad), outcome) << &monad - &cases[0].monad;
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(Outcome(Monad::Of(2)->Then([&](int n) { calls += n; })), "0: none");
    EXPECT_EQ(calls, 3);
}

TEST(Monads, YieldedGiveTheirResultOrEndTheBody) {
    std::string trace;
    std::vector<std::string> log;
    const Engine::Log::Listener listener([&](Engine::LogLevel, std::string_view line) { log.emplace_back(line); });
    // A body that uses a job, within another one.
    const auto use = [&](MonadPtr<int> monad) -> Routine {
        const Defer defer([&] { trace += "~"; });
        const int result = co_yield std::move(monad);
        trace += std::to_string(result);
    };
    const auto outer = [&](MonadPtr<int> monad) -> Routine {
        co_yield use(std::move(monad));
        trace += ".";
    };
    const auto run = [&](Routine routine) {
        Coroutine coroutine(std::move(routine));
        while (!coroutine.Finished()) {
            try {
                coroutine.Resume(0);
            } catch (const Engine::Exception&) {
                trace += "*";
            }
            if (!coroutine.Finished()) trace += "|";
        }
        return std::exchange(trace, {});
    };
    EXPECT_EQ(run(outer(Monad::Of(3))), "3~.");
    EXPECT_EQ(run(outer(After(2, 4))), "||4~.");
    EXPECT_TRUE(log.empty());

    // Without a job above, the log has the error.
    EXPECT_EQ(run(outer(Monad::Failed<int>(kBroken))), "~.");
    EXPECT_EQ(run(outer(After(1, 4, kOther))), "|~.");
    EXPECT_EQ(run(outer(Throws(false))), "*|~.");
    EXPECT_EQ(log, (std::vector<std::string>{"a routine has ended: broken", "a routine has ended: other",
                                             "a routine has ended: broken"}));
    log.clear();

    // Each job fails by the one that it waits for.
    const auto job = Monad::Do<None>([&](IReturn<None>&) -> Routine { co_yield outer(After(1, 4, kBroken)); });
    const auto last = Monad::Do<None>([&](IReturn<None>& result) -> Routine {
        co_yield job;
        trace += "never";
        result.Accept({});
    });
    EXPECT_EQ(run(last->Do()), "|~.");
    EXPECT_EQ(last->Error(), kBroken);
    EXPECT_TRUE(log.empty());
}

TEST(Monads, EachRunStartsAnew) {
    int runs = 0;
    const auto monad = Monad::Do<int>([&](IReturn<int>& job) -> Routine {
        if (++runs == 1) job.Fail(kBroken);
        co_return;
    });
    const auto all = Monad::WhenAll(std::vector{monad, Monad::Of(1)});
    EXPECT_EQ(Outcome(all), "0: !broken");
    EXPECT_EQ(Outcome(all), "0: { 0, 1 }");
    EXPECT_EQ(runs, 2);
}

TEST(Monads, SideBySide) {
    EXPECT_EQ(Outcome(Monad::WhenAll(std::vector<MonadPtr<int>>())), "0: {}");
    EXPECT_EQ(Outcome(Monad::WhenAll(std::vector{After(3, 1), After(1, 2), Monad::Of(3)})), "3: { 1, 2, 3 }");
    EXPECT_EQ(Outcome(Monad::WhenAll(After(3, 1), Monad::Of(std::string("x")))), "3: (1, x)");
    EXPECT_EQ(Outcome(Monad::WhenAll(After(2, 1, kBroken), After(2, 2, kOther), After(5, 3))), "2: !broken");
    EXPECT_EQ(Outcome(Monad::WhenAll(After(5, 1), Throws(true))), "2: *!broken");
}

TEST(Monads, HashesOfTuples) {
    using namespace Tavrin::Tessel;
    const auto join = [](std::uint32_t a, std::uint32_t b) { return a * 33 ^ b; };
    EXPECT_EQ(GetHashCode(Tuple(7)), 7);
    EXPECT_EQ(GetHashCode(Tuple(1, 2, 3)), join(join(1, 2), 3));
    EXPECT_EQ(GetHashCode(Tuple(1, 2, 3, 4, 5, 6, 7)), join(join(join(1, 2), join(3, 4)), join(join(5, 6), 7)));
}

TEST(Monads, FailureDropsTheOthers) {
    struct Witness {
        int* ends;
        ~Witness() { ++*ends; }
    };
    int ends = 0;
    const auto endless = Monad::Do<int>([&](IReturn<int>&) -> Routine {
        const Witness witness{&ends};
        for (;;) co_yield NextFrame;
    });
    EXPECT_EQ(Outcome(Monad::WhenAll(endless, After(1, 0, kBroken), endless)), "1: !broken");
    EXPECT_EQ(ends, 2);
    {
        Executor executor;
        executor.Add(Monad::WhenAll(endless, endless)->Do());  // the routine keeps its job
        executor.Resume(0);
    }
    EXPECT_EQ(ends, 4);
}

template <class T>
void RunToEnd(const MonadPtr<T>& monad) {
    Coroutine coroutine(monad->Do());
    while (!coroutine.Finished()) {
        coroutine.Resume(0);
        std::this_thread::yield();
    }
}

TEST(Monads, Threads) {
    const auto main = std::this_thread::get_id();
    const MonadPtr<bool> elsewhere =
        std::make_shared<ThreadedMonad<bool>>([=] { return std::this_thread::get_id() != main; });
    RunToEnd(elsewhere);
    EXPECT_TRUE(elsewhere->Result());
    const MonadPtr<int> fails = std::make_shared<ThreadedMonad<int>>([]() -> int { throw Engine::Exception(kBroken); });
    RunToEnd(fails);
    EXPECT_EQ(fails->Error(), kBroken);

    // Dropped: asked to stop, and its result reaches nobody.
    std::atomic<bool> started = false, stopped = false;
    const MonadPtr<int> dropped = std::make_shared<ThreadedMonad<int>>([&](const std::stop_token& stop) {
        started = true;
        while (!stop.stop_requested()) std::this_thread::yield();
        stopped = true;
        return 3;
    });
    {
        Coroutine coroutine(dropped->Do());
        while (!started) coroutine.Resume(0);
        EXPECT_FALSE(coroutine.Finished());
    }
    Engine::Worker::JoinAll();
    EXPECT_TRUE(stopped);
    EXPECT_EQ(dropped->Result(), 0);
}

}  // namespace
