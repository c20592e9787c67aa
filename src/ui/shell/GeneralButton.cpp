#include "ui/shell/GeneralButton.h"

#include "engine/ui/Input.h"

void GeneralButton::OnColliderPressed() {
    if (!isClickable) return OnLockedPress();
    _isBeingPressed = true;
    OnPress();
}

void GeneralButton::OnColliderEntered() {
    if (!isClickable) return;
    _isMouseHovered = true;
    OnEnter(_isBeingPressed);
}

void GeneralButton::OnColliderLeft() {
    if (!isClickable) return;
    _isMouseHovered = false;
    OnExit(_isBeingPressed);
}

// In the frame of a release this comes after it.
void GeneralButton::OnColliderOver() {
    if (!isClickable || !_isBeingPressed || !Part<Engine::Input>().PointerWentUp()) return;
    _isBeingPressed = false;
    OnClick();
}

void GeneralButton::OnColliderReleased() {
    if (isClickable) OnRelease();
    const Engine::PointerEvent& pointer = Part<Engine::Input>().Pointer();
    const bool wasDragged = pointer.isDragging && pointer.dragged;  // by somebody else: that is no click
    if (!_isMouseHovered || wasDragged) _isBeingPressed = false;
}
