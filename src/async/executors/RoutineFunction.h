#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <typeinfo>
#include <utility>

#include "async/executors/Routine.h"

namespace Tavrin::Tessel {

// A function that makes a routine at each call. The routine keeps the function's captures, so a lambda that is a
// coroutine may use them to its end. Copies are the same function, and compare equal.
template <class... Args>
class RoutineFunction {
public:
    RoutineFunction() = default;
    RoutineFunction(std::nullptr_t) {}
    template <class F>
        requires(!std::derived_from<std::remove_cvref_t<F>, RoutineFunction> &&
                 std::is_invocable_r_v<Routine, std::decay_t<F>&, Args...>)
    RoutineFunction(F&& function) : _closure(std::make_shared<Of<std::decay_t<F>>>(std::forward<F>(function))) {}

    Routine operator()(Args... args) const {
        const std::shared_ptr<Closure> closure = _closure;
        Routine routine = closure->Call(std::forward<Args>(args)...);
        routine.Keep(closure);
        return routine;
    }

    explicit operator bool() const { return _closure != nullptr; }
    friend bool operator==(const RoutineFunction& a, const RoutineFunction& b) { return a._closure == b._closure; }

    // What the function was made from.
    const std::type_info& Type() const { return _closure->Type(); }

private:
    struct Closure {
        virtual ~Closure() = default;
        virtual Routine Call(Args... args) = 0;
        virtual const std::type_info& Type() const = 0;
    };
    template <class F>
    struct Of final : Closure {
        F function;
        template <class From>
        explicit Of(From&& from) : function(std::forward<From>(from)) {}
        Routine Call(Args... args) override { return std::invoke(function, std::forward<Args>(args)...); }
        const std::type_info& Type() const override { return typeid(F); }
    };

    std::shared_ptr<Closure> _closure;
};

}  // namespace Tavrin::Tessel
