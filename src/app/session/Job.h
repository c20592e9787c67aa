#pragma once

#include "async/monads/Monad.h"

namespace Tavrin::Omber {

using Job = Tessel::MonadPtr<Tessel::None>;

// A routine whose failure also ends whoever waits for it:
//     co_yield Step([&] { return Connect(session); });
inline Job Step(Tessel::RoutineFunction<> routine) {
    return Tessel::Monad::Do<Tessel::None>([routine](Tessel::IReturn<Tessel::None>&) { return routine(); });
}

}  // namespace Tavrin::Omber
