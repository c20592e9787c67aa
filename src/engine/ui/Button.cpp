/*
 * Turns pointer events into a pressed state, a tint and calls to listeners. Button and Toggle run
 * the calls from their fields before they raise their signal.
 */
#include "engine/ui/Button.h"

namespace Engine {

void Selectable::Fields(FieldVisitor& v) {
    v("interactable", _interactable);
    v("tints", _tints);
    v("pressedTint", _pressedTint);
    v("disabledTint", _disabledTint);
    v("onPress", _onPress);
    v("onRelease", _onRelease);
}

void Selectable::OnPointerDown(PointerEvent&) {
    if (!_interactable) return;
    _isPressed = true;
    InvokeAll(_onPress);
}

// Only a press that was taken gets a release, even if the widget stopped being interactable in
// between.
void Selectable::OnPointerUp(PointerEvent&) {
    if (std::exchange(_isPressed, false)) InvokeAll(_onRelease);
}

void Selectable::Style(CanvasStyle& style, const Matrix&) const {
    if (!_tints) return;
    if (!_interactable) {
        style.tint = style.tint * _disabledTint;
    } else if (_isPressed) {
        style.tint = style.tint * _pressedTint;
    }
}

void Button::Fields(FieldVisitor& v) {
    Selectable::Fields(v);
    v("onClick", _onClick);
}

void Button::Click() {
    InvokeAll(_onClick);
    Clicked.Raise();
}

void Toggle::Fields(FieldVisitor& v) {
    Selectable::Fields(v);
    v("isOn", _isOn);
    v(Key("onGraphic").Optional(), _onGraphic);
    v(Key("offGraphic").Optional(), _offGraphic);
    v("onChange", _onChange);
}

void Toggle::Show() {
    if (Graphic* graphic = _onGraphic.Get()) graphic->SetEnabled(_isOn);
    if (Graphic* graphic = _offGraphic.Get()) graphic->SetEnabled(!_isOn);
}

void Toggle::SetOn(bool on) {
    // The same value again tells nobody, so two toggles that copy each other don't go round
    // forever.
    if (on == _isOn) return;
    _isOn = on;
    Show();
    InvokeAll(_onChange, on);
    Changed.Raise(on);
}

}  // namespace Engine
