#pragma once

#include "ui/shell/ITransitablePanel.h"

// What panels do alike in their transitions.
class BaseTransitionPanelImpl {
public:
    static PanelTransitionInfo GetTransitionInfo(const std::vector<PanelTransitionInfo>& infos,
                                                 const PanelSelector& selector);

    void RegistChildMotion(SimpleUIBase& motion) { _childMotions.emplace_back(&motion); }
    // All motions on an object and below it, without those of other panels.
    void RegistMotionsOf(const Engine::SceneObject& object);
    void PlayChildsSimpleUIMotion(SimpleUIBase::TriggerType triggerType, const PanelSelector& selector);

    const std::vector<Engine::Ref<ITransitablePanel>>& Dependency() const { return _dependentUiPanelList; }
    void AddDependentPanel(ITransitablePanel* panel) { AddDependentPanel(std::vector{panel}); }
    void AddDependentPanel(const std::vector<ITransitablePanel*>& panels);
    // The first that is a T; none when there is none.
    template <class T>
    T* TryGetDependentPanel() const {
        for (const auto& panel : _dependentUiPanelList) {
            if (T* match = dynamic_cast<T*>(panel.Get())) return match;
        }
        return nullptr;
    }

private:
    std::vector<Engine::Ref<SimpleUIBase>> _childMotions;
    std::vector<Engine::Ref<ITransitablePanel>> _dependentUiPanelList;
};
