#include "engine/core/Worker.h"

#include <algorithm>
#include <atomic>

#include "engine/core/Log.h"

namespace Engine {

void Inbox::Post(std::function<void()> work) {
    std::scoped_lock lock(_mutex);
    _arrived.push_back(std::move(work));
}

void Inbox::Run() {
    std::vector<std::function<void()>> arrived;
    {
        std::scoped_lock lock(_mutex);
        arrived.swap(_arrived);
    }
    for (auto& work : arrived) {
        try {
            work();
        } catch (...) {
            Log::CurrentException("work from another thread ended with an exception");
        }
    }
}

struct Worker::State {
    std::atomic<bool> alive = true;
    std::stop_source stop;
};

namespace {

// Threads outlive their Worker, so that none is cut off while it writes a file.
struct Threads {
    std::mutex mutex;
    std::vector<std::pair<std::thread, std::function<bool()>>> running;

    ~Threads() { Join(); }
    void Join() {
        std::vector<std::pair<std::thread, std::function<bool()>>> all;
        {
            std::scoped_lock lock(mutex);
            all.swap(running);
        }
        for (auto& [thread, alive] : all) thread.join();
    }
    void Add(std::thread thread, std::function<bool()> alive) {
        std::scoped_lock lock(mutex);
        std::erase_if(running, [](auto& entry) {
            if (entry.second()) return false;
            entry.first.join();
            return true;
        });
        running.emplace_back(std::move(thread), std::move(alive));
    }
};

Threads& AllThreads() {
    static Threads threads;
    return threads;
}

}  // namespace

Worker::Worker(Function function) : _state(std::make_shared<State>()) {
    std::thread thread([state = _state, function = std::move(function)]() mutable {
        try {
            function(state->stop.get_token());
        } catch (...) {
            Log::CurrentException("a worker ended with an exception");
        }
        function = nullptr;
        state->alive.store(false, std::memory_order_release);
    });
    AllThreads().Add(std::move(thread), [state = _state] { return state->alive.load(std::memory_order_acquire); });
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

void Worker::JoinAll() { AllThreads().Join(); }

}  // namespace Engine
