#include "engine/core/Worker.h"

#include <atomic>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

#include "engine/core/Log.h"

namespace Engine {

struct Worker::State {
    std::atomic<bool> alive = true;
    std::stop_source stop;
    std::thread thread;
};

// Threads outlive their Worker, so that none is cut off while it writes a file.
class Worker::Threads {
public:
    static Threads& All() {
        static Threads threads;
        return threads;
    }
    ~Threads() { Join(true); }

    void Add(std::shared_ptr<State> started) {
        std::scoped_lock lock(_mutex);
        std::erase_if(_running, [](const std::shared_ptr<State>& state) {
            if (state->alive.load(std::memory_order_acquire)) return false;
            state->thread.join();
            return true;
        });
        _running.push_back(std::move(started));
    }

    void Join(bool stop) {
        // Workers may start others.
        for (std::vector<std::shared_ptr<State>> all; !(all = Take()).empty();) {
            for (const auto& state : all) {
                if (stop) state->stop.request_stop();
            }
            for (const auto& state : all) state->thread.join();
        }
    }

private:
    std::vector<std::shared_ptr<State>> Take() {
        std::scoped_lock lock(_mutex);
        return std::exchange(_running, {});
    }

    std::mutex _mutex;
    std::vector<std::shared_ptr<State>> _running;
};

Worker::Worker(Function function) : _state(std::make_shared<State>()) {
    _state->thread = std::thread([state = _state, function = std::move(function)]() mutable {
        try {
            function(state->stop.get_token());
        } catch (...) {
            Log::CurrentException("a worker ended with an exception");
        }
        function = nullptr;
        state->alive.store(false, std::memory_order_release);
    });
    Threads::All().Add(_state);
}

Worker& Worker::operator=(Worker&& other) {
    if (this != &other) {
        RequestStop();
        _state = std::move(other._state);
    }
    return *this;
}

Worker::~Worker() { RequestStop(); }

bool Worker::IsAlive() const { return _state && _state->alive.load(std::memory_order_acquire); }

void Worker::RequestStop() {
    if (_state) _state->stop.request_stop();
}

void Worker::JoinAll() { Threads::All().Join(false); }
void Worker::EndAll() { Threads::All().Join(true); }

}  // namespace Engine
