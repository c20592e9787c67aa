#pragma once

#include <vector>

#include "async/executors/Routine.h"
#include "ui/common/SimpleUIBase.h"

namespace Tavrin::Omber::GUI {

// Plays motions together that belong to no panel.
class SimpleUIController {
public:
    void Register(SimpleUIBase& target);
    // All on the root and below it, without what is switched off.
    void RegisterRoot(Engine::SceneObject& root);

    // Answers how long the longest of them takes.
    float Trigger(SimpleUIBase::TriggerType type);
    // Waits as long.
    Tessel::Routine TriggerCoroutine(SimpleUIBase::TriggerType type);

    void SetRegisteredRootsActive(bool active);

private:
    std::vector<Engine::Ref<SimpleUIBase>> _registeredUI;
    std::vector<Engine::Ref<Engine::SceneObject>> _roots;
};

}  // namespace Tavrin::Omber::GUI
