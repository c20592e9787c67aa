#pragma once

#include <memory>
#include <type_traits>
#include <utility>

namespace Engine {

// A function borrowed for the length of a call: a pointer and an address, nothing is copied or allocated.
template <class Signature>
class FunctionRef;

template <class R, class... Args>
class FunctionRef<R(Args...)> {
public:
    template <class F>
        requires(!std::is_same_v<std::remove_cvref_t<F>, FunctionRef> && std::is_invocable_r_v<R, F&, Args...>)
    FunctionRef(F&& function)
        : _function(const_cast<void*>(static_cast<const void*>(std::addressof(function)))),
          _call([](void* f, Args... args) -> R {
              return (*static_cast<std::remove_reference_t<F>*>(f))(std::forward<Args>(args)...);
          }) {}

    R operator()(Args... args) const { return _call(_function, std::forward<Args>(args)...); }

private:
    void* _function;
    R (*_call)(void*, Args...);
};

}  // namespace Engine
