#include "async/intents/CommandQueue.h"

#include "async/executors/Defer.h"

namespace Tavrin::Gyre {

void CommandQueue::Clear() {
    _cmdQueue.clear();
    _processing = false;
}

Routine CommandQueue::Start() {
    if (_running) throw Engine::Exception("Cannot start command queue while running");
    _running = true;
    const Tessel::Defer defer([this] { _processing = _running = false; });
    _leave = false;
    while (!_leave) {
        if (_cmdQueue.empty()) {
            co_yield Tessel::NextFrame;
            continue;
        }
        const Block block = std::move(_cmdQueue.front());
        _cmdQueue.pop_front();
        _processing = true;
        co_yield block();
        _processing = false;
    }
}

}  // namespace Tavrin::Gyre
