#include "guild/common/ItemTips.h"

#include "engine/core/Clock.h"
#include "ui/shell/ItemInfo.h"

namespace Tavrin::Omber::GUI::Guild {

void ItemTips::Fields(Engine::FieldVisitor& v) {
    v("_tipEventSenders", _tipEventSenders);
    v("_itemInfoPanel", _itemInfoPanel);
    v("_direction", _direction);
    v("_width", _width);
    v("_interval", _interval);
}

void ItemTips::OnCreate() {
    _itemInfoPanel->Initialize();
    const auto show = [this](const TipEventSender::LocalizeParams& text, const Engine::Box3& bounds) {
        Show(text, bounds);
    };
    const auto hide = [this](const TipEventSender::LocalizeParams&, const Engine::Box3&) { _itemInfoPanel->EndShow(); };
    for (const auto& sender : _tipEventSenders) {
        for (auto* const event : {&sender->OnPress, &sender->OnEnterAndHold}) event->Connect(Owned(), show);
        for (auto* const event : {&sender->OnRelease, &sender->OnLeave}) event->Connect(Owned(), hide);
    }
}

void ItemTips::Show(const TipEventSender::LocalizeParams& text, const Engine::Box3& bounds) {
    const double now = Clock().Time();
    if (now - _lastShown <= _interval) return;
    _itemInfoPanel->ShowInfo(text.TitleKey, text.DescriptionKey, _parameters, bounds, _direction, _width);
    _lastShown = now;
}

}  // namespace Tavrin::Omber::GUI::Guild
