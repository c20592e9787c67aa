#include "guild/common/MonadCommandQueue.h"

namespace Tavrin::Omber::GUI::Guild {

using Tessel::None;
using Tessel::Routine;

Tessel::MonadPtr<None> MonadCommandQueue::Start() {
    return Tessel::Monad::Do<None>([this](Tessel::IReturn<None>& ret) -> Routine {
        _error = nullptr;
        co_yield _cmdQueue.Start();
        if (_error) ret.Fail(_error);
    });
}

void MonadCommandQueue::Submit(Tessel::MonadPtr<None> monad) {
    _cmdQueue.Enqueue([this, monad]() -> Routine {
        Routine work;
        try {
            work = monad->Do();
        } catch (...) {  // it has failed before it began
            HandleCommandError(Engine::CurrentError());
            co_return;
        }
        co_yield std::move(work);
        if (monad->Error()) HandleCommandError(monad->Error());
    });
}

void MonadCommandQueue::HandleCommandError(Engine::ErrorPtr error) {
    _error = std::move(error);
    Stop();
}

}  // namespace Tavrin::Omber::GUI::Guild
