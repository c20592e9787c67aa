#pragma once

#include "engine/scene/BoundCall.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/PointerEvents.h"

namespace Engine {

// Base of the widgets that are pressed. While it is pressed or can't be used, a tint lies over it and all below it.
class Selectable : public Component, public ICanvasStyler, public IPointerDownHandler, public IPointerUpHandler {
public:
    void Fields(FieldVisitor& v) override;
    void OnDisable() override { _isPressed = false; }

    // False: it still takes the press, but does nothing.
    bool IsInteractable() const { return _interactable; }
    void SetInteractable(bool interactable) { _interactable = interactable; }
    bool IsPressed() const { return _isPressed; }

    void OnPointerDown(PointerEvent&) override;
    void OnPointerUp(PointerEvent&) override;
    void Style(CanvasStyle& style, const Matrix&) const override;

private:
    bool _interactable = true;
    bool _tints = true;
    Color _pressedTint{0.949f, 0.863f, 0.784f, 1}, _disabledTint{0.63f, 0.56f, 0.53f, 1};
    std::vector<BoundCall> _onPress, _onRelease;
    bool _isPressed = false;
};

// Tells its listeners of clicks, in the order of adding.
class Button : public Selectable, public IPointerClickHandler {
public:
    void Fields(FieldVisitor& v) override;
    void OnPointerClick(PointerEvent&) override {
        if (IsInteractable()) Click();
    }
    // As if it had been clicked, also while it isn't interactable.
    void Click();

    Signal<> Clicked;

private:
    std::vector<BoundCall> _onClick;
};

// On or off.
class Toggle : public Selectable, public IPointerClickHandler {
public:
    void Fields(FieldVisitor& v) override;
    void OnEnable() override { Show(); }
    void OnFieldsChanged() override { Show(); }
    void OnPointerClick(PointerEvent&) override {
        if (IsInteractable()) SetOn(!_isOn);
    }

    bool IsOn() const { return _isOn; }
    void SetOn(bool on);

    Signal<bool> Changed;

private:
    void Show();

    std::vector<BoundCall> _onChange;
    bool _isOn = false;
    Ref<Graphic> _onGraphic, _offGraphic;  // each is seen in one state
};

}  // namespace Engine
