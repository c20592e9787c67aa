/*
 * Serves queued blocks in a routine that works on a State shared with the CommandQueue object, so
 * the loop can go on safely to its next check after the object is gone. It takes one block at a
 * time from the front, and waits frame by frame while there is none.
 */
#include "async/intents/CommandQueue.h"

#include "async/executors/Defer.h"

namespace Tavrin::Gyre {

void CommandQueue::Clear() {
    _state->commands.clear();
    _state->processing = false;
}

Routine CommandQueue::Serve(std::shared_ptr<State> state) {
    if (state->running) throw Engine::Exception("Cannot start command queue while running");
    state->running = true;
    // Resets both flags however the loop ends, so that a later Start() is not refused.
    const Tessel::Defer defer([&] { state->processing = state->running = false; });
    // A Stop() made before this point has no effect on this run.
    state->leave = false;
    while (!state->leave && !state->gone) {
        if (state->commands.empty()) {
            co_yield Tessel::NextFrame;
            continue;
        }
        // Moved out and held here, so a Clear() during the run cannot destroy the running block.
        const Block block = std::move(state->commands.front());
        state->commands.pop_front();
        state->processing = true;
        co_yield block();
        state->processing = false;
    }
}

}  // namespace Tavrin::Gyre
