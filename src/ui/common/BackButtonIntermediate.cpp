/*
 * Keeps a stack of callbacks and, on each resume of its routine, runs the newest connected one if
 * the back key went down. Disconnected entries stay until the next look at the top drops them.
 */
#include "ui/common/BackButtonIntermediate.h"

#include "engine/core/Log.h"
#include "engine/ui/Input.h"

namespace Tavrin::Omber::Common {

std::weak_ptr<Engine::Connection> BackButtonIntermediate::PushCallBack(std::function<void()> callBack) {
    auto action = std::make_shared<Action>();
    action->call = std::move(callBack);
    _callbackStack.push_back(action);
    return action;
}

void BackButtonIntermediate::PopCallBack() {
    // Top() first drops disconnected entries, so this removes the newest one still connected, and
    // an empty stack is left alone.
    if (Top()) _callbackStack.pop_back();
}

std::shared_ptr<BackButtonIntermediate::Action> BackButtonIntermediate::Top() {
    std::erase_if(_callbackStack, [](const auto& action) { return !action->connected; });
    return _callbackStack.empty() ? nullptr : _callbackStack.back();
}

Tessel::Routine BackButtonIntermediate::CheckBackButtonState() {
    for (;; co_yield Tessel::NextFrame) {
        // This shared pointer keeps the action alive even if its own call pops it or clears the
        // stack.
        const auto action = Top();
        if (_isLock || !action || !_input.WentDown(Engine::InputKey::Back)) continue;
        try {
            action->call();
        } catch (...) {
            Engine::Log::CurrentException("an action of the back key ended with an exception");
        }
    }
}

}  // namespace Tavrin::Omber::Common
