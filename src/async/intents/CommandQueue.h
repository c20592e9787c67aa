#pragma once

#include <deque>

#include "async/intents/Block.h"

namespace Tavrin::Gyre {

// Runs blocks one at a time, in their order. It outlives its Start routines.
class CommandQueue {
public:
    CommandQueue() = default;
    CommandQueue(const CommandQueue&) = delete;
    CommandQueue& operator=(const CommandQueue&) = delete;

    void Enqueue(Block block) { _cmdQueue.push_back(std::move(block)); }
    // Drops what waits. A running block goes on, though the queue counts as empty.
    void Clear();
    bool Empty() const { return _cmdQueue.empty() && !_processing; }

    // Serves the queue until Stop(). One at a time.
    Routine Start();
    // Ends the running Start after its present block. What waits is there for the next one.
    void Stop() { _leave = true; }
    bool Running() const { return _running; }

private:
    std::deque<Block> _cmdQueue;
    bool _processing = false;
    bool _leave = false;
    bool _running = false;
};

}  // namespace Tavrin::Gyre
