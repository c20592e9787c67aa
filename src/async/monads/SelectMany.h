#pragma once

#include "async/monads/Monad.h"

namespace Tavrin::Tessel::Monad {

// Then, with both results: runs the monad that `next` makes of the first one's, and `combine` makes one of the two.
template <class T, class F, class G>
auto SelectMany(MonadPtr<T> first, F next, G combine) {
    using U = typename std::invoke_result_t<F&, const T&>::element_type::Type;
    using V = std::decay_t<std::invoke_result_t<G&, const T&, const U&>>;
    return MonadPtr<V>(std::make_shared<BindMonad<T, U, V>>(std::move(first), std::move(next), std::move(combine)));
}

}  // namespace Tavrin::Tessel::Monad
