/*
 * Runs four small scenarios one after the other on a single executor and reports their steps
 * together with a running frame number. Each scenario is a routine that gets the reporting
 * function by value; Work() supplies the blocks that they put into queues, jobs and intents. A
 * scenario starts once the executor has become empty, so their steps don't mix.
 */
#include "Tour.h"

#include <latch>

#include "async/executors/Defer.h"
#include "async/executors/Executor.h"
#include "async/intents/CommandQueue.h"
#include "async/intents/Intent.h"
#include "async/monads/ConcurrentMonad.h"
#include "async/monads/ThreadedMonad.h"
#include "engine/core/Worker.h"
#include "engine/text/Format.h"

namespace Tavrin::Tessel {
namespace {

using Gyre::Block;
using Gyre::Intent;
namespace IntentTool = Gyre::IntentTool;
using Tell = std::function<void(std::string_view step)>;

Routine Wait(int frames) {
    while (frames-- > 0) co_yield NextFrame;
}

Block Work(Tell tell, std::string name, int frames) {
    return [=]() -> Routine {
        // Tells the end also when the block is dropped halfway, which is how the long job below
        // gets its last line.
        const Defer defer([=] { tell(name + " ends"); });
        tell(name + " begins");
        co_yield Wait(frames);
    };
}

Routine RunQueue(Tell tell) {
    Gyre::CommandQueue queue;
    queue.Enqueue(Work(tell, "queue: first block", 2));
    queue.Enqueue(Work(tell, "queue: second block", 0));
    // The queue lives in the frame of this routine, which stays suspended in Start() while the
    // blocks run, so the reference holds.
    queue.Enqueue([&queue] {
        queue.Stop();
        return Routine();
    });
    co_yield queue.Start();
}

Routine RunSideBySide(Tell tell) {
    const auto job = [&](std::string name, int frames, Engine::ErrorPtr error) {
        return Monad::Do<int>([=, work = Work(tell, name, frames)](IReturn<int>& outcome) -> Routine {
            co_yield work();
            if (error) outcome.Fail(error);
        });
    };
    // The short job fails after one frame and thereby ends the whole: the long one is dropped in
    // that same frame, with most of its 9 frames still to go.
    const auto both = Monad::WhenAll(job("side by side: long job", 9, nullptr),
                                     job("side by side: short job", 1, Engine::MakeError("no luck")));
    co_yield both->Do();
    tell("side by side: failed with \"" + both->Error()->Text() + "\"");
}

Routine RunWorker(Tell tell) {
    const auto gate = std::make_shared<std::latch>(1);
    const auto worker = std::make_shared<ThreadedMonad<int>>([gate] {
        gate->wait();
        return 6 * 7;
    });
    // The spawned routine runs behind this one in every frame. It opens the gate in its second
    // frame, when this routine has already had its turn, so the answer is seen one frame later:
    // begun in 5, opened in 6, answered in 7.
    co_yield Coroutine::Spawn([](Tell tell, std::shared_ptr<std::latch> gate) -> Routine {
        co_yield Wait(1);
        tell("worker: may finish now");
        gate->count_down();
        Engine::Worker::JoinAll();  // so that its end falls into the same frame in every run
    }(tell, gate));
    tell("worker: begins");
    const int answer = co_yield worker;
    tell(Engine::Format("worker: answers {0}", answer));
}

Routine RunIntents(Tell tell) {
    const auto step = [&](std::string name, Intent next) {
        return IntentTool::Prepend(Intent([next](IReturn<Intent>& result) {
                                       result.Accept(next);
                                       return Routine();
                                   }),
                                   Work(tell, name, 1));
    };
    // Built from the end backwards, since each step holds the one that follows. Run() stops at the
    // exit and returns the intent it carries, home, which RunAll() then plays to its end.
    const Intent home = step("intents: home", IntentTool::End());
    const Intent menu = step("intents: menu", step("intents: shop", IntentTool::MakeExit(home)));
    const Intent left = co_yield IntentTool::Run(menu);
    tell("intents: the menu was left");
    co_yield IntentTool::RunAll(left);
}

}  // namespace

void Tour(const std::function<void(int frame, std::string_view step)>& tell) {
    Executor executor;
    int frame = 0;
    const Tell tellFrame = [&](std::string_view step) { tell(frame, step); };
    for (const auto& run : {RunQueue, RunSideBySide, RunWorker, RunIntents}) {
        executor.Add(run(tellFrame));
        for (; !executor.Empty(); ++frame) executor.Resume(1.0f / 60);
    }
}

}  // namespace Tavrin::Tessel
