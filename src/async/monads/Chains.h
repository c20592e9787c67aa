/*
 * Chains jobs by wrapping them in a new job that runs them in turn. Monad.h declares Then, Map and
 * Catch and includes these definitions at its end. Then and Map both come down to BindMonad and
 * differ in which of its two functions does the work, while Catch uses CatchMonad. Nothing runs
 * until Do() of the new job is called, and each wrapper owns the job it was made from.
 */
#pragma once

#include <functional>
#include <type_traits>

#include "async/monads/Monad.h"

namespace Tavrin::Tessel {

// Runs a monad, then another that is chosen by the first result, and combines both results. The first failure ends it.
template <class T, class U, class V>
class BindMonad final : public RunningMonad<V> {
public:
    using Binder = std::function<MonadPtr<U>(const T&)>;
    using Selector = std::function<V(const T&, const U&)>;

    BindMonad(MonadPtr<T> first, Binder binder, Selector selector)
        : _first(std::move(first)), _binder(std::move(binder)), _selector(std::move(selector)) {}

protected:
    Routine Run() override {
        // Do() is yielded instead of the monad itself, so a failure does not end this body and can
        // be read from Error() below.
        co_yield _first->Do();
        if (_first->Error()) this->Fail(_first->Error());
        if (this->Error()) co_return;
        MonadPtr<U> second;
        try {
            // Called only after a success, so the binder is given a real result.
            second = _binder(_first->Result());
        } catch (...) {
            this->Fail(Engine::CurrentError());
            co_return;
        }
        co_yield second->Do();
        if (second->Error()) this->Fail(second->Error());
        if (this->Error()) co_return;
        try {
            this->Accept(_selector(_first->Result(), second->Result()));
        } catch (...) {
            this->Fail(Engine::CurrentError());
        }
    }

private:
    MonadPtr<T> _first;
    Binder _binder;
    Selector _selector;
};

// Runs a monad, and another in its place if it fails. Exceptions of the handler are not caught.
template <class T>
class CatchMonad final : public RunningMonad<T> {
public:
    using Handler = std::function<MonadPtr<T>(const Engine::ErrorPtr&)>;

    CatchMonad(MonadPtr<T> first, Handler handler) : _first(std::move(first)), _handler(std::move(handler)) {}

protected:
    Routine Run() override {
        co_yield _first->Do();
        // The job that ran last decides the outcome: the first one, or the one the handler made.
        // If that one fails too, its error is passed on and the handler is not asked again.
        MonadPtr<T> last = _first;
        if (_first->Error()) {
            last = _handler(_first->Error());
            co_yield last->Do();
        }
        if (last->Error()) {
            this->Fail(last->Error());
        } else {
            this->Accept(last->Result());
        }
    }

private:
    MonadPtr<T> _first;
    Handler _handler;
};

template <class T>
template <class F>
auto IMonad<T>::Then(F next) {
    if constexpr (std::is_void_v<std::invoke_result_t<F&, const T&>>) {
        // A function without a result cannot be bound directly, so it is given None to return and
        // goes through Map.
        return Map([next = std::move(next)](const T& result) mutable {
            next(result);
            return None();
        });
    } else {
        using U = typename std::invoke_result_t<F&, const T&>::element_type::Type;
        // U is the value type of the monad that `next` returns. If the first job gives a string
        // and `next` returns a MonadPtr<int>, this is a BindMonad<string, int, int>, whose
        // selector drops the string and passes on the int.
        return MonadPtr<U>(std::make_shared<BindMonad<T, U, U>>(this->shared_from_this(), std::move(next),
                                                                [](const T&, const U& second) { return second; }));
    }
}

template <class T>
template <class F>
auto IMonad<T>::Map(F map) {
    using U = std::decay_t<std::invoke_result_t<F&, const T&>>;
    // The second job is the shared, already complete one, so `map` does its work as the selector,
    // and BindMonad turns what it throws into the error. Mapping an int to a string gives a
    // BindMonad<int, None, string>.
    return MonadPtr<U>(std::make_shared<BindMonad<T, None, U>>(
        this->shared_from_this(), [](const T&) { return Monad::NoneMonad(); },
        [map = std::move(map)](const T& result, None) mutable { return map(result); }));
}

template <class T>
template <class F>
std::shared_ptr<IMonad<T>> IMonad<T>::Catch(F handler) {
    // shared_from_this keeps the first job alive in the new one, and needs it to be held by a
    // shared_ptr already.
    return std::make_shared<CatchMonad<T>>(this->shared_from_this(), std::move(handler));
}

}  // namespace Tavrin::Tessel
