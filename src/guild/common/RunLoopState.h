#pragma once

#include <functional>
#include <memory>

#include "async/intents/Intent.h"
#include "engine/core/Signal.h"
#include "guild/common/MonadCommandQueue.h"

namespace Tavrin::Omber::GUI::Guild {

// What the states of one presenter share: derive, and add its views, its data and its services.
class IStateContext {
public:
    virtual ~IStateContext() = default;

    Engine::Signal<> OnInterrupted;
    // As long as the context lives; see Tessel::DoUnless.
    virtual const bool& Interrupted() const = 0;
    // Once and for all: the running state leaves, and so does each that would follow.
    virtual void Interrupt() = 0;
};

class AbstractStateContext : public IStateContext {
public:
    const bool& Interrupted() const override { return _interrupted; }
    void Interrupt() override {
        _interrupted = true;
        OnInterrupted.Raise();
    }

private:
    bool _interrupted = false;
};

// A state of a guild's page or popup. While it runs, it listens to the page, and does one command after another that
// the player's touches submit. It ends when one of them names the next state, when it is stopped, when its context is
// interrupted, or when a command fails.
//
//     Intent IdleState(std::shared_ptr<Context> context) {
//         return RunLoopState::CreateIntent(context, {
//             .registerUIEvents =
//                 [=](RunLoopState& state, Engine::Connections& events) {
//                     context->view.OnClose.Connect(events, [&state] { state.Stop(); });
//                     context->view.OnInfo.Connect(events, [&, context] { state.SetNext(InfoState(context)); });
//                     context->view.OnJoin.Connect(events, [&, context] { state.SubmitCommand(Join(context)); });
//                 },
//             .leaveState = [=] { return CommonLeaveState::CreateIntent([=] { return context->view.Leave(); }); },
//         });
//     }
class RunLoopState : public std::enable_shared_from_this<RunLoopState> {
public:
    struct Hooks {
        // Connections that end with the state.
        std::function<void(RunLoopState& state, Engine::Connections& events)> registerUIEvents;
        // Where a stop leads.
        std::function<Gyre::Intent()> leaveState;
        // Where a failure leads; without it, out of the intents.
        std::function<Gyre::Intent(const Engine::ErrorPtr&)> errorState = nullptr;
    };

    // The state is made anew whenever the intent runs.
    static Gyre::Intent CreateIntent(std::shared_ptr<IStateContext> context, Hooks hooks);

    RunLoopState(std::shared_ptr<IStateContext> context, Hooks hooks);

    // Once.
    Tessel::MonadPtr<Gyre::Intent> Run();
    // The first one counts. A command that runs is done to its end, others that wait aren't.
    void SetNext(Gyre::Intent next);
    void Stop() { SetNext(_hooks.leaveState()); }

    void SubmitCommand(Gyre::Block block) { _cmdQueue.Submit(std::move(block)); }
    void SubmitCommand(Tessel::MonadPtr<Tessel::None> monad) { _cmdQueue.Submit(std::move(monad)); }
    // A command that only asks: whoever wants to be elsewhere doesn't wait for it.
    void SubmitQuestion(Gyre::Block block);

private:
    Tessel::Routine Loop(Tessel::IReturn<Gyre::Intent>& next);

    const std::shared_ptr<IStateContext> _context;
    const Hooks _hooks;
    MonadCommandQueue _cmdQueue;
    Gyre::Intent _next;  // none until it is known
    bool _isOver = false;
};

namespace CommonLeaveState {

// Cleans up, and leaves the presenter's intents; or fails, if there is an error.
Gyre::Intent CreateIntent(Gyre::Block leave, Engine::ErrorPtr exception = nullptr);

}  // namespace CommonLeaveState
}  // namespace Tavrin::Omber::GUI::Guild
