#pragma once

namespace Engine {

// Moves with a mouse's wheel, when the pointer is over it or something below it. Of several only the nearest does.
class IWheelHandler {
public:
    virtual ~IWheelHandler() = default;
    // Above 0 towards the beginning.
    virtual void Wheel(float notches) = 0;
};

}  // namespace Engine
