#include "ui/common/GestureArea.h"

#include "engine/render/Screen.h"

namespace Tavrin::Omber::Common::GUIUtility {

float GestureArea::WayOf(const Engine::PointerEvent& event) const {
    return (event.position.x - event.pressPosition.x) / static_cast<float>(Part<Engine::Screen>().Width());
}

void GestureArea::OnPointerClick(Engine::PointerEvent&) {
    if (_interactable && !_clickAfterDrag) _onClick.Raise();
}

void GestureArea::OnDrag(Engine::PointerEvent&) {
    if (_interactable) _clickAfterDrag = true;
}

void GestureArea::OnEndDrag(Engine::PointerEvent& event) {
    // Switched off in the middle of a drag, it still hears the next click.
    _clickAfterDrag = false;
    if (!_interactable || event.dragged != &Object()) return;
    const float way = WayOf(event);
    if (way > kSwipe) _onSlideRight.Raise();
    if (way < -kSwipe) _onSlideLeft.Raise();
}

}  // namespace Tavrin::Omber::Common::GUIUtility
