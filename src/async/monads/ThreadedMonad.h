#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <stop_token>

#include "async/monads/Monad.h"
#include "engine/core/Worker.h"

namespace Tavrin::Tessel {

// Stands for a thread whose result the main thread awaits.
class ThreadedWork {
public:
    ThreadedWork() { ++_count; }
    ThreadedWork(const ThreadedWork&) = delete;
    ThreadedWork& operator=(const ThreadedWork&) = delete;
    ~ThreadedWork() { --_count; }

    // Whoever steps frames faster than the world goes gives it some time then.
    static bool IsAwaited() { return _count > 0; }

private:
    static inline int _count = 0;
};

// Runs a plain function on a thread of its own. It touches nothing that belongs to the main thread. When the routine is
// dropped, the function is asked to stop and its result goes nowhere.
template <class T>
class ThreadedMonad final : public RunningMonad<T> {
public:
    using Function = std::function<T(std::stop_token)>;

    explicit ThreadedMonad(Function func) : _func(std::move(func)) {}
    explicit ThreadedMonad(std::function<T()> func)
        : _func([func = std::move(func)](const std::stop_token&) { return func(); }) {}

protected:
    Routine Run() override {
        struct Outcome {
            std::optional<T> result;
            Engine::ErrorPtr error;
        };
        const ThreadedWork awaited;
        const auto outcome = std::make_shared<Outcome>();
        const Engine::Worker worker([outcome, func = _func](const std::stop_token& stop) {
            try {
                outcome->result = func(stop);
            } catch (...) {
                outcome->error = Engine::CurrentError();
            }
        });
        while (worker.IsAlive()) co_yield NextFrame;
        if (outcome->error) {
            this->Fail(outcome->error);
        } else {
            this->Accept(std::move(*outcome->result));
        }
    }

private:
    Function _func;
};

}  // namespace Tavrin::Tessel
