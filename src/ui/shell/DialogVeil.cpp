#include "ui/shell/DialogVeil.h"

#include <algorithm>

#include "engine/ui/Canvas.h"

namespace Tavrin::Omber::GUI {

void DialogVeil::OnEnable() {
    if (auto* group = Get<Engine::CanvasGroup>()) group->SetAlpha(0);
}

void DialogVeil::OnUpdate() {
    auto* group = Get<Engine::CanvasGroup>();
    if (!group) return;
    const float step = Clock().UnscaledDelta() / std::max(duration, 1e-3f);
    group->SetAlpha(std::clamp(group->Alpha() + (IsNeeded() ? step : -step), 0.0f, 1.0f));
}

bool DialogVeil::IsNeeded() const {
    const Engine::SceneObject* const parent = Object().Parent();
    return parent && std::ranges::any_of(parent->Children(), [this](const Engine::SceneObject* object) {
               return object != &Object() && object->IsActive();
           });
}

}  // namespace Tavrin::Omber::GUI
