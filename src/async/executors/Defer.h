#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "engine/core/Log.h"

namespace Tavrin::Tessel {

// Clean-up of a scope, the last added first. As a local of a routine it runs however the routine ends.
class Defer {
public:
    Defer() = default;
    explicit Defer(std::function<void()> action) { Add(std::move(action)); }
    Defer(const Defer&) = delete;
    Defer& operator=(const Defer&) = delete;
    ~Defer() {
        while (!_actions.empty()) {
            const std::function<void()> action = std::move(_actions.back());
            _actions.pop_back();
            try {
                action();
            } catch (...) {
                Engine::Log::CurrentException("a clean-up ended with an exception");
            }
        }
    }

    void Add(std::function<void()> action) { _actions.push_back(std::move(action)); }

private:
    std::vector<std::function<void()>> _actions;
};

}  // namespace Tavrin::Tessel
