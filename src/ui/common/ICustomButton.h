#pragma once

#include "engine/core/Signal.h"
#include "engine/math/Vector.h"

// What any button of the game tells, whether it lies on a page or stands in the world.
class ICustomButton {
public:
    virtual ~ICustomButton() = default;

    // Whether the pointer is pressed, and the press began here.
    virtual Engine::Signal<bool>& OnEnterEvent() = 0;
    virtual Engine::Signal<bool>& OnExitEvent() = 0;
    virtual Engine::Signal<>& OnClickEvent() = 0;
    virtual Engine::Signal<>& OnPressEvent() = 0;
    virtual Engine::Signal<>& OnReleaseEvent() = 0;
    // With the pointer's place on the screen.
    virtual Engine::Signal<Engine::Vector2>& OnBeginDragEvent() = 0;
    virtual Engine::Signal<Engine::Vector2>& OnDragEvent() = 0;
    virtual Engine::Signal<Engine::Vector2>& OnEndDragEvent() = 0;
};
