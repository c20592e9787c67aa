#include "ui/shell/SimpleUIController.h"

#include <algorithm>

#include "ui/shell/UIPanelExtensions.h"

namespace Tavrin::Omber::GUI {

void SimpleUIController::Register(SimpleUIBase& target) {
    _registeredUI.emplace_back(&target);
    _roots.emplace_back(&target.Object());
}

void SimpleUIController::RegisterRoot(Engine::SceneObject& root) {
    for (SimpleUIBase* target : root.GetAllInChildren<SimpleUIBase>()) _registeredUI.emplace_back(target);
    _roots.emplace_back(&root);
}

float SimpleUIController::Trigger(SimpleUIBase::TriggerType type) {
    float longest = 0;
    for (std::size_t i = 0; i < _registeredUI.size(); ++i) {
        const auto target = _registeredUI[i];
        if (!target) continue;
        target->DoAction(type);
        longest = std::max(longest, target->GetDuration());
    }
    return longest;
}

Tessel::Routine SimpleUIController::TriggerCoroutine(SimpleUIBase::TriggerType type) {
    co_yield UIPanelExtensions::SleepDeltaTimer(Trigger(type));
}

void SimpleUIController::SetRegisteredRootsActive(bool active) {
    for (std::size_t i = 0; i < _roots.size(); ++i) {
        if (const auto root = _roots[i]) root->SetActive(active);
    }
}

}  // namespace Tavrin::Omber::GUI
