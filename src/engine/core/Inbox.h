#pragma once

#include <functional>
#include <mutex>
#include <vector>

namespace Engine {

// Work that other threads leave for the main thread. It runs in order of arrival, at the start of the next frame.
class Inbox {
public:
    void Post(std::function<void()> work);
    // Runs what has arrived until now; what that posts waits for the next call.
    void Run();
    // Lets go of it unrun.
    void Clear();

private:
    std::vector<std::function<void()>> Take();

    std::mutex _mutex;
    std::vector<std::function<void()>> _arrived;
};

}  // namespace Engine
