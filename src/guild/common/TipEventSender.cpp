#include "guild/common/TipEventSender.h"

#include <algorithm>

namespace Tavrin::Omber::GUI::Guild {

using Engine::PointerEvent;
using Engine::PointerKind;

void TipEventSender::Fields(Engine::FieldVisitor& v) {
    v("_boxCollider2D", _boxCollider2D);
    v("_localizeParam", _localizeParam);
    v(Engine::Key("_enterAndHoldValidObjects").Optional(), _enterAndHoldValidObjects);
}

void TipEventSender::OnCreate() {
    _eventTrigger = Object().Get<Engine::EventTrigger>();
    if (!_eventTrigger) _eventTrigger = Object().AddComponent<Engine::EventTrigger>();
    if (!_eventTrigger) throw EventTriggerNotFoundException();

    _eventTrigger->Add(PointerKind::Down, [this](PointerEvent& event) {
        if (event.selected.Get() == &Object()) Raise(OnPress);
    });
    _eventTrigger->Add(PointerKind::Up, [this](PointerEvent&) { Raise(OnRelease); });
    _eventTrigger->Add(PointerKind::Enter, [this](PointerEvent& event) {
        Raise(OnEnter);
        const Engine::SceneObject* const from = event.selected.Get();
        const bool isFriend =
            from && (from == &Object() ||
                     std::ranges::any_of(_enterAndHoldValidObjects, [&](auto& one) { return one.Get() == from; }));
        if (event.isDragging && isFriend) Raise(OnEnterAndHold);
    });
    _eventTrigger->Add(PointerKind::Exit, [this](PointerEvent&) { Raise(OnLeave); });
}

void TipEventSender::Raise(const Event& event) const {
    if (_boxCollider2D) event.Raise(_localizeParam, _boxCollider2D->Bounds());
}

}  // namespace Tavrin::Omber::GUI::Guild
