#pragma once

#include "async/monads/Monad.h"

namespace Tavrin::Tessel {

using Job = MonadPtr<None>;

// A routine whose failure also ends whoever waits for it:
//     co_yield Step([&] { return Connect(session); });
inline Job Step(RoutineFunction<> routine) {
    return Monad::Do<None>([routine](IReturn<None>&) { return routine(); });
}

}  // namespace Tavrin::Tessel
