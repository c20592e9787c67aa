/*
 * Creates the shared, already successful None job on first use.
 */
#include "async/monads/Monad.h"

namespace Tavrin::Tessel::Monad {

const MonadPtr<None>& NoneMonad() {
    static const MonadPtr<None> monad = Of(None());
    return monad;
}

}  // namespace Tavrin::Tessel::Monad
