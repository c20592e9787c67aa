/*
 * Checks in which order an Executor steps its routines and what happens when they wait, spawn,
 * throw or are dropped, also from inside their own step. Small routines write words into a shared
 * trace, and Witness adds a "~" entry when a body is destroyed, so the expected strings show both
 * the order of the steps and the lifetime of the frames. Step() performs one pass and returns what
 * it wrote.
 */
#include "async/executors/Executor.h"

#include <gtest/gtest.h>

#include <optional>
#include <string>

#include "async/executors/Defer.h"
#include "async/executors/Joinable.h"
#include "async/executors/RoutineFunction.h"

using namespace Tavrin::Tessel;

namespace {

std::string trace;
std::string Told() { return std::exchange(trace, {}); }

// Tells its end, which must come once.
struct Witness {
    std::string name;
    explicit Witness(std::string name) : name(std::move(name)) {}
    // A moved string need not be empty, so the name is exchanged for an empty one; otherwise the
    // source could tell an end of its own.
    Witness(Witness&& other) noexcept : name(std::exchange(other.name, {})) {}
    ~Witness() {
        if (!name.empty()) trace += "~" + name + " ";
    }
};

// Count("c", 1) writes "c0" in the first pass, then "c." and "~c" in the second; with 0 frames it
// is done in one pass.
Routine Count(std::string name, int frames) {
    const Witness witness(name);
    for (int i = 0; i < frames; ++i) {
        trace += name + std::to_string(i) + " ";
        co_yield NextFrame;
    }
    trace += name + ". ";
}

Routine Nest(std::string name, Routine inner) {
    const Witness witness(name);
    trace += name + "( ";
    co_yield std::move(inner);
    trace += name + ") ";
}

Routine Throw(std::string name) {
    const Witness witness(name);
    throw Engine::Exception(name);
    // Not reached, but it makes the function a coroutine, so the exception comes at the first
    // resume and not at the call.
    co_yield NextFrame;
}

struct ExecutorTest : testing::Test {
    Executor executor;
    ExecutorTest() { trace.clear(); }
    std::string Step(float delta = 0.1f) {
        try {
            executor.Resume(delta);
        } catch (const Engine::Exception& e) {
            // Marks the place at which the exception left the pass, behind whatever was written
            // before it.
            trace += "!" + e.Error()->Text() + " ";
        }
        return Told();
    }
};

TEST_F(ExecutorTest, NestedBodiesCostNoFrame) {
    auto coroutine = executor.Add(Nest("a", Nest("b", Count("c", 1))));
    executor.Add(Routine());
    EXPECT_EQ(Step(), "a( b( c0 ");
    // The empty routine added above doesn't count.
    EXPECT_EQ(executor.Count(), 1);
    EXPECT_EQ(Step(), "c. ~c b) ~b a) ~a ");
    EXPECT_TRUE(coroutine->Finished());
    EXPECT_TRUE(executor.Finished());
}

TEST_F(ExecutorTest, NewestRunsFirstAndLateOnesWait) {
    executor.Add(Count("a", 2));
    executor.Add([](Executor& executor) -> Routine {
        trace += "b ";
        executor.Add(Count("new", 0));
        co_return;
    }(executor));
    executor.Add(Count("c", 1));
    // A routine added during a pass waits for the next one, where it is the newest and so goes
    // first.
    EXPECT_EQ(Step(), "c0 b a0 ");
    EXPECT_EQ(Step(), "new. ~new c. ~c a1 ");
}

TEST_F(ExecutorTest, SpawnedOnesRunBehindTheirSpawner) {
    auto coroutine = executor.Add([]() -> Routine {
        co_yield Coroutine::Spawn(Count("a", 2));
        co_yield Coroutine::Spawn(Count("b", 1));
        trace += "main ";
    }());
    // Spawning doesn't suspend the body, so "main" comes before both. Of the two, the one spawned
    // last is stepped first, and the coroutine is finished when they are as well.
    EXPECT_EQ(Step(), "main b0 a0 ");
    EXPECT_FALSE(coroutine->Finished());
    EXPECT_EQ(Step(), "b. ~b a1 ");
    EXPECT_EQ(Step(), "a. ~a ");
    EXPECT_TRUE(executor.Empty());

    executor.Add(Nest("outer", []() -> Routine {
        const Witness witness("old");
        // The old body is destroyed before the new one starts, and whoever waits for it now waits
        // for the new one.
        co_yield Coroutine::Become(Count("new", 1));
    }()));
    EXPECT_EQ(Step(), "outer( ~old new0 ");
    EXPECT_EQ(Step(), "new. ~new outer) ~outer ");
}

TEST_F(ExecutorTest, JoinAndWaits) {
    Joinable joinable(Count("side", 1));
    executor.Add([](Joinable joinable) -> Routine {
        co_yield Coroutine::Spawn(joinable.Run());
        co_yield joinable.Join();
        trace += "joined ";
        co_yield joinable.Join();
        Executor inner;
        inner.Add(Count("inner", 1));
        co_yield inner.Join();
        trace += "done ";
    }(joinable));
    EXPECT_EQ(Step(), "side0 ");
    // The spawned routine ends after its spawner has had its turn, so "joined" comes one pass
    // later. Joining it a second time costs no pass.
    EXPECT_EQ(Step(), "side. ~side ");
    EXPECT_EQ(Step(), "joined inner0 ");
    EXPECT_EQ(Step(), "inner. ~inner done ");

    const struct {
        Routine routine;
        int steps;
    } waits[] = {
        {Coroutine::Sleep(0.5f), 4},
        {Coroutine::Sleep(0), 1},
        {executor.Join(), 1},
        {executor.TimedJoin(1), 1},
        {executor.JoinWhile([n = 0]() mutable { return ++n < 3; }), 3},
    };
    // Counts resumes of 0.2 until the wait is over. The first one starts a sleep without counting
    // its time, so 0.5 takes four: 0, 0.2, 0.4, 0.6. The executor is empty here, which ends both
    // joins at once, and the condition of the last one fails at its third call.
    for (auto& wait : waits) {
        Coroutine coroutine(std::move(const_cast<Routine&>(wait.routine)));
        int steps = 0;
        for (; !coroutine.Finished(); ++steps) coroutine.Resume(0.2f);
        EXPECT_EQ(steps, wait.steps) << &wait - waits;
    }
    executor.Add(Count("long", 9));
    Coroutine timed(executor.TimedJoin(0.3f));
    for (int i = 0; i < 3; ++i) timed.Resume(0.2f);
    EXPECT_TRUE(timed.Finished());
    // The timed join gave up after 0.4 seconds; what it waited for stays in the executor.
    EXPECT_EQ(executor.Count(), 1);
}

TEST_F(ExecutorTest, DeltaIsThatOfTheInnermostResume) {
    std::vector<float> seen;
    executor.Add([](std::vector<float>& seen) -> Routine {
        Coroutine faster([](std::vector<float>& seen) -> Routine {
            seen.push_back(Coroutine::Delta());
            co_return;
        }(seen));
        faster.Resume(0.5f);
        seen.push_back(Coroutine::Delta());
        co_return;
    }(seen));
    Step(0.25f);
    // The inner resume sets its own delta and gives back the outer one when it returns; outside of
    // any resume it is 0.
    EXPECT_EQ(seen, (std::vector<float>{0.5f, 0.25f}));
    EXPECT_EQ(Coroutine::Delta(), 0);
}

TEST_F(ExecutorTest, ExceptionEndsThePassAndItsBody) {
    executor.Add(Count("a", 1));
    executor.Add(Nest("b", Throw("x")));
    executor.Add(Count("c", 0));
    EXPECT_EQ(Step(), "c. ~c b( ~x !x ");
    // The pass broke off at b, so a had no turn and c, though finished, is still counted. In the
    // next pass b goes on behind its wait as if the inner body had ended normally.
    EXPECT_EQ(executor.Count(), 3);
    EXPECT_EQ(Step(), "b) ~b a0 ");
    EXPECT_EQ(executor.Count(), 1);
    EXPECT_EQ(Coroutine::Delta(), 0);
}

TEST_F(ExecutorTest, DroppedWhileWaiting) {
    executor.Add(Nest("a", Nest("b", Count("c", 5))));
    auto kept = executor.Add([]() -> Routine {
        const Defer defer([] { trace += "deferred "; });
        co_yield Coroutine::Spawn(Count("side", 5));
        co_yield NextFrame;
    }());
    executor.Add(Count("d", 5));
    EXPECT_EQ(Step(), "d0 side0 a( b( c0 ");
    EXPECT_TRUE(executor.Remove(*kept));
    // The body goes first, then what it has spawned.
    EXPECT_EQ(Told(), "deferred ~side ");
    EXPECT_FALSE(executor.Remove(*kept));
    EXPECT_TRUE(kept->Finished());
    executor.Clear();
    // Each routine is taken down from the innermost body outwards, the oldest routine first.
    EXPECT_EQ(Told(), "~c ~b ~a ~d ");
    EXPECT_EQ(Step(), "");
}

// A body lets go of itself in different ways; it runs on to its next wait.
TEST_F(ExecutorTest, DroppedFromInside) {
    std::optional<Executor> own;
    std::unique_ptr<Coroutine> single;
    const std::function<void()> ways[] = {
        [&] { own->Clear(); },
        [&] { own.reset(); },
        [&] {
            own->Clear();
            own->Add(Count("next", 0));
        },
    };
    const auto body = [](std::function<void()> drop) -> Routine {
        const Witness witness("body");
        // Puts the drop into the second resume, in the middle of a pass with another routine still
        // to be stepped.
        co_yield NextFrame;
        drop();
        trace += "on ";
        co_yield Count("inner", 1);
        trace += "never ";
    };
    for (const auto& way : ways) {
        own.emplace();
        own->Add(Count("late", 9));
        own->Add(Nest("outer", body(way)));
        own->Resume(0);
        Told();
        own->Resume(0);
        // The routine that isn't running ends at once. The running body gets as far as its next
        // wait, which still starts the inner routine, and is then taken down with everything
        // around it.
        EXPECT_EQ(Told(), "~late on inner0 ~inner ~body ~outer ");
        if (own) {
            own->Resume(0);
            // What was added after the clearing belongs to the executor's new content and runs
            // normally.
            EXPECT_EQ(Told(), &way == &ways[2] ? "next. ~next " : "");
        }
    }

    single = std::make_unique<Coroutine>(Nest("outer", body([&] { single.reset(); })));
    single->Resume(0);
    Told();
    single->Resume(0);
    EXPECT_EQ(Told(), "on inner0 ~inner ~body ~outer ");
    EXPECT_EQ(single, nullptr);
}

TEST_F(ExecutorTest, DroppedBySiblingAndThrownOutOf) {
    // The sibling uses what its spawner holds, up to its own end.
    executor.Add([](Executor& executor) -> Routine {
        const Witness witness("main");
        // Lives in the frame of the spawner. Its length is read after Clear(), so that frame has
        // to last until the spawned routine has ended, as the order "~side ~main" shows.
        const std::string text(40, 'x');
        co_yield Coroutine::Spawn([](Executor& executor, const std::string& text) -> Routine {
            const Witness witness("side");
            executor.Clear();
            trace += std::to_string(text.size()) + " ";
            throw Engine::Exception("gone");
            co_yield NextFrame;
        }(executor, text));
        co_yield NextFrame;
    }(executor));
    EXPECT_EQ(Step(), "40 ~side ~main !gone ");
    EXPECT_TRUE(executor.Empty());
    EXPECT_EQ(Step(), "");
}

TEST_F(ExecutorTest, ResumeFromInside) {
    executor.Add(Count("a", 3));
    executor.Add([](Executor& executor) -> Routine {
        executor.Add(Count("b", 0));
        // The nested pass leaves out the routine that is running and steps the others, b and a.
        // The outer pass then goes on to a, which thus gets two steps in one call.
        executor.Resume(0);
        trace += "| ";
        co_yield NextFrame;
    }(executor));
    EXPECT_EQ(Step(), "b. ~b a0 | a1 ");
    EXPECT_EQ(executor.Count(), 2);
}

TEST_F(ExecutorTest, CleanUpMayUseTheExecutor) {
    std::optional<Executor> own(std::in_place);
    const auto body = [](std::function<void()> end) -> Routine {
        const Defer defer(std::move(end));
        co_yield NextFrame;
    };
    // Runs during Clear(): a routine added by a clean-up is kept and not cleared along with the
    // rest.
    own->Add(body([&] { own->Add(Count("after", 0)); }));
    own->Resume(0);
    own->Clear();
    EXPECT_EQ(own->Count(), 1);
    // Destroys the executor in the middle of its own Clear().
    own->Add(body([&] { own.reset(); }));
    own->Resume(0);
    Told();
    own->Clear();
    EXPECT_FALSE(own);
}

TEST_F(ExecutorTest, ClosuresLiveAsLongAsTheirRoutines) {
    {
        // Witness can be moved but not copied, so copies of this function share one closure. A
        // lambda's routine reads its captures from that closure, which therefore has to stay until
        // the last routine using it is gone.
        const RoutineFunction<int> function = [witness = Witness("closure")](int frames) -> Routine {
            const Defer defer([&] { trace += "uses " + witness.name + " "; });
            while (frames-- > 0) co_yield NextFrame;
        };
        const RoutineFunction<> around = [function] { return function(1); };
        EXPECT_NE(function, RoutineFunction<int>());
        executor.Add(around());
        executor.Add(function(7));
    }
    EXPECT_EQ(Step(), "");
    // The shorter routine has ended, but the other one still uses the closure, so "~closure" is
    // missing until the clearing.
    EXPECT_EQ(Step(), "uses closure ");
    executor.Clear();
    EXPECT_EQ(Told(), "uses closure ~closure ");
}

TEST_F(ExecutorTest, DeferRunsTheLastFirst) {
    {
        Defer defer;
        defer.Add([] { trace += "a "; });
        // The exception is swallowed, and the action added before it still runs.
        defer.Add([] { throw Engine::Exception("broken"); });
        defer.Add([] { trace += "c "; });
    }
    EXPECT_EQ(Told(), "c a ");
}

}  // namespace
