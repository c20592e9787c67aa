#pragma once

#include <condition_variable>
#include <cstddef>
#include <deque>
#include <mutex>
#include <optional>
#include <stop_token>
#include <utility>

namespace Engine {

// First in, first out, between threads.
template <class T>
class ConcurrentQueue {
public:
    void Push(T value) {
        const std::scoped_lock lock(_mutex);
        _values.push_back(std::move(value));
    }
    // None when it is empty: nobody waits.
    std::optional<T> Pop() {
        const std::scoped_lock lock(_mutex);
        return Take();
    }
    // What Pop() would give; it stays.
    std::optional<T> Peek() const {
        const std::scoped_lock lock(_mutex);
        return _values.empty() ? std::nullopt : std::optional<T>(_values.front());
    }
    void Clear() {
        std::deque<T> values;  // ends unlocked: a value's end may come back here
        const std::scoped_lock lock(_mutex);
        values.swap(_values);
    }
    std::size_t Count() const {
        const std::scoped_lock lock(_mutex);
        return _values.size();
    }
    // Shows what waits, in its order. Until it is through, nobody else gets at the queue.
    template <class Visit>
    void ForEach(Visit visit) const {
        const std::scoped_lock lock(_mutex);
        for (const T& value : _values) visit(value);
    }

protected:
    std::optional<T> Take() {
        if (_values.empty()) return std::nullopt;
        std::optional<T> value(std::move(_values.front()));
        _values.pop_front();
        return value;
    }

    mutable std::mutex _mutex;
    std::deque<T> _values;
};

// One whose readers wait. Once closed it takes nothing more, and gives what is left, then none.
template <class T>
class BlockingQueue : ConcurrentQueue<T> {
    using Queue = ConcurrentQueue<T>;
    using Queue::_mutex;
    using Queue::_values;

public:
    using Queue::Clear;
    using Queue::Count;
    using Queue::ForEach;
    using Queue::Peek;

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
        return Queue::Take();
    }
    void Close() {
        {
            std::scoped_lock lock(_mutex);
            _closed = true;
        }
        _changed.notify_all();
    }

private:
    std::condition_variable _changed;
    bool _closed = false;
};

}  // namespace Engine
