#pragma once

namespace Tavrin::Omber::Tutorial {

// What is wanted of something on the screen. However often that changes, it is applied once a frame, and only when it
// is new.
template <class T>
class Deferred {
public:
    const T& Wanted() const { return _wanted; }
    void Want(const T& value) { _wanted = value; }
    template <class F>
    void Apply(F&& apply) {
        if (_wanted == _applied) return;
        _applied = _wanted;
        apply(_applied);
    }

private:
    T _wanted{}, _applied{};
};

}  // namespace Tavrin::Omber::Tutorial
