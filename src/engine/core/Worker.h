#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <stop_token>
#include <vector>

namespace Engine {

// A function on a thread of its own. Letting go of the worker asks it to stop and doesn't wait; it is joined when the
// App ends.
class Worker {
public:
    using Function = std::function<void(std::stop_token)>;

    Worker() = default;
    explicit Worker(Function function);
    Worker(Worker&&) = default;
    Worker& operator=(Worker&& other);
    ~Worker();

    // False once the function has returned; all that it wrote can then be read.
    bool IsAlive() const;
    void RequestStop();

    // Waits for every worker that was ever started.
    static void JoinAll();
    // The same, after asking them to stop.
    static void EndAll();

private:
    struct State;
    class Threads;
    std::shared_ptr<State> _state;
};

// First in, first out, between threads. Once closed it takes nothing more, and gives what is left, then none.
template <class T>
class BlockingQueue {
public:
    bool Push(T value) {
        {
            std::scoped_lock lock(_mutex);
            if (_closed) return false;
            _values.push_back(std::move(value));
        }
        _changed.notify_one();
        return true;
    }
    // Also gives none once the worker who waits is asked to stop and there is nothing left: at the end of a program
    // that something else has ended, nobody closes the queue.
    std::optional<T> Pop(std::stop_token stop = {}) {
        const std::stop_callback wake(stop, [this] {
            {
                const std::scoped_lock lock(_mutex);
            }  // whoever looks just now sees it, or waits already
            _changed.notify_all();
        });
        std::unique_lock lock(_mutex);
        _changed.wait(lock, [&] { return _closed || !_values.empty() || stop.stop_requested(); });
        if (_values.empty()) return std::nullopt;
        std::optional<T> value(std::move(_values.front()));
        _values.pop_front();
        return value;
    }
    void Close() {
        {
            std::scoped_lock lock(_mutex);
            _closed = true;
        }
        _changed.notify_all();
    }

private:
    std::mutex _mutex;
    std::condition_variable _changed;
    std::deque<T> _values;
    bool _closed = false;
};

}  // namespace Engine
