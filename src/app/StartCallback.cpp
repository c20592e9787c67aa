/*
 * Hangs an action on a scene object of its own, which OnStart gives up for destruction before it
 * runs the action.
 */
#include "app/StartCallback.h"

#include <utility>

namespace Tavrin::Omber {

void StartCallback::Make(std::function<void()> action) {
    Engine::SceneObject::Create("start_callback")->AddComponent<StartCallback>()->_action = std::move(action);
}

void StartCallback::OnStart() {
    Destroy(&Object());
    // Moving the action out empties the member, so it can't run twice.
    if (const auto action = std::exchange(_action, nullptr)) action();
}

}  // namespace Tavrin::Omber
