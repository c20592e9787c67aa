#include "ui/shell/UIPanel.h"

#include "engine/core/Error.h"

namespace {

[[noreturn]] void ThrowUnsupported(const UIPanel& panel) {
    throw Engine::Exception("not implemented: the panel " + panel.GetPanelId() + " is shown by its presenter");
}

}  // namespace

void UIPanel::PlayChildsSimpleUIMotion(SimpleUIBase::TriggerType triggerType, const PanelSelector& selector) {
    if (!_motionCollected) {
        _motionCollected = true;
        _transitionImpl.RegistMotionsOf(Object());
    }
    _transitionImpl.PlayChildsSimpleUIMotion(triggerType, selector);
}

void UIPanel::ShowPanel(IUIPanel*) { ThrowUnsupported(*this); }
void UIPanel::ClosePanel(IUIPanel*) { ThrowUnsupported(*this); }
const std::vector<Engine::Ref<ITransitablePanel>>& UIPanel::Dependency() const { ThrowUnsupported(*this); }
void UIPanel::AddDependentPanel(ITransitablePanel*) { ThrowUnsupported(*this); }
void UIPanel::AddDependentPanel(const std::vector<ITransitablePanel*>&) { ThrowUnsupported(*this); }
