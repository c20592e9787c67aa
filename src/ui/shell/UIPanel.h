#pragma once

#include "ui/shell/BaseTransitionPanelImpl.h"

// Base of every page and window: a component on its topmost object. Its presenter brings it in and out by routines of
// the panel, which stand on UIPanelExtensions::PlayEnter and PlayLeave; see ScreenPanel.
class UIPanel : public Engine::Component, public ITransitablePanel {
public:
    std::vector<PanelTransitionInfo> panelTransitionInfoList;

    void Fields(Engine::FieldVisitor& v) override { v("panelTransitionInfoList", panelTransitionInfoList); }

    std::string GetPanelId() const override { return std::string(ClassName()); }
    // Before the panel comes in, and for those who close it.
    virtual void OnShowPanel(IUIPanel* /*fromPanel*/) {}
    virtual void OnClosePanel(IUIPanel* /*toPanel*/) {}

    PanelTransitionInfo GetTransitionInfo(const PanelSelector& selector) const final {
        return BaseTransitionPanelImpl::GetTransitionInfo(panelTransitionInfoList, selector);
    }
    void RegistChildMotion(SimpleUIBase& motion) final { _transitionImpl.RegistChildMotion(motion); }
    // The motions are those that are there at the first call.
    void PlayChildsSimpleUIMotion(SimpleUIBase::TriggerType triggerType, const PanelSelector& selector) final;

    // Each way in or out gets a number, by which one that was overtaken knows that it no longer decides.
    int BeginTransition() { return ++_transition; }
    bool IsLatest(int transition) const { return transition == _transition; }

    // What a navigator needs; these panels are shown by their presenters, and throw.
    void ShowPanel(IUIPanel* fromPanel) final;
    void ClosePanel(IUIPanel* toPanel) final;
    const std::vector<Engine::Ref<ITransitablePanel>>& Dependency() const final;
    void AddDependentPanel(ITransitablePanel* panel) final;
    void AddDependentPanel(const std::vector<ITransitablePanel*>& panels) final;

private:
    BaseTransitionPanelImpl _transitionImpl;
    bool _motionCollected = false;
    int _transition = 0;
};

// A panel without behaviour of its own: a black screen, for those who come from one.
class BlackPanel : public UIPanel {};
// The same for a white one.
class WhitePanel : public UIPanel {};
