#include "ui/shell/UIPanelTransitionManager.h"

#include <algorithm>

#include "async/composable/ExecuterUpdater.h"
#include "async/executors/Coroutine.h"
#include "async/executors/Defer.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/ui/Canvas.h"

using Tavrin::Tessel::Coroutine;
using Tavrin::Tessel::Routine;
using Trigger = SimpleUIBase::TriggerType;

namespace {

// The panel, and those beside it that the other one doesn't have beside it too.
std::vector<Engine::Ref<ITransitablePanel>> Changing(const Engine::Ref<ITransitablePanel>& panel,
                                                     const Engine::Ref<ITransitablePanel>& other) {
    std::vector<Engine::Ref<ITransitablePanel>> changing;
    if (!panel) return changing;
    changing.push_back(panel);
    for (const auto& beside : panel->Dependency()) {
        if (beside && (!other || std::ranges::count(other->Dependency(), beside) == 0)) changing.push_back(beside);
    }
    return changing;
}

}  // namespace

UIPanelTransitionManager::UIPanelTransitionManager(ITransitablePanel* outBoardPanel, ITransitablePanel* mainPagePanel,
                                                   Engine::Canvas& graphicRaycaster)
    : _outBoardPanel(outBoardPanel), _mainPagePanel(mainPagePanel), _graphicRaycaster(&graphicRaycaster) {}

void UIPanelTransitionManager::SetInputable(bool inputable) {
    if (_graphicRaycaster) _graphicRaycaster->SetCatchesPointer(inputable);
}

std::string UIPanelTransitionManager::CurrentPanelID() const {
    return _currentPanel ? _currentPanel->GetPanelId() : std::string();
}

void UIPanelTransitionManager::TransitionPanelTo(ITransitablePanel& to, bool isIgnoringAnimation) {
    if (_isTransitioning) return;
    ExecuterUpdater::GeneralUpdateExecuter().Run(Begin(to, isIgnoringAnimation));
}

Routine UIPanelTransitionManager::Transit(ITransitablePanel& to, bool isIgnoringAnimation) {
    if (_isTransitioning) throw Engine::Exception("Never transit during transition");
    return Begin(to, isIgnoringAnimation);
}

Routine UIPanelTransitionManager::Begin(ITransitablePanel& to, bool ignoresAnimation) {
    const Panel from = _currentPanel;
    UpdateHistory(to);
    auto end = std::make_shared<Tavrin::Tessel::Defer>([self = Engine::Ref(this)] {
        if (!self) return;
        self->SetInputable(true);
        self->_isTransitioning = false;
    });
    return Run(this, from, &to, ignoresAnimation, std::move(end));
}

void UIPanelTransitionManager::GoBack() {
    std::erase_if(_panelHistoryStack, [](const Panel& panel) { return !panel; });
    if (!_panelHistoryStack.empty()) return TransitionPanelTo(*_panelHistoryStack.back(), false);
    Engine::Log::Information("History Stack Is Empty");
    if (!_outBoardPanel && _mainPagePanel) TransitionPanelTo(*_mainPagePanel, false);
}

void UIPanelTransitionManager::UpdateHistory(ITransitablePanel& to) {
    const Panel top = _panelHistoryStack.empty() ? Panel() : _panelHistoryStack.back();
    if (!_currentPanel) {
        _panelHistoryStack.emplace_back(&to);
        LogHistory();
    } else if (top == &to) {
        _panelHistoryStack.pop_back();
        LogHistory();
    } else if (top != _currentPanel) {
        _panelHistoryStack.push_back(_currentPanel);
        LogHistory();
    }
    _currentPanel = &to;
    _isTransitioning = true;
}

void UIPanelTransitionManager::LogHistory() const {
    std::string line = "root";
    for (const Panel& panel : _panelHistoryStack) {
        if (panel) line += " -> " + panel->GetPanelId();
    }
    Engine::Log::Warning(line);
}

Routine UIPanelTransitionManager::Run(Engine::Ref<UIPanelTransitionManager> self, Panel from, Panel to,
                                      bool ignoresAnimation, std::shared_ptr<const void> end) {
    self->OnTransitioningToPanelStart(*to);
    self->SetInputable(false);

    if (from) {
        const auto closing = Changing(from, to);
        if (!ignoresAnimation) {
            const PanelSelector next(to.Get());
            for (const Panel& panel : closing) panel->PlayChildsSimpleUIMotion(Trigger::OnUiPanelClose, next);
            co_yield Coroutine::Sleep(from->GetTransitionInfo(next).closeToDuration);
        }
        for (const Panel& panel : closing) panel->ClosePanel(from.Get());
    }

    const auto showing = Changing(to, from);
    for (const Panel& panel : showing) panel->ShowPanel(to.Get());
    if (!ignoresAnimation) {
        const PanelSelector last(from.Get());
        for (const Panel& panel : showing) panel->PlayChildsSimpleUIMotion(Trigger::OnUiPanelShow, last);
        co_yield Coroutine::Sleep(to->GetTransitionInfo(last).showFromDuration);
    }
    end.reset();
    self->OnTransitioningToPanelEnd(*to);
}
