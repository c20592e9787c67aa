#include "guild/common/TextResizer.h"

namespace Tavrin::Omber::GUI::Guild {

void TextResizer::Fields(Engine::FieldVisitor& v) {
    v("_referenceTarget", _referenceTarget);
    v("_text", _text);
    v("_contentSizeFitter", _contentSizeFitter);
}

void TextResizer::OnRectChanged() {
    if (!_referenceTarget || !_text || !_contentSizeFitter) return;
    const Engine::Vector2 size = Object().Rect()->Size(), most = _referenceTarget->Size();
    if (size == _prevSize) return;
    _prevSize = size;
    if (size.x > most.x || size.y > most.y) {
        SetShrinks(true);
    } else if (!_contentSizeFitter->IsEnabled()) {
        SetShrinks(false);
    }
}

void TextResizer::SetShrinks(bool shrinks) {
    const Engine::Ref<Engine::Label> text = _text;
    if (shrinks) {
        _contentSizeFitter->SetEnabled(false);
        Engine::RectTransform& rect = *Object().Rect();
        rect.SetAnchors({0, 0}, {1, 1});
        rect.SetOffsets({}, {});
    }
    text->Change([&](Engine::TextSettings& settings) { settings.bestFit = shrinks; });
    if (!shrinks) _contentSizeFitter->SetEnabled(true);
}

void GuildContentSizeFitter::OnRectChanged() {
    SizeFitter::OnRectChanged();
    OnSizeChanged.Raise(Object().Rect()->SizeDelta());
}

void ArrowController::Fields(Engine::FieldVisitor& v) {
    v("_active", _active);
    v("_inActive", _inActive);
}

}  // namespace Tavrin::Omber::GUI::Guild
