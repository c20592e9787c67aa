#pragma once

#include "engine/core/Signal.h"
#include "engine/math/Vector.h"

namespace Tavrin::Omber::Common::GUIUtility {

// With a place on the screen, in pixels.
using ScreenPositionEvent = Engine::Signal<Engine::Vector2>;

// Something to press, whatever it looks like.
class ICustomButton {
public:
    virtual ~ICustomButton() = default;
    // Whether the finger that comes or goes had pressed this button.
    virtual Engine::Signal<bool>& OnEnterEvent() = 0;
    virtual Engine::Signal<bool>& OnExitEvent() = 0;
    virtual Engine::Signal<>& OnClickEvent() = 0;
    virtual Engine::Signal<>& OnPressEvent() = 0;
    virtual Engine::Signal<>& OnReleaseEvent() = 0;
    virtual ScreenPositionEvent& OnBeginDragEvent() = 0;
    virtual ScreenPositionEvent& OnDragEvent() = 0;
    virtual ScreenPositionEvent& OnEndDragEvent() = 0;
};

}  // namespace Tavrin::Omber::Common::GUIUtility
