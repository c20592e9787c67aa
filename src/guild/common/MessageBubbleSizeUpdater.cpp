#include "guild/common/MessageBubbleSizeUpdater.h"

namespace Tavrin::Omber::GUI::Guild {

void MessageBubbleSizeUpdater::Fields(Engine::FieldVisitor& v) {
    v("_paddingTop", _paddingTop);
    v("_paddingBottom", _paddingBottom);
    v("_paddingLeft", _paddingLeft);
    v("_paddingRight", _paddingRight);
    v("_container", _container);
}

void MessageBubbleSizeUpdater::OnRectChanged() {
    if (!_container) return;
    const Engine::Vector2 own = Object().Rect()->Size();
    const Engine::Vector2 size{own.x + _paddingLeft + _paddingRight, own.y + _paddingTop + _paddingBottom};
    _container->SetSize(0, size.x);
    _container->SetSize(1, size.y);
    OnSizeChanged.Raise(size);
}

}  // namespace Tavrin::Omber::GUI::Guild
