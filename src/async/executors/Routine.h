#pragma once

#include <coroutine>
#include <exception>
#include <memory>
#include <optional>
#include <type_traits>
#include <utility>

#include "engine/core/Error.h"
#include "engine/core/Referable.h"

namespace Tavrin::Tessel {
class Routine;
}

namespace Dravel {
class ICoroutine;
// Steps it until it is finished; the first time at once.
Tavrin::Tessel::Routine Join(std::shared_ptr<ICoroutine> routine);
}  // namespace Dravel

namespace Tavrin::Tessel {

class AnyMonad;

// Hears why a job has failed.
class IFailable {
public:
    virtual ~IFailable() = default;
    virtual void Fail(Engine::ErrorPtr error) = 0;
};

// `co_yield NextFrame;` ends a step: the body goes on at the next resume.
struct NextFrameMark {};
inline constexpr NextFrameMark NextFrame;

// What a routine asks of whoever runs it.
enum class Yield {
    NextFrame,
    Nested,  // run another body first; the routine sees to that by itself
    Spawn,   // run another body beside this one
    Become,  // run another body in the place of this one
};

class Operation;

// Work that runs a little each frame: a function that yields. It owns its frame, and letting go of it runs the clean-up
// of its locals. A body may yield NextFrame, another Routine (which runs at once, in the same step), an operation of
// Coroutine or a composable routine. While a body waits for another, the inner one owns the outer one.
//
// A yielded monad is run, and gives its result:
//     const auto mail = co_yield _user.ClaimMail(id);
// If it fails, the body ends there with its clean-up, and its job gets the error; without a job, the log does. A body
// that waits for this one goes on.
//
// A member function of a component that is a routine keeps the component's memory to its end, on whatever executor. If
// the component may be destroyed meanwhile, the body asks IsPresent() after it has waited.
class [[nodiscard]] Routine {
public:
    struct promise_type;

    // Ends at once.
    Routine() = default;
    Routine(Routine&& other) noexcept : _frame(std::exchange(other._frame, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept {
        Routine dropped(std::exchange(_frame, std::exchange(other._frame, nullptr)));
        return *this;
    }
    ~Routine() {
        if (_frame) Drop();
    }

    explicit operator bool() const { return _frame != nullptr; }

    // Runs on to the next thing that isn't a nested body; false once all has ended. An exception that leaves a body
    // leaves this call too; the body has then ended, and the next call goes on with the one that waited for it.
    bool MoveNext();
    Yield Current() const;
    // The body that Spawn or Become names.
    Routine TakeTarget();

    // Lets the running body go and puts another in its place; bodies that wait for it then wait for the other.
    void Become(Routine target);

    // Keeps what the body uses until its clean-up is done.
    void Keep(std::shared_ptr<const void> owner);
    // The job that this body does: it hears of exceptions from here and from bodies nested in here.
    void SetJob(IFailable* job);
    // Tells the nearest job; false when there is none.
    bool Fail(const Engine::ErrorPtr& error);

private:
    using Frame = std::coroutine_handle<promise_type>;

    explicit Routine(Frame frame) : _frame(frame) {}
    void Drop();
    void Leave();
    void EndInner();
    void GoOn();
    void Nest(Routine inner);
    [[noreturn]] void Rethrow();

    Frame _frame;
};

// What Coroutine::Spawn and Coroutine::Become make, to be yielded once.
class [[nodiscard]] Operation {
private:
    friend class Coroutine;
    friend struct Routine::promise_type;
    Operation(Yield kind, Routine target) : _kind(kind), _target(std::move(target)) {}

    Yield _kind;
    Routine _target;
};

struct Routine::promise_type {
    std::optional<Engine::Hold<const Engine::Referable>> self;  // goes last
    Yield yielded = Yield::NextFrame;
    Routine target;
    Routine outer;                      // waits for this one
    const AnyMonad* awaited = nullptr;  // what the target does
    IFailable* job = nullptr;
    std::exception_ptr exception;
    std::shared_ptr<const void> kept;

    promise_type() = default;
    // The compiler takes this one for a body that belongs to such an object, or has it as its first parameter.
    template <class... Args>
    explicit promise_type(const Engine::Referable& self, const Args&...) : self(&self) {}

    Routine get_return_object() { return Routine(Frame::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { exception = std::current_exception(); }

    std::suspend_always yield_value(NextFrameMark) {
        yielded = Yield::NextFrame;
        return {};
    }
    std::suspend_always yield_value(Routine inner) {
        yielded = Yield::Nested;
        target = std::move(inner);
        return {};
    }
    template <class M>
        requires std::is_convertible_v<M*, AnyMonad*>
    auto yield_value(std::shared_ptr<M> monad) {
        struct Result : std::suspend_always {
            std::shared_ptr<M> monad;
            explicit Result(std::shared_ptr<M> monad) : monad(std::move(monad)) {}
            typename M::Type await_resume() const { return monad->Result(); }
        };
        yielded = Yield::Nested;
        target = monad->Do();
        awaited = monad.get();
        return Result(std::move(monad));
    }
    std::suspend_always yield_value(Operation operation) {
        yielded = operation._kind;
        target = std::move(operation._target);
        return {};
    }
    template <class T>
        requires std::is_convertible_v<T*, Dravel::ICoroutine*>
    std::suspend_always yield_value(std::shared_ptr<T> routine) {
        return yield_value(Dravel::Join(std::move(routine)));
    }
    // A routine yields; it never awaits.
    void await_transform() = delete;
};

inline bool Routine::MoveNext() {
    while (_frame) {
        if (!_frame.done()) [[likely]] {
            _frame.resume();
            promise_type& promise = _frame.promise();
            if (promise.exception) [[unlikely]]
                Rethrow();
            if (!_frame.done()) [[likely]] {
                if (promise.yielded != Yield::Nested) return true;
                Nest(std::move(promise.target));
                continue;
            }
        }
        EndInner();
    }
    return false;
}

inline Yield Routine::Current() const { return _frame.promise().yielded; }

}  // namespace Tavrin::Tessel
