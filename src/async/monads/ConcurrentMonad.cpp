/*
 * Steps a group of jobs in one executor, frame by frame, until none is left or an error turns up.
 */
#include "async/monads/ConcurrentMonad.h"

#include "async/executors/Executor.h"

namespace Tavrin::Tessel {
namespace {

Routine RunOne(std::shared_ptr<AnyMonad> monad, Engine::ErrorPtr& error) {
    co_yield monad->Do();
    // Replaces an error from earlier in the same step. As the last job is stepped first, the first
    // in the list wins.
    if (monad->Error()) error = monad->Error();
}

}  // namespace

Routine RunTogether(std::vector<std::shared_ptr<AnyMonad>> monads, IFailable& job) {
    // Declared before the executor, so it outlives the routines that refer to it.
    Engine::ErrorPtr error;
    Executor executor;
    for (auto& monad : monads) executor.Add(RunOne(std::move(monad), error));
    for (;;) {
        executor.Resume(Coroutine::Delta());
        if (error) job.Fail(error);
        if (error || executor.Empty()) co_return;
        co_yield NextFrame;
    }
}

}  // namespace Tavrin::Tessel
