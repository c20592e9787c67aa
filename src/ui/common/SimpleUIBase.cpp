#include "ui/common/SimpleUIBase.h"

#include <array>
#include <optional>

#include "engine/data/EnumNames.h"
#include "engine/ui/PointerEvents.h"

namespace {

using enum SimpleUIBase::TriggerType;

struct Trigger {
    SimpleUIBase::TriggerType inverse;
    std::optional<Engine::PointerKind> pointer;
};
constexpr std::array<Trigger, 10> kTriggers{{
    {None, {}},
    {OnUiPanelClose, {}},
    {OnUiPanelShow, {}},
    {OnRelease, Engine::PointerKind::Down},
    {OnPress, Engine::PointerKind::Up},
    {OnDragOut, Engine::PointerKind::Enter},
    {OnDragIn, Engine::PointerKind::Exit},
    {OnObjectDisabled, {}},
    {OnObjectEnabled, {}},
    {OnTriggerByOther, {}},
}};

Trigger Of(SimpleUIBase::TriggerType type) {
    const auto index = static_cast<std::size_t>(type);
    return index < kTriggers.size() ? kTriggers[index] : Trigger{None, {}};
}

}  // namespace

ENUM_NAMES(SimpleUIBase::TriggerType, Name, None, OnUiPanelShow, OnUiPanelClose, OnPress, OnRelease, OnDragIn,
           OnDragOut, OnObjectEnabled, OnObjectDisabled, OnTriggerByOther)

SimpleUIBase::TriggerType SimpleUIBase::InverseOf(TriggerType type) { return Of(type).inverse; }

void SimpleUIBase::Fields(Engine::FieldVisitor& v) {
    v("triggerPanel", triggerPanel);
    v("triggerType", triggerType);
}

void SimpleUIBase::OnCreate() { ListenToPointer(triggerType); }

void SimpleUIBase::ListenToPointer(TriggerType type) {
    const auto kind = Of(type).pointer;
    if (!kind) return;
    auto* events = Get<Engine::EventTrigger>();
    if (!events) events = Object().AddComponent<Engine::EventTrigger>();
    events->Add(*kind, [self = Engine::Ref(this), type](Engine::PointerEvent&) {
        if (self) self->DoAction(type);
    });
}

void SimpleUIBase::OnEnable() {
    if (!IsPlayingOnDisableAnimation) DoAction(TriggerType::OnObjectEnabled);
}
