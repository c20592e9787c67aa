#include "guild/common/RunLoopState.h"

namespace Tavrin::Omber::GUI::Guild {

using Gyre::Intent;
using Tessel::IReturn;
using Tessel::Routine;

Intent RunLoopState::CreateIntent(std::shared_ptr<IStateContext> context, Hooks hooks) {
    return Intent([context = std::move(context), hooks = std::move(hooks)](IReturn<Intent>& next) -> Routine {
        const auto state = std::make_shared<RunLoopState>(context, hooks);
        next.Accept(co_yield state->Run());
    });
}

RunLoopState::RunLoopState(std::shared_ptr<IStateContext> context, Hooks hooks)
    : _context(std::move(context)), _hooks(std::move(hooks)) {}

Tessel::MonadPtr<Intent> RunLoopState::Run() {
    const auto self = shared_from_this();
    return Tessel::Monad::Do<Intent>([self](IReturn<Intent>& next) { return self->Loop(next); })
        ->Catch([self](const Engine::ErrorPtr& error) {
            return self->_hooks.errorState ? Tessel::Monad::Do<Intent>(self->_hooks.errorState(error))
                                           : Tessel::Monad::Failed<Intent>(error);
        });
}

void RunLoopState::SetNext(Intent next) {
    if (_next) return;
    _next = std::move(next);
    _isOver = true;
    _cmdQueue.Stop();
}

void RunLoopState::SubmitQuestion(Gyre::Block block) {
    SubmitCommand([this, question = Tessel::Step(std::move(block))]() -> Routine {
        co_yield Tessel::DoUnless(question, _isOver);
        if (question->Error()) co_yield Tessel::Monad::Failed<Tessel::None>(question->Error());
    });
}

Routine RunLoopState::Loop(IReturn<Intent>& next) {
    if (_context->Interrupted() && !_next) {
        next.Accept(_hooks.leaveState());
        co_return;
    }
    Engine::Connections events;
    _context->OnInterrupted.Connect(events, [this] { Stop(); });
    _hooks.registerUIEvents(*this, events);
    // Starting the queue would forget that it was stopped.
    if (!_next) co_yield _cmdQueue.Start();
    next.Accept(_next);
}

Intent CommonLeaveState::CreateIntent(Gyre::Block leave, Engine::ErrorPtr exception) {
    return Intent([leave = std::move(leave), exception = std::move(exception)](IReturn<Intent>& next) -> Routine {
        if (exception) {
            co_yield leave();
            next.Fail(exception);
        } else {
            next.Accept(Gyre::IntentTool::MakeExit(Gyre::IntentTool::Wrap(leave)));
        }
    });
}

}  // namespace Tavrin::Omber::GUI::Guild
