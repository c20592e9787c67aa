#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/PointerEvents.h"

namespace Tavrin::Omber::Common::GUIUtility {

class ICustomGesture {
public:
    virtual ~ICustomGesture() = default;
    virtual Engine::Signal<>& SlideLeftEvent() = 0;
    virtual Engine::Signal<>& SlideRightEvent() = 0;
    virtual Engine::Signal<>& ClickEvent() = 0;
};

// An area that is swiped to the left or right, or clicked.
class GestureArea final : public Engine::Component,
                          public ICustomGesture,
                          public Engine::IPointerClickHandler,
                          public Engine::IDragHandler,
                          public Engine::IEndDragHandler {
public:
    static constexpr float kSwipe = 0.03f;  // a longer way is a swipe; ways are shares of the screen's width

    void Fields(Engine::FieldVisitor& v) override { v("interactable", _interactable); }
    void SetInteractable(bool value) { _interactable = value; }

    Engine::Signal<>& SlideLeftEvent() override { return _onSlideLeft; }
    Engine::Signal<>& SlideRightEvent() override { return _onSlideRight; }
    Engine::Signal<>& ClickEvent() override { return _onClick; }

    // From the press to where it is now, to the right.
    float WayOf(const Engine::PointerEvent& event) const;

    void OnPointerClick(Engine::PointerEvent& event) override;
    void OnDrag(Engine::PointerEvent& event) override;
    void OnEndDrag(Engine::PointerEvent& event) override;

private:
    bool _interactable = true;
    bool _clickAfterDrag = false;
    Engine::Signal<> _onSlideLeft, _onSlideRight, _onClick;
};

}  // namespace Tavrin::Omber::Common::GUIUtility
