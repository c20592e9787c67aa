#pragma once

#include <memory>
#include <utility>

#include "async/executors/Routine.h"
#include "async/executors/RoutineFunction.h"

namespace Tavrin::Tessel {

// The result of what has none.
struct None {
    friend bool operator==(None, None) = default;
};

// A job, whatever it produces.
class AnyMonad {
public:
    virtual ~AnyMonad() = default;
    // None after a success. Read it before the result, and both only once the routine of Do() has ended.
    virtual const Engine::ErrorPtr& Error() const = 0;
    // The routine that does the job, for whoever asks for the error himself: `co_yield monad->Do();`. All others write
    // `co_yield monad`; see Routine. It costs no frame of its own, and keeps the monad.
    virtual Routine Do() = 0;
};

// An asynchronous job that produces a value or fails. Lives in a shared_ptr.
template <class T>
class IMonad : public AnyMonad, public std::enable_shared_from_this<IMonad<T>> {
public:
    using Type = T;

    virtual const T& Result() const = 0;

    // Each makes a new job of this one and more; see Chains.h. They start in the step in which this one ends.
    //   Then: runs the monad that `next` makes of the result; or just calls it, if it returns nothing.
    //   Map: the result becomes what `map` returns.
    //   Catch: runs the monad that `handler` makes of the error, in place of a failure.
    // What `next` and `map` throw becomes the new job's error.
    template <class F>
    auto Then(F next);
    template <class F>
    auto Map(F map);
    template <class F>
    std::shared_ptr<IMonad<T>> Catch(F handler);
};

template <class T>
using MonadPtr = std::shared_ptr<IMonad<T>>;

// Where a job reports its outcome. The last report counts; without any it has succeeded with an empty result.
template <class T>
class IReturn : public IFailable {
public:
    virtual void Accept(T result) = 0;
};

// A failure is never taken for a success, even if nobody has said what it was.
inline Engine::ErrorPtr Named(Engine::ErrorPtr error) {
    return error ? std::move(error) : Engine::MakeError("failed without naming an error");
}

// Complete from the start; may be run any number of times.
template <class T>
class SimpleMonad final : public IMonad<T> {
public:
    explicit SimpleMonad(T result) : _result(std::move(result)) {}
    explicit SimpleMonad(Engine::ErrorPtr error) : _error(Named(std::move(error))) {}

    const T& Result() const override { return _result; }
    const Engine::ErrorPtr& Error() const override { return _error; }
    Routine Do() override { return {}; }

private:
    T _result{};
    Engine::ErrorPtr _error;
};

// A job of one's own: derive, and do it in Run(), which reports through Accept and Fail. Each Do() starts anew. An
// exception that leaves Run() is the error too.
template <class T>
class RunningMonad : public IMonad<T>, public IReturn<T> {
public:
    const T& Result() const override { return _result; }
    const Engine::ErrorPtr& Error() const override { return _error; }

    Routine Do() final {
        _result = T();
        _error = nullptr;
        Routine routine = Run();
        routine.SetJob(this);
        routine.Keep(this->weak_from_this().lock());
        return routine;
    }

    void Accept(T result) override {
        _error = nullptr;
        _result = std::move(result);
    }
    void Fail(Engine::ErrorPtr error) override { _error = Named(std::move(error)); }

protected:
    virtual Routine Run() = 0;

private:
    T _result{};
    Engine::ErrorPtr _error;
};

// A job written on the spot: a coroutine that is given the channel for its outcome, valid until it ends.
template <class T>
class BlockMonad final : public RunningMonad<T> {
public:
    using Block = RoutineFunction<IReturn<T>&>;

    explicit BlockMonad(Block impl) : _doImpl(std::move(impl)) {}

protected:
    Routine Run() override { return _doImpl(*this); }

private:
    Block _doImpl;
};

namespace Monad {

template <class T>
MonadPtr<T> Of(T result) {
    return std::make_shared<SimpleMonad<T>>(std::move(result));
}
template <class T>
MonadPtr<T> Failed(Engine::ErrorPtr error) {
    return std::make_shared<SimpleMonad<T>>(std::move(error));
}
// Monad::Do<int>([=](IReturn<int>& job) -> Routine { ... })
template <class T>
MonadPtr<T> Do(typename BlockMonad<T>::Block block) {
    return std::make_shared<BlockMonad<T>>(std::move(block));
}
// Has succeeded; shared by all.
const MonadPtr<None>& NoneMonad();

}  // namespace Monad
}  // namespace Tavrin::Tessel

#include "async/monads/Chains.h"
