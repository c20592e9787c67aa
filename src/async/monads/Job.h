#pragma once

#include "async/monads/Monad.h"

namespace Tavrin::Tessel {

using Job = MonadPtr<None>;

// A routine whose failure also ends whoever waits for it:
//     co_yield Step([&] { return Connect(session); });
inline Job Step(RoutineFunction<> routine) {
    return Monad::Do<None>([routine](IReturn<None>&) { return routine(); });
}

// Does a job that only asks, but no longer than until somebody wants to be elsewhere. The flag outlives it.
Routine DoUnless(std::shared_ptr<AnyMonad> job, const bool& isInterrupted);

}  // namespace Tavrin::Tessel
