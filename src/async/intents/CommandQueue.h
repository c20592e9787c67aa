#pragma once

#include <deque>
#include <memory>

#include "async/intents/Block.h"

namespace Tavrin::Gyre {

// Runs blocks one at a time, in their order. A block may destroy the queue that runs it, and is then the last.
class CommandQueue {
public:
    CommandQueue() : _state(std::make_shared<State>()) {}
    CommandQueue(const CommandQueue&) = delete;
    CommandQueue& operator=(const CommandQueue&) = delete;
    ~CommandQueue() { _state->gone = true; }

    void Enqueue(Block block) { _state->commands.push_back(std::move(block)); }
    // Drops what waits. A running block goes on, though the queue counts as empty.
    void Clear();
    bool Empty() const { return _state->commands.empty() && !_state->processing; }

    // Serves the queue until Stop(). One at a time.
    Routine Start() { return Serve(_state); }
    // Ends the running Start after its present block. What waits is there for the next one.
    void Stop() { _state->leave = true; }
    bool Running() const { return _state->running; }

private:
    struct State {
        std::deque<Block> commands;
        bool processing = false;
        bool leave = false;
        bool running = false;
        bool gone = false;  // the queue was destroyed
    };

    static Routine Serve(std::shared_ptr<State> state);

    std::shared_ptr<State> _state;
};

}  // namespace Tavrin::Gyre
