#pragma once

#include "engine/core/Clock.h"
#include "ui/common/ICustomButton.h"

namespace Tavrin::Omber::Common::GUIUtility {

// What a button needs that acts again and again while it is pressed, or pressed fast. In real time.
class ContinuousClickButtonLogicImpl {
public:
    explicit ContinuousClickButtonLogicImpl(const Engine::Clock& clock, float continuousClickingInterval = 0.3f)
        : _clock(clock), _continuousClickingInterval(continuousClickingInterval) {}

    void RegisterOnButton(ICustomButton& button) {
        button.OnPressEvent().Connect(_connections, [this] { PointerDown(); });
        button.OnExitEvent().Connect(_connections, [this](bool wasPressed) { PointerExit(wasPressed); });
        button.OnEnterEvent().Connect(_connections, [this](bool isPressed) { PointerEnter(isPressed); });
        button.OnReleaseEvent().Connect(_connections, [this] { PointerUp(); });
        button.OnClickEvent().Connect(_connections, [this] { ClickAction.Raise(); });
    }
    void UnRegisterFromButton() { _connections.Disconnect(); }
    void ResetState() { _isPressed = false; }

    bool IsPressed() const { return _isPressed; }
    bool IsContinuousClicking() const { return SinceLastPress() < _continuousClickingInterval; }
    // In seconds; 0 while it isn't pressed.
    float PressedDuration() const { return _isPressed ? SinceLastPress() : 0; }

    // Pressed, also by coming back with the finger down; clicked; let go; pressed soon after the press before.
    Engine::Signal<> TriggerAction, ClickAction, ReleaseAction, ContinuousClickingAction;

private:
    float SinceLastPress() const { return static_cast<float>(_clock.RealTime() - _lastPressedTime); }

    void PointerDown() {
        _isPressed = true;
        if (IsContinuousClicking()) ContinuousClickingAction.Raise();
        PointerEnter(true);
    }
    void PointerEnter(bool isPressed) {
        if (!isPressed) return;
        _isPressed = true;
        _lastPressedTime = _clock.RealTime();
        TriggerAction.Raise();
    }
    void PointerUp() {
        if (_isPressed) PointerExit(true);
    }
    void PointerExit(bool wasPressed) {
        if (!wasPressed) return;
        _isPressed = false;
        ReleaseAction.Raise();
    }

    const Engine::Clock& _clock;
    float _continuousClickingInterval;
    bool _isPressed = false;
    double _lastPressedTime = 0;
    Engine::Connections _connections;
};

}  // namespace Tavrin::Omber::Common::GUIUtility
