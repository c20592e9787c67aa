#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <type_traits>
#include <utility>

#include "engine/core/TypeName.h"

namespace Engine {

class Referable;

// What outlives a referable object: whether it is still there, and whether somebody needs its memory.
struct Life {
    std::uint32_t references = 1;  // the object itself counts as one
    std::uint32_t holds = 0;
    bool present = true;  // false from the call on that destroys it

    void Release() {
        if (--references == 0) delete this;
    }
};

// An object that others may refer to without owning it. Main thread only.
class Referable {
public:
    Referable() : _life(new Life) {}
    Referable(const Referable&) = delete;
    Referable& operator=(const Referable&) = delete;
    virtual ~Referable() {
        _life->present = false;
        _life->Release();
    }

    // False from the call on that destroys the object, while its memory may live on.
    bool IsPresent() const { return _life->present; }

    // While this is true, its owner doesn't free a destroyed object.
    bool IsHeld() const { return _life->holds > 0; }

protected:
    void Vanish() { _life->present = false; }

private:
    template <class T>
    friend class Ref;
    template <class T>
    friend class Hold;

    Life* _life;
};

template <class T>
Referable* AsReferable(T* object) {
    if constexpr (std::is_base_of_v<Referable, T>) {
        return const_cast<std::remove_const_t<T>*>(object);
    } else {
        return const_cast<Referable*>(dynamic_cast<const Referable*>(object));
    }
}

[[noreturn]] void ThrowAbsent(std::string_view type, bool destroyed);

// A weak handle to a scene object, a component or an interface of one. It reads as absent once the object is destroyed.
// Using it then throws, which ends that one callback or routine; the log says what was missing. A clean-up asks first:
//     if (_overlay) _overlay->Hide();
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) {
        if (object == nullptr) return;
        if (Referable* referable = AsReferable(object); referable != nullptr && referable->IsPresent()) {
            _object = object;
            _life = referable->_life;
            ++_life->references;
        }
    }
    template <class U>
        requires std::convertible_to<U*, T*>
    Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.Get())) {}
    Ref(const Ref& other) : _object(other._object), _life(other._life) {
        if (_life) ++_life->references;
    }
    Ref(Ref&& other) noexcept
        : _object(std::exchange(other._object, nullptr)), _life(std::exchange(other._life, nullptr)) {}
    Ref& operator=(Ref other) noexcept {
        std::swap(_object, other._object);
        std::swap(_life, other._life);
        return *this;
    }
    ~Ref() {
        if (_life) _life->Release();
    }

    T* Get() const { return _life && _life->present ? _object : nullptr; }
    T* operator->() const {
        T* const object = Get();
        if (!object) [[unlikely]]
            ThrowAbsent(ShortTypeName<T>(), _life != nullptr);
        return object;
    }
    T& operator*() const { return *operator->(); }
    explicit operator bool() const { return Get() != nullptr; }
    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }

private:
    T* _object = nullptr;
    Life* _life = nullptr;
};

// Keeps an object's memory, and that of the scene object it belongs to, after its destruction. A component's routine
// does so by itself from the moment it is made; whoever makes it later, in a function, holds the component until then:
//     return Monad::Do<bool>([self = Hold(this)](IReturn<bool>& ret) { return self->Ask(ret); });
// So does a routine that is no member, by a parameter of this kind.
template <class T>
class Hold {
public:
    Hold(T* object) : _object(object), _life(AsReferable(object)->_life) {
        ++_life->references;
        ++_life->holds;
    }
    Hold(const Hold& other) : Hold(other._object) {}
    Hold& operator=(const Hold&) = delete;
    ~Hold() {
        --_life->holds;
        _life->Release();
    }

    T* operator->() const { return _object; }

private:
    T* _object;
    Life* _life;
};

}  // namespace Engine
