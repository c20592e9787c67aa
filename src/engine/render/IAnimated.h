#pragma once

namespace Engine {

// A component that moves on by itself, once a frame, in game time, while it is switched on: particles, rigs.
class IAnimated {
public:
    virtual ~IAnimated() = default;
    virtual void Animate(float seconds) = 0;
};

}  // namespace Engine
