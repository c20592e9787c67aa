/*
 * Raises the button's signals from pointer calls and shares drags with a scroll view above it. The
 * scroll view is served first and whatever the button's state, so a list can still be dragged by a
 * button that isn't interactable. A press clears the drag mark, a drag sets it, and the click
 * reads it.
 */
#include "ui/common/PointerButton.h"

#include "engine/scene/CallAll.h"
#include "engine/ui/ScrollView.h"

namespace Tavrin::Omber::Common::GUIUtility {

using Engine::PointerEvent;

void PointerButton::OnPointerEnter(PointerEvent& event) {
    // True only when the pointer is pressed and the event's handler is this very object; a press
    // that belongs to another object gives false.
    if (_interactable) _onEnter.Raise(event.isPressed && event.handler == &Object());
}
void PointerButton::OnPointerExit(PointerEvent& event) {
    if (_interactable) _onExit.Raise(event.isPressed && event.handler == &Object());
}

void PointerButton::OnPointerDown(PointerEvent&) {
    if (!_interactable) return;
    _clickAfterDrag = false;
    _onPress.Raise();
}
void PointerButton::OnPointerUp(PointerEvent&) {
    if (_interactable) _onRelease.Raise();
}
void PointerButton::OnPointerClick(PointerEvent&) {
    if (_interactable && !_clickAfterDrag) _onClick.Raise();
}

Engine::SceneObject* PointerButton::ScrollAbove() const {
    // The search begins at the parent, so a scroll view on the button's own object doesn't count.
    const Engine::SceneObject* const parent = Object().Parent();
    auto* const scroll = parent ? parent->GetInParents<Engine::ScrollView>() : nullptr;
    return scroll ? &scroll->Object() : nullptr;
}

void PointerButton::OnDragPossible(PointerEvent& event) {
    Engine::CallAll<&Engine::IDragHandler::OnDragPossible>(ScrollAbove(), event);
}

void PointerButton::OnBeginDrag(PointerEvent& event) {
    // Kept for the whole drag, so that OnDrag and OnEndDrag reach the same object that was told of
    // the beginning.
    _parentScroll = ScrollAbove();
    Engine::CallAll<&Engine::IBeginDragHandler::OnBeginDrag>(_parentScroll.Get(), event);
    if (_interactable) _onBeginDrag.Raise(event.position);
}

void PointerButton::OnDrag(PointerEvent& event) {
    Engine::CallAll<&Engine::IDragHandler::OnDrag>(_parentScroll.Get(), event);
    if (!_interactable) return;
    _clickAfterDrag = true;
    _onDrag.Raise(event.position);
}

void PointerButton::OnEndDrag(PointerEvent& event) {
    Engine::CallAll<&Engine::IEndDragHandler::OnEndDrag>(_parentScroll.Get(), event);
    _parentScroll = nullptr;
    if (_interactable) _onEndDrag.Raise(event.position);
}

}  // namespace Tavrin::Omber::Common::GUIUtility
