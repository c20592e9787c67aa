#include "engine/core/Inbox.h"

#include <utility>

#include "engine/core/Log.h"

namespace Engine {

void Inbox::Post(std::function<void()> work) {
    std::scoped_lock lock(_mutex);
    _arrived.push_back(std::move(work));
}

std::vector<std::function<void()>> Inbox::Take() {
    std::scoped_lock lock(_mutex);
    return std::exchange(_arrived, {});
}

void Inbox::Clear() { Take(); }

void Inbox::Run() {
    for (const auto& work : Take()) {
        try {
            work();
        } catch (...) {
            Log::CurrentException("work from another thread ended with an exception");
        }
    }
}

}  // namespace Engine
