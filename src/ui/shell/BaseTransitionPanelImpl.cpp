#include "ui/shell/BaseTransitionPanelImpl.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "ui/shell/UIPanel.h"

bool PanelSelector::Matches(const IUIPanel* panel) const {
    if (_className.empty()) return panel == _panel;
    const auto* component = dynamic_cast<const Engine::Component*>(panel);
    return component && component->ClassName() == _className;
}

void PanelTransitionInfo::Fields(Engine::FieldVisitor& v) {
    v(Engine::Key("releatedPanel").Optional(), releatedPanel);
    v("showFromDuration", showFromDuration);
    v("closeToDuration", closeToDuration);
}

PanelTransitionInfo BaseTransitionPanelImpl::GetTransitionInfo(const std::vector<PanelTransitionInfo>& infos,
                                                               const PanelSelector& selector) {
    const auto find = [&](const PanelSelector& wanted) {
        return std::ranges::find_if(infos, [&](const auto& info) { return wanted.Matches(info.releatedPanel.Get()); });
    };
    auto found = find(selector);
    if (found == infos.end()) found = find({});
    if (found != infos.end()) return *found;
    Engine::Log::Information("Cannot find default transition info, return empty.");
    return {};
}

void BaseTransitionPanelImpl::RegistMotionsOf(const Engine::SceneObject& object) {
    for (SimpleUIBase* motion : object.GetAll<SimpleUIBase>()) RegistChildMotion(*motion);
    for (const Engine::SceneObject* child : object.Children()) {
        if (!child->Get<ITransitablePanel>()) RegistMotionsOf(*child);
    }
}

void BaseTransitionPanelImpl::PlayChildsSimpleUIMotion(SimpleUIBase::TriggerType triggerType,
                                                       const PanelSelector& selector) {
    // A motion may bring others with it, or end some.
    for (std::size_t i = 0; i < _childMotions.size(); ++i) {
        const auto motion = _childMotions[i];
        if (!motion) continue;
        const auto& panels = motion->triggerPanel;
        const auto isMeant = [&](const auto& panel) { return selector.Matches(panel.Get()); };
        if (panels.empty() || std::ranges::any_of(panels, isMeant)) motion->DoAction(triggerType);
    }
}

void BaseTransitionPanelImpl::AddDependentPanel(const std::vector<ITransitablePanel*>& panels) {
    std::ranges::copy_if(panels, std::back_inserter(_dependentUiPanelList), [](auto* panel) { return panel; });
    if (std::ranges::count(panels, nullptr) > 0) Engine::Log::Warning("You cannot add null panel as dependency.");
}
