#pragma once

#include <functional>
#include <memory>
#include <utility>

#include "engine/core/Signal.h"

namespace Tavrin::Omber::Common {

// What the back key does: of a stack of actions it calls the top one. Whoever puts an action there takes it away again.
class IBackButtonRegister {
public:
    virtual ~IBackButtonRegister() = default;

    // What it answers takes back just this action, wherever it lies by then; see BackGuard.
    virtual std::weak_ptr<Engine::Connection> PushCallBack(std::function<void()> callBack) = 0;
    // The top one, whosever it is; nothing on an empty stack.
    virtual void PopCallBack() = 0;
    virtual void ClearStack() = 0;

    // While it is locked, the key does nothing.
    virtual void Lock() = 0;
    virtual void Unlock() = 0;
};

// An action of the back key for as long as this lives. As a local of a routine it goes however the routine ends:
//     BackGuard back(_backButton, [this] { OnBack(); });
class BackGuard {
public:
    BackGuard() = default;
    BackGuard(IBackButtonRegister& backButton, std::function<void()> callBack)
        : _action(backButton.PushCallBack(std::move(callBack))) {}
    // Without a register nothing happens.
    BackGuard(IBackButtonRegister* backButton, std::function<void()> callBack) {
        if (backButton) _action = backButton->PushCallBack(std::move(callBack));
    }
    BackGuard(BackGuard&& other) noexcept : _action(std::move(other._action)) {}
    BackGuard& operator=(BackGuard&& other) noexcept {
        TakeBack();
        _action = std::move(other._action);
        return *this;
    }
    ~BackGuard() { TakeBack(); }

    void TakeBack() {
        if (const auto action = _action.lock()) action->connected = false;
        _action.reset();
    }

private:
    std::weak_ptr<Engine::Connection> _action;
};

}  // namespace Tavrin::Omber::Common
