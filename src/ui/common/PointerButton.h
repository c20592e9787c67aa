/*
 * Turns the engine's pointer calls into signals that other code reaches through ICustomButton. One
 * flag decides whether signals are raised at all; a second, set by dragging, holds back the click
 * that would follow a drag. Drag calls also go to the nearest scroll view above, whether or not
 * the button is interactable.
 */
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/PointerEvents.h"
#include "ui/common/ICustomButton.h"

namespace Tavrin::Omber::Common::GUIUtility {

// Tells all that the pointer does to its object. In a list, a drag on it also scrolls the list.
class PointerButton final : public Engine::Component,
                            public ICustomButton,
                            public Engine::IPointerEnterHandler,
                            public Engine::IPointerExitHandler,
                            public Engine::IPointerDownHandler,
                            public Engine::IPointerUpHandler,
                            public Engine::IPointerClickHandler,
                            public Engine::IDragHandler,
                            public Engine::IBeginDragHandler,
                            public Engine::IEndDragHandler {
public:
    void Fields(Engine::FieldVisitor& v) override { v("interactable", _interactable); }
    // Raises nothing itself. Switched off in the middle of a press or drag, the button sends no
    // release or end signal, so listeners that wait for one must reset themselves.
    void SetInteractable(bool value) { _interactable = value; }

    // The signals are members, so these references last only as long as the button.
    Engine::Signal<bool>& OnEnterEvent() override { return _onEnter; }
    Engine::Signal<bool>& OnExitEvent() override { return _onExit; }
    Engine::Signal<>& OnClickEvent() override { return _onClick; }
    Engine::Signal<>& OnPressEvent() override { return _onPress; }
    Engine::Signal<>& OnReleaseEvent() override { return _onRelease; }
    Engine::Signal<Engine::Vector2>& OnBeginDragEvent() override { return _onBeginDrag; }
    Engine::Signal<Engine::Vector2>& OnDragEvent() override { return _onDrag; }
    Engine::Signal<Engine::Vector2>& OnEndDragEvent() override { return _onEndDrag; }

    void OnPointerEnter(Engine::PointerEvent& event) override;
    void OnPointerExit(Engine::PointerEvent& event) override;
    void OnPointerDown(Engine::PointerEvent& event) override;
    void OnPointerUp(Engine::PointerEvent& event) override;
    void OnPointerClick(Engine::PointerEvent& event) override;
    // Raises no signal; the call is only passed on to the scroll view above.
    void OnDragPossible(Engine::PointerEvent& event) override;
    void OnBeginDrag(Engine::PointerEvent& event) override;
    void OnDrag(Engine::PointerEvent& event) override;
    void OnEndDrag(Engine::PointerEvent& event) override;

private:
    // The object of the nearest scroll view around it.
    Engine::SceneObject* ScrollAbove() const;

    bool _interactable = true;
    // Set by the first OnDrag while interactable, and cleared by the next press rather than at the
    // end of the drag, so it still holds when the click arrives.
    bool _clickAfterDrag = false;
    Engine::Ref<Engine::SceneObject> _parentScroll;  // while it is dragged
    // The bool tells whether the pointer is pressed with this object as the event's handler.
    Engine::Signal<bool> _onEnter, _onExit;
    Engine::Signal<> _onClick, _onPress, _onRelease;
    Engine::Signal<Engine::Vector2> _onBeginDrag, _onDrag, _onEndDrag;
};

}  // namespace Tavrin::Omber::Common::GUIUtility
