#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "ui/common/SimpleUIBase.h"

class UIPanel;

// Names the other panel of a transition: by the short name of its class, or as the object itself. Empty, it names none.
class PanelSelector {
public:
    PanelSelector() = default;
    PanelSelector(const char* className) : _className(className) {}
    PanelSelector(std::string_view className) : _className(className) {}
    PanelSelector(const std::string& className) : _className(className) {}
    PanelSelector(const IUIPanel* panel) : _panel(panel) {}

    // Whether the transition from or to this panel is meant; none is only meant by an empty selector.
    bool Matches(const IUIPanel* panel) const;

private:
    std::string _className;
    const IUIPanel* _panel = nullptr;
};

// How long the way between a panel and another one takes, in seconds. The entry without another one counts for all that
// have none of their own.
struct PanelTransitionInfo {
    Engine::Ref<UIPanel> releatedPanel;
    float showFromDuration = 0;
    float closeToDuration = 0;

    void Fields(Engine::FieldVisitor& v);
};

// A panel that comes and goes with motions, and perhaps with other panels beside it.
class ITransitablePanel : public IUIPanel {
public:
    virtual PanelTransitionInfo GetTransitionInfo(const PanelSelector& selector) const = 0;
    virtual void RegistChildMotion(SimpleUIBase& motion) = 0;
    // Those motions below it that the trigger and the other panel concern.
    virtual void PlayChildsSimpleUIMotion(SimpleUIBase::TriggerType triggerType, const PanelSelector& selector) = 0;

    // Panels that are shown beside this one.
    virtual const std::vector<Engine::Ref<ITransitablePanel>>& Dependency() const = 0;
    virtual void AddDependentPanel(ITransitablePanel* panel) = 0;
    virtual void AddDependentPanel(const std::vector<ITransitablePanel*>& panels) = 0;
};
