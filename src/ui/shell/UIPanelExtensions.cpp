#include "ui/shell/UIPanelExtensions.h"

#include "async/executors/Coroutine.h"
#include "async/executors/Defer.h"
#include "async/util/DeltaTimer.h"
#include "engine/render/PictureLoads.h"
#include "ui/shell/UIPanel.h"

namespace Tavrin::Omber::GUI::UIPanelExtensions {

Tessel::Routine SleepDeltaTimer(float duration) {
    while (duration > 0) {
        co_yield Tessel::NextFrame;
        duration -= DeltaTimer::Timer().DeltaTime();
    }
}

// A page that was just made comes with its pictures, unless they are very late.
Tessel::Routine PlayEnter(Engine::Hold<UIPanel> panel, std::string tag) {
    constexpr float kLongestWait = 0.5f;
    if (!panel->IsPresent()) co_return;
    const int transition = panel->BeginTransition();
    for (float waited = 0; waited < kLongestWait && !panel->Part<Engine::PictureLoads>().AreReady();) {
        co_yield Tessel::NextFrame;
        if (!panel->IsPresent() || !panel->IsLatest(transition)) co_return;
        waited += Tessel::Coroutine::Delta();
    }
    panel->Object().SetActive(true);
    panel->OnShowPanel(nullptr);
    panel->PlayChildsSimpleUIMotion(SimpleUIBase::TriggerType::OnUiPanelShow, tag);
    co_yield SleepDeltaTimer(panel->GetTransitionInfo(tag).showFromDuration);
}

Tessel::Routine PlayLeave(Engine::Hold<UIPanel> panel, std::string tag) {
    if (!panel->IsPresent()) co_return;
    const Tessel::Defer close([&panel, transition = panel->BeginTransition()] {
        if (panel->IsPresent() && panel->IsLatest(transition)) panel->Object().SetActive(false);
    });
    panel->PlayChildsSimpleUIMotion(SimpleUIBase::TriggerType::OnUiPanelClose, tag);
    co_yield SleepDeltaTimer(panel->GetTransitionInfo(tag).closeToDuration);
}

}  // namespace Tavrin::Omber::GUI::UIPanelExtensions
