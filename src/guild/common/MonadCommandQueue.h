#pragma once

#include "async/intents/CommandQueue.h"
#include "async/monads/Job.h"

namespace Tavrin::Omber::GUI::Guild {

// Runs commands one at a time, in their order. The first that fails stops the queue, and its error is that of Start.
class MonadCommandQueue {
public:
    bool Running() const { return _cmdQueue.Running(); }
    bool Empty() const { return _cmdQueue.Empty(); }

    // Serves the queue until Stop(). One at a time.
    Tessel::MonadPtr<Tessel::None> Start();
    // Ends the running Start after its present command.
    void Stop() { _cmdQueue.Stop(); }

    void Submit(Gyre::Block block) { Submit(Tessel::Step(std::move(block))); }
    void Submit(Tessel::MonadPtr<Tessel::None> monad);
    void Clear() { _cmdQueue.Clear(); }

private:
    void HandleCommandError(Engine::ErrorPtr error);

    Gyre::CommandQueue _cmdQueue;
    Engine::ErrorPtr _error;
};

}  // namespace Tavrin::Omber::GUI::Guild
