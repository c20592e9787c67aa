/*
 * Compares resuming 1,000 routines through an Executor with resuming as many plain coroutine
 * handles. Both kinds wait again at once and never end by themselves, so hardly anything but the
 * resuming is timed. Before that, 2,000 rounds of the executor have to pass without one
 * allocation, or the program ends with an error.
 */
#include <cstdio>
#include <cstdlib>

#include "Allocations.h"
#include "Ratio.h"
#include "async/executors/Executor.h"

using namespace Tavrin::Tessel;

namespace {

Routine WaitForEver() {
    for (;;) co_yield NextFrame;
}

// The least that the language needs for the same.
struct Bare {
    struct promise_type {
        Bare get_return_object() { return {std::coroutine_handle<promise_type>::from_promise(*this)}; }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() {}
    };
    // A copy of Bare copies this handle alone. Nothing frees the coroutine but destroy(), which
    // the benchmark calls once for each at its end.
    std::coroutine_handle<promise_type> handle;
};

Bare WaitBare() {
    for (;;) co_await std::suspend_always();
}

}  // namespace

// 1,000 waiting routines, resumed through their executor, against their bare frames. 2,000 frames allocate nothing.
RATIO(routine_resume) {
    constexpr int kRoutines = 1000, kFrames = 2000;
    Executor executor;
    std::vector<Bare> frames;
    for (int i = 0; i < kRoutines; ++i) {
        executor.Add(WaitForEver());
        frames.push_back(WaitBare());
    }
    // A first round outside the count, in which the executor may still allocate.
    executor.Resume(0);
    const long before = Allocations();
    for (int i = 0; i < kFrames; ++i) executor.Resume(0.01f);
    if (const long made = Allocations() - before) {
        std::fprintf(stderr, "routine_resume: %ld allocations in %d frames\n", made, kFrames);
        std::exit(1);
    }
    const double ratio = CostRatio([&] { executor.Resume(0.01f); },
                                   [&] {
                                       for (const Bare& frame : frames) frame.handle.resume();
                                   });
    for (const Bare& frame : frames) frame.handle.destroy();
    return ratio;
}
