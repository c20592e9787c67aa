#pragma once

#include "async/intents/CommandQueue.h"

namespace Tavrin::Omber::GUI {

// What the player asks of a page, one thing at a time, from its entrance to its end:
//     _queue.Open();
//     co_yield _view->Enter(tag);
//     co_yield _queue.Serve();        // until Interrupt(); not at all if that came during the entrance
//     ret.Accept([this, tag = _leaveTag] { return _view->Leave(tag); });
class PageQueue {
public:
    // A new visit: forgets what is left of the last one.
    void Open() {
        _commands.Clear();
        _interrupted = false;
    }
    // At once, or not at all: while the page comes, goes or does something else, a press is void. Answers whether it
    // counts.
    bool TryRun(Gyre::Block block) {
        if (!IsReady()) return false;
        _commands.Enqueue(std::move(block));
        return true;
    }
    // Whether what is asked for will still be done in this visit.
    bool IsOpen() const { return _commands.Running() && !_interrupted; }
    // As soon as all before it is done.
    void Enqueue(Gyre::Block block) { _commands.Enqueue(std::move(block)); }
    bool IsReady() const { return IsOpen() && _commands.Empty(); }

    Gyre::Routine Serve() {
        if (!_interrupted) co_yield _commands.Start();
    }
    // The visit ends, after what is being done.
    void Interrupt() {
        _interrupted = true;
        _commands.Stop();
    }
    bool IsInterrupted() const { return _interrupted; }

private:
    Gyre::CommandQueue _commands;
    bool _interrupted = false;
};

}  // namespace Tavrin::Omber::GUI
