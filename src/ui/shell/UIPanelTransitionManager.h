#pragma once

#include <memory>
#include <string>
#include <vector>

#include "async/executors/Routine.h"
#include "engine/core/Signal.h"
#include "ui/shell/ITransitablePanel.h"

namespace Engine {
class Canvas;
}

// Leads from panel to panel, and back the same way.
class IPanelTransitionManager {
public:
    virtual ~IPanelTransitionManager() = default;

    virtual bool IsTransitioning() const = 0;
    // Does nothing while another transition runs.
    virtual void TransitionPanelTo(ITransitablePanel& to, bool isIgnoringAnimation = false) = 0;
    // For whoever runs it himself. Throws while another one runs.
    virtual Tavrin::Tessel::Routine Transit(ITransitablePanel& to, bool isIgnoringAnimation = false) = 0;
    virtual void GoBack() = 0;
    // Empty when there is no current panel.
    virtual std::string CurrentPanelID() const = 0;

    Engine::Signal<ITransitablePanel&> OnTransitioningToPanelStart, OnTransitioningToPanelEnd;
};

// Shows each panel with those that belong beside it, and closes those that the next one doesn't need. Meanwhile the
// canvas takes no pointer.
class UIPanelTransitionManager final : public IPanelTransitionManager, public Engine::Referable {
public:
    UIPanelTransitionManager(ITransitablePanel* outBoardPanel, ITransitablePanel* mainPagePanel,
                             Engine::Canvas& graphicRaycaster);

    bool IsTransitioning() const override { return _isTransitioning; }
    void TransitionPanelTo(ITransitablePanel& to, bool isIgnoringAnimation = false) override;
    Tavrin::Tessel::Routine Transit(ITransitablePanel& to, bool isIgnoringAnimation = false) override;
    void GoBack() override;
    std::string CurrentPanelID() const override;

    void SetInputable(bool inputable);

private:
    using Panel = Engine::Ref<ITransitablePanel>;

    // Makes `to` the current panel; the transition to it ends however its routine does.
    Tavrin::Tessel::Routine Begin(ITransitablePanel& to, bool ignoresAnimation);
    void UpdateHistory(ITransitablePanel& to);
    void LogHistory() const;
    static Tavrin::Tessel::Routine Run(Engine::Ref<UIPanelTransitionManager> self, Panel from, Panel to,
                                       bool ignoresAnimation, std::shared_ptr<const void> end);

    Panel _outBoardPanel, _mainPagePanel, _currentPanel;
    Engine::Ref<Engine::Canvas> _graphicRaycaster;
    std::vector<Panel> _panelHistoryStack;
    bool _isTransitioning = false;
};
