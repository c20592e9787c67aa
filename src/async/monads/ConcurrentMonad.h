#pragma once

#include <memory>
#include <tuple>
#include <vector>

#include "async/monads/Monad.h"
#include "async/monads/Tuple.h"

namespace Tavrin::Tessel {

// Runs the monads side by side, the last one first, until all have ended or one has failed; the others are then
// dropped. Of several that fail in one step the first in the list counts.
Routine RunTogether(std::vector<std::shared_ptr<AnyMonad>> monads, IFailable& job);

// Monads of one type; the results stand in the order of the monads.
template <class T>
class ConcurrentMonad final : public RunningMonad<std::vector<T>> {
public:
    explicit ConcurrentMonad(std::vector<MonadPtr<T>> monads) : _ms(std::move(monads)) {}

protected:
    Routine Run() override {
        co_yield RunTogether({_ms.begin(), _ms.end()}, *this);
        if (this->Error()) co_return;
        std::vector<T> results;
        for (const MonadPtr<T>& monad : _ms) results.push_back(monad->Result());
        this->Accept(std::move(results));
    }

private:
    std::vector<MonadPtr<T>> _ms;
};

// Monads of several types.
template <class... T>
class ConcurrentMonads final : public RunningMonad<Tuple<T...>> {
public:
    explicit ConcurrentMonads(MonadPtr<T>... monads) : _ms(std::move(monads)...) {}

protected:
    Routine Run() override {
        co_yield RunTogether(std::apply([](auto&... m) { return std::vector<std::shared_ptr<AnyMonad>>{m...}; }, _ms),
                             *this);
        if (this->Error()) co_return;
        this->Accept(std::apply([](auto&... m) { return Tuple<T...>(m->Result()...); }, _ms));
    }

private:
    std::tuple<MonadPtr<T>...> _ms;
};

namespace Monad {

template <class T>
MonadPtr<std::vector<T>> WhenAll(std::vector<MonadPtr<T>> monads) {
    return std::make_shared<ConcurrentMonad<T>>(std::move(monads));
}
template <class... M>
    requires(sizeof...(M) >= 2)
auto WhenAll(std::shared_ptr<M>... monads) {
    return MonadPtr<Tuple<typename M::Type...>>(
        std::make_shared<ConcurrentMonads<typename M::Type...>>(std::move(monads)...));
}

}  // namespace Monad
}  // namespace Tavrin::Tessel
