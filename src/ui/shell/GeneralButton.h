#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/PointerEvents.h"
#include "ui/common/ICustomButton.h"

// A button in the world, as large as the collider on its object.
class GeneralButton : public Engine::Component, public ICustomButton, public Engine::IColliderHandler {
public:
    bool isClickable = true;

    Engine::Signal<> OnLockedPress, OnClick, OnPress, OnRelease;
    Engine::Signal<bool> OnEnter, OnExit;

    void Fields(Engine::FieldVisitor& v) override { v("isClickable", isClickable); }
    void SetClickable(bool clickable) { isClickable = clickable; }

    Engine::Signal<bool>& OnEnterEvent() override { return OnEnter; }
    Engine::Signal<bool>& OnExitEvent() override { return OnExit; }
    Engine::Signal<>& OnClickEvent() override { return OnClick; }
    Engine::Signal<>& OnPressEvent() override { return OnPress; }
    Engine::Signal<>& OnReleaseEvent() override { return OnRelease; }
    // It never raises these by itself.
    Engine::Signal<Engine::Vector2>& OnBeginDragEvent() override { return _onBeginDrag; }
    Engine::Signal<Engine::Vector2>& OnDragEvent() override { return _onDrag; }
    Engine::Signal<Engine::Vector2>& OnEndDragEvent() override { return _onEndDrag; }

    void OnColliderPressed() override;
    void OnColliderEntered() override;
    void OnColliderOver() override;
    void OnColliderLeft() override;
    void OnColliderReleased() override;

private:
    Engine::Signal<Engine::Vector2> _onBeginDrag, _onDrag, _onEndDrag;
    bool _isBeingPressed = false;
    bool _isMouseHovered = false;
};
