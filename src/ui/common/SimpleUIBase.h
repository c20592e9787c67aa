#pragma once

#include <cstdint>
#include <vector>

#include "ui/common/IUIPanel.h"
#include "ui/common/SimpleAnimator.h"

// Base of what an element of the interface does when something happens to it: it moves, sounds, sparkles.
class SimpleUIBase : public SimpleAnimator {
public:
    enum class TriggerType : std::int32_t {
        None,
        OnUiPanelShow,
        OnUiPanelClose,
        OnPress,
        OnRelease,
        OnDragIn,
        OnDragOut,
        OnObjectEnabled,
        OnObjectDisabled,
        OnTriggerByOther,
    };
    // What undoes the other; the trigger that plays a motion backwards.
    static TriggerType InverseOf(TriggerType type);

    TriggerType triggerType = TriggerType::None;
    // The transitions of a panel that count: those from or to one of these. Empty: all.
    std::vector<Engine::Ref<IUIPanel>> triggerPanel;

    void Fields(Engine::FieldVisitor& v) override;
    void OnCreate() override;
    void OnEnable() override;

    // As if its own trigger had happened.
    void DoAction() { DoAction(triggerType); }
    virtual void DoAction(TriggerType) {}
    virtual float GetDuration() const { return 0; }

    virtual bool HasOnObjectEnabledAnimation() const { return triggerType == TriggerType::OnObjectEnabled; }
    virtual bool HasOnObjectDisabledAnimation() const { return triggerType == TriggerType::OnObjectDisabled; }
    // While its object is kept on to be seen going.
    bool IsPlayingOnDisableAnimation = false;

    void UpdateImpl(float) override {}
    void Restore() override { Initialize(); }

protected:
    // Acts on a trigger whenever the pointer does it; nothing for other triggers.
    void ListenToPointer(TriggerType type);
};
const Engine::EnumTable& NamesOf(SimpleUIBase::TriggerType);
