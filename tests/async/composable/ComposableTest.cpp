/*
 * Checks the composable coroutines and what steps them: a CoroutineExecuter by hand, then
 * ExecuterTable and ExecuterUpdater through the frames of a TestApp. Routines write letters into
 * one shared trace, and the tests compare that trace after each batch of updates, so the order
 * within an update is checked as well as the result. Told() empties the trace, hence a call whose
 * result is ignored discards the steps up to there.
 */
#include <gtest/gtest.h>

#include <optional>
#include <string>

#include "async/composable/ExecuterTable.h"
#include "async/composable/ExecuterUpdater.h"
#include "async/executors/Coroutine.h"
#include "async/executors/Defer.h"
#include "async/monads/Monad.h"
#include "engine/testing/TestApp.h"

using namespace Dravel;
using Predefined::LogicCoroutine;
using Predefined::WaitSecondsCoroutine;
using Tavrin::Tessel::Defer;
using Tavrin::Tessel::NextFrame;

namespace {

std::string trace;
std::string Told() { return std::exchange(trace, {}); }

// One letter a step; a "~" and the letter at its end.
Routine Steps(char name, int count) {
    // The mark is written when the body goes away, be it finished or dropped. Steps('a', 1) gives
    // "a" in its first update and "~a" in its second.
    const Defer defer([=] { trace += {'~', name}; });
    for (int i = 0; i < count; ++i) {
        trace += name;
        co_yield NextFrame;
    }
}

CoroutinePtr Logic(Routine block) { return std::make_shared<LogicCoroutine>(std::move(block)); }
CoroutinePtr Logic(char name, int count) { return Logic(Steps(name, count)); }

struct Composable : testing::Test {
    Engine::TestApp app;
    CoroutineExecuter executer;
    Composable() { trace.clear(); }
    std::string Update(int times = 1) {
        for (int i = 0; i < times; ++i) {
            // Separates updates, not letters: an update in which nothing happens still shows, as
            // in "x~x|".
            if (i > 0) trace += "|";
            executer.Update();
        }
        return Told();
    }
};

TEST_F(Composable, GroupsAndOrders) {
    EXPECT_TRUE(executer.Finished());
    // "/" binds tighter than "+", so this is a followed by b, with c beside them. The latest part
    // of a group is stepped first, and b starts in the update after the one in which a ended.
    executer.Run(Logic('a', 1) / Steps('b', 1) + Logic('c', 2));
    EXPECT_EQ(Update(4), "ca|c~a|~cb|~b");
    EXPECT_TRUE(executer.Finished());

    executer.Run(Steps('a', 1));
    executer.Follow(Steps('b', 1));
    executer.Run(Steps('c', 3));  // beside the whole sequence
    EXPECT_EQ(Update(4), "ca|c~a|cb|~c~b");

    executer.Run(Steps('a', 1));
    // The reverse of Follow(): the new routine goes first and the one already there waits until it
    // has ended.
    executer.Yield(Steps('b', 1));
    EXPECT_EQ(Update(4), "b|~b|a|~a");

    // A group on either side is the result.
    const CoroutinePtr group = std::make_shared<GroupedCoroutine>();
    const CoroutinePtr other = Logic('a', 1) + Logic('b', 1);
    EXPECT_EQ(CoroutinePtr() + group, group);
    EXPECT_EQ(group + Logic('c', 1), group);
    EXPECT_EQ(Logic('d', 1) + group, group);
    EXPECT_EQ(group + other, group);
    // The latest addition comes first here too: b and a out of the other group, then d, then c.
    group->Update();
    EXPECT_EQ(Told(), "badc");
    EXPECT_FALSE(other->Finished());

    // Its second part has finished before its turn: the first one is dropped.
    executer.Run(Steps('x', 5) / std::make_shared<WaitSecondsCoroutine>(0.0f));
    EXPECT_EQ(Update(2), "x~x|");
}

TEST_F(Composable, RoutineWaitsForOthers) {
    executer.Run([](CoroutinePtr inner) -> Routine {
        trace += "1";
        // A wait of zero seconds is over at once and costs no update, so "1" and "2" come
        // together. The same holds for whatever ends during an update: its waiter goes on in that
        // update, as "~i3n" shows.
        co_yield std::make_shared<WaitSecondsCoroutine>(0.0f);
        trace += "2";
        co_yield inner;
        trace += "3";
        co_yield Steps('n', 1);
        trace += "4";
        co_yield std::make_shared<WaitSecondsCoroutine>(0.5f);
        trace += "5";
    }(Logic('i', 1)));
    EXPECT_EQ(Update(), "12i");
    EXPECT_EQ(Update(), "~i3n");
    // The waits read the app's clock, which moves just by these steps. The half second starts at
    // "4", after this step, and is over after the two that follow.
    app.Step(0.25f);
    EXPECT_EQ(Update(), "~n4");
    app.Step(0.25f);
    EXPECT_EQ(Update(), "");
    app.Step(0.25f);
    EXPECT_EQ(Update(), "5");
}

// Both kinds of executors run the same routines.
TEST_F(Composable, WhateverIsYieldedIsUnderstoodEverywhere) {
    using Tavrin::Tessel::Coroutine;
    // With "this auto" the closure is copied into the routine's frame, so the routine doesn't
    // depend on the lambda object. The two calls below give two independent routines.
    const auto routine = [](this auto) -> Routine {
        co_yield Coroutine::Spawn(Steps('s', 2));
        co_yield Logic('c', 1) / Logic('d', 1);
        co_yield Coroutine::Become(Steps('b', 1));
    };
    executer.Run(routine());
    Coroutine other(routine());
    const std::string seen = Update(4);
    EXPECT_EQ(seen, "cs|~cs|d~s|~db");
    // Puts in the separators that Update() writes, so that both traces can be compared as they
    // are.
    for (int i = 0; i < 4; ++i) {
        if (i > 0) trace += "|";
        other.Resume(0.1f);
    }
    EXPECT_EQ(Told(), seen);
}

TEST_F(Composable, Dropped) {
    executer.Run(Logic('a', 9) / Logic('b', 9));
    executer.Run([]() -> Routine {
        const Defer defer([] { trace += "~outer"; });
        co_yield Logic('i', 9);
    }());
    EXPECT_EQ(Update(), "ia");
    executer.Clear();
    // Oldest first, and within a routine from the inside out. The two b steps after a had not
    // begun and leave no mark.
    EXPECT_EQ(Told(), "~a~i~outer");
    EXPECT_TRUE(executer.Finished());

    // From inside: its step ends, the others make none.
    std::optional<CoroutineExecuter> own;
    for (const bool destroy : {false, true}) {
        own.emplace();
        own->Run(Steps('a', 9));
        own->Run([](std::optional<CoroutineExecuter>& own, bool destroy) -> Routine {
            const Defer defer([] { trace += "~self"; });
            co_yield NextFrame;
            if (destroy) {
                own.reset();
            } else {
                own->Clear();
            }
            trace += "on";
            co_yield Steps('n', 1);
            trace += "never";
        }(own, destroy));
        own->Update();
        Told();
        own->Update();
        // The routine added last runs first and drops its executer, so a ends without another
        // step. The routine itself goes on to its next wait: it writes "on", starts the inner
        // steps with one "n", and then both are taken down. "never" is not reached.
        EXPECT_EQ(Told(), "~aonn~n~self");
    }
}

TEST_F(Composable, FailureOfAnAwaitedRoutineReachesTheJob) {
    const auto job = Tavrin::Tessel::Monad::Do<int>([](auto&) -> Routine {
        co_yield Logic([]() -> Routine {
            throw Engine::Exception("broken");
            // Makes the lambda a coroutine; without it the exception would be thrown by the call
            // itself, before there is a routine.
            co_return;
        }());
    });
    executer.Run(job->Do());
    EXPECT_THROW(executer.Update(), Engine::Exception);
    // The exception left the first update early. The job gets through to its end in this one.
    Update();
    EXPECT_TRUE(executer.Finished());
    ASSERT_TRUE(job->Error());
    EXPECT_EQ(job->Error()->Text(), "broken");
}

TEST_F(Composable, TableStepsWhatIsRegistered) {
    EXPECT_FALSE(ExecuterTable::UnregisterExecuter(executer));
    // Asking to unregister does not create the table.
    EXPECT_EQ(app.Scenes().Find<ExecuterTable>(), nullptr);
    CoroutineExecuter second;
    std::optional<CoroutineExecuter> third(std::in_place);
    executer.Run(Steps('a', 9));
    second.Run(Steps('b', 9));
    third->Run(Steps('c', 9));
    ExecuterTable::AlwaysRunExecutor().Run(Steps('z', 9));
    ExecuterTable::RegisterExecuter(executer, true);
    // Registered but switched off: b is missing from the first trace until the same executer is
    // registered again with true.
    ExecuterTable::RegisterExecuter(second, false);
    ExecuterTable::RegisterExecuter(*third, true);
    app.Frames(1);
    EXPECT_EQ(Told(), "acz");
    ExecuterTable::RegisterExecuter(second, true);
    // Goes while still registered; the table must let go of it before the next frame.
    third.reset();
    EXPECT_TRUE(ExecuterTable::UnregisterExecuter(executer));
    EXPECT_FALSE(ExecuterTable::UnregisterExecuter(executer));
    Told();
    app.Frames(1);
    EXPECT_EQ(Told(), "bz");
}

TEST_F(Composable, TableIsThereForASceneThatAsksForIt) {
    app.Scenes().AddSource(
        [](std::string_view) { return [] { ExecuterTable::AlwaysRunExecutor().Run(Steps('a', 9)); }; });
    app.Scenes().LoadScene("next");
    app.Frames(2);
    EXPECT_EQ(Told(), "aa");
}

TEST_F(Composable, TableGivesTheFramesTime) {
    using Tavrin::Tessel::Coroutine;
    const auto sleep = [](this auto) -> Routine {
        co_yield Coroutine::Sleep(0.5f);
        trace += "awake";
    };
    ExecuterTable::AlwaysRunExecutor().Run(sleep());
    ExecuterUpdater::GeneralUpdateExecuter().Run(sleep());
    executer.Run(sleep());
    ExecuterTable::RegisterExecuter(executer, true);
    // A sleep counts from the resume after the one that starts it. Three steps of 0.2 make 0.4,
    // still short of 0.5; the fourth brings 0.6 and wakes all three.
    for (int i = 0; i < 3; ++i) app.Step(0.2f);
    EXPECT_EQ(Told(), "");
    app.Step(0.2f);
    EXPECT_EQ(Told(), "awakeawakeawake");
    EXPECT_EQ(Coroutine::Delta(), 0);
}

TEST_F(Composable, OneThatThrowsStopsNoOther) {
    CoroutineExecuter broken;
    broken.Run([](this auto) -> Routine {
        const Engine::Ref<ExecuterTable> absent;
        absent->OnUpdate();
        co_yield NextFrame;
    }());
    ExecuterTable::RegisterExecuter(broken, true);
    ExecuterTable::RegisterExecuter(executer, true);
    executer.Run(Steps('a', 9));
    // Two frames but one logged error: the body that threw has ended and isn't resumed, while the
    // other executer gets both of its steps.
    app.Frames(2);
    EXPECT_EQ(Told(), "aa");
    EXPECT_EQ(app.Logged(Engine::LogLevel::Error),
              std::vector<std::string>{"a step of a routine ended with an exception: the ExecuterTable is missing: "
                                       "nothing was assigned"});
}

TEST_F(Composable, UpdaterGoesWithItsScene) {
    ExecuterUpdater::GeneralUpdateExecuter().Run(Steps('a', 9));
    EXPECT_EQ(app.Logged(Engine::LogLevel::Warning),
              (std::vector<std::string>{"No Any Executer Updater On Scene", "Auto Create One Updater On Scene"}));
    app.Frames(1);
    EXPECT_EQ(Told(), "a");
    executer.Run(Steps('b', 2));
    ExecuterUpdater::RegisterExecuter(executer);
    // A second registration is reported and changes nothing: b is stepped once in the next frame.
    ExecuterUpdater::RegisterExecuter(executer);
    EXPECT_EQ(app.Logged(Engine::LogLevel::Information).back(), "Executer Already In ExecuterList");
    app.Frames(1);
    EXPECT_EQ(Told(), "ab");
    // Takes the updater's own routine with it, hence "~a". The registered executer survives but is
    // no longer stepped, so its second b does not come, and asking for an updater again gives a
    // fresh one.
    Engine::Destroy(&ExecuterUpdater::Instance().Object());
    app.Frames(1);
    EXPECT_EQ(Told(), "~a");
    EXPECT_TRUE(ExecuterUpdater::GeneralUpdateExecuter().Finished());
}

}  // namespace
