#pragma once

#include <functional>
#include <memory>
#include <stop_token>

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

}  // namespace Engine
