#include <gtest/gtest.h>

#include "async/executors/Executor.h"
#include "engine/core/Error.h"
#include "ui/shell/PageQueue.h"
#include "ui/shell/Preemptable.h"
#include "ui/shell/TabSwitcher.h"

namespace {

using namespace Tavrin;
using namespace Tavrin::Omber::GUI;
using Gyre::Block;
using Gyre::Intent;
using Tessel::Coroutine;
using Tessel::NextFrame;
using Tessel::Routine;

// Comes for two frames and goes for two, and writes all down.
struct Page : ITabPresenter, IPressAgainTabPresenter {
    std::string& log;
    char name;
    PageQueue queue;
    std::string leaveTag;
    bool isDeaf = false;

    Page(std::string& log, char name) : log(log), name(name) {}
    Routine Run(std::string tag, Tessel::IReturn<Block>& ret) override {
        queue.Open();
        log += std::string("+") + name + tag + " ";
        co_yield NextFrame;
        co_yield NextFrame;
        co_yield queue.Serve();
        ret.Accept([this]() -> Routine {
            co_yield NextFrame;
            co_yield NextFrame;
            log += std::string("-") + name + leaveTag + " ";
        });
    }
    void Interrupt(std::string tag) override {
        if (isDeaf) return;
        leaveTag = std::move(tag);
        queue.Interrupt();
    }
    void PressTabAgain() override { log += std::string("!") + name + " "; }
};

struct Bar : ITabSelector {
    std::string& log;
    explicit Bar(std::string& log) : log(log) {}
    void Select(int idx) override { log += std::to_string(idx) + " "; }
};

struct TabSwitcherTest : testing::Test {
    std::string log;
    Bar bar{log};
    Page a{log, 'a'}, b{log, 'b'}, c{log, 'c'};
    TabSwitcher switcher{bar, {&a, &b, &c}};
    Tessel::MonadPtr<Intent> run;
    Tessel::Executor executor;

    void Start(std::string tag = {}) {
        run = switcher.Run(std::move(tag));
        executor.Add(run->Do());
    }
    void Step(int frames) {
        for (int i = 0; i < frames; ++i) executor.Resume(0);
    }
    std::string Seen() { return std::exchange(log, {}); }
    // The run has ended, and its result is played.
    void PlayTheEnd() {
        ASSERT_TRUE(executor.Empty());
        ASSERT_FALSE(run->Error());
        executor.Add(Gyre::IntentTool::RunAll(run->Result())->Do());
        Step(4);
        EXPECT_TRUE(executor.Empty());
    }
};

TEST_F(TabSwitcherTest, ThePageLeavesBeforeTheNextOneComes) {
    Start("X");
    Step(4);
    EXPECT_EQ(Seen(), "0 +aX ");
    switcher.Select(0);
    switcher.Select(1);
    Step(5);
    EXPECT_EQ(Seen(), "!a -a 1 +b ");
    switcher.Stop("Y");
    Step(3);
    EXPECT_EQ(Seen(), "") << "its leave is the caller's";
    EXPECT_FALSE(switcher.IsRunning());
    PlayTheEnd();
    EXPECT_EQ(Seen(), "-bY ");

    switcher.Select(2);
    Start();
    Step(1);
    EXPECT_EQ(Seen(), "2 +c ") << "it opens where the player wants to go";
}

// Whatever frame a press comes in, the last one counts, and each page that came has left.
TEST_F(TabSwitcherTest, PressesDuringTransitions) {
    for (int frame = 0; frame < 8; ++frame) {
        SCOPED_TRACE(frame);
        Start();
        Step(4);
        Seen();
        const int from = switcher.Current();
        switcher.Select((from + 1) % 3);
        Step(frame);
        switcher.Select((from + 2) % 3);
        Step(12);
        EXPECT_EQ(switcher.Current(), (from + 2) % 3);
        const std::string seen = Seen();
        EXPECT_EQ(std::ranges::count(seen, '+'), std::ranges::count(seen, '-'));
        switcher.Stop({});
        Step(3);
        PlayTheEnd();
    }
}

TEST_F(TabSwitcherTest, StopsInTheMiddleOfATransition) {
    for (int frame = 0; frame < 8; ++frame) {
        SCOPED_TRACE(frame);
        Start();
        Step(4);
        switcher.Select((switcher.Current() + 1) % 3);
        Step(frame);
        switcher.Stop({});
        Step(8);
        PlayTheEnd();

        Start();
        Step(4);
        const int next = (switcher.Current() + 1) % 3;
        switcher.Select(next);
        Step(8);
        EXPECT_EQ(switcher.Current(), next) << "it can be reached from where the next run begins";
        switcher.Stop({});
        Step(3);
        PlayTheEnd();
        const std::string seen = Seen();
        EXPECT_EQ(std::ranges::count(seen, '+'), std::ranges::count(seen, '-'));
    }
}

// It may just have been beginning anew.
TEST_F(TabSwitcherTest, APageThatHasntHeardHearsTheNextPress) {
    Start();
    Step(4);
    a.isDeaf = b.isDeaf = true;
    switcher.Select(1);
    Step(4);
    a.isDeaf = false;
    switcher.Select(1);
    Step(5);
    EXPECT_EQ(Seen(), "0 +a -a 1 +b ");

    switcher.Stop({});
    switcher.Select(2);
    Step(4);
    b.isDeaf = false;
    switcher.Stop({});
    Step(3);
    PlayTheEnd();
    EXPECT_EQ(Seen(), "-b ");
}

TEST_F(TabSwitcherTest, APageThatWasntReachedBeforeTheStopCanBeChosenAgain) {
    Start();
    Step(4);
    switcher.Select(1);
    switcher.Stop({});
    Step(3);
    PlayTheEnd();
    switcher.Select(1);
    EXPECT_EQ(switcher.Current(), 1);
}

TEST_F(TabSwitcherTest, AFailureOfAPageIsItsOwn) {
    struct Broken : ITabPresenter {
        Routine Run(std::string, Tessel::IReturn<Block>& ret) override {
            co_yield NextFrame;
            ret.Fail(Engine::MakeError("NO_GUILD"));
        }
        void Interrupt(std::string) override {}
    } broken;
    TabSwitcher one(bar, {&broken});
    run = one.Run({});
    executor.Add(run->Do());
    Step(3);
    ASSERT_TRUE(run->Error());
    EXPECT_EQ(run->Error()->Text(), "NO_GUILD");
    EXPECT_FALSE(one.IsRunning());
}

TEST(Preemptable, WhatIsOnTopRunsAlone) {
    std::string log;
    const auto work = [&](char name, int frames) {
        const Block block([&log, name, frames]() -> Routine {
            for (int i = 0; i < frames; ++i) {
                log += name;
                co_yield NextFrame;
            }
        });
        return std::make_shared<Coroutine>(block());
    };
    Preemptable all(work('a', 3));
    all.Resume(0);
    all.Preempt(work('b', 2));
    all.Resume(0);
    all.Preempt(work('c', 1));
    for (int i = 0; i < 6; ++i) all.Resume(0);
    EXPECT_EQ(log, "abcbaa");
    EXPECT_TRUE(all.Finished());
    EXPECT_THROW(all.Preempt(work('d', 1)), Engine::Exception);
    EXPECT_THROW(Preemptable(nullptr), Engine::Exception);
}

}  // namespace
