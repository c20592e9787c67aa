#pragma once

#include <memory>

#include "async/executors/Routine.h"

namespace Tavrin::Tessel {

// A routine that runs beside its starter, which can wait for it later:
//     Joinable entry(_view.Enter());
//     co_yield Coroutine::Spawn(entry.Run());
//     ...
//     co_yield entry.Join();
class Joinable {
public:
    explicit Joinable(Routine target) : _state(std::make_shared<State>(std::move(target))) {}

    // To be run once.
    Routine Run() { return Run(_state); }
    // Waits frame by frame until the target has ended.
    Routine Join() const { return Join(_state); }

private:
    struct State {
        Routine target;
        bool running = true;
    };

    static Routine Run(std::shared_ptr<State> state) {
        co_yield std::move(state->target);
        state->running = false;
    }
    static Routine Join(std::shared_ptr<const State> state) {
        while (state->running) co_yield NextFrame;
    }

    std::shared_ptr<State> _state;
};

}  // namespace Tavrin::Tessel
