#include "quest/interaction/InteractionPointCollector.h"

#include "quest/hud/BottomTextPopupView.h"

namespace Tavrin::Omber::QuestSceneView {

void InteractionPointCollector::Initialize(Surroundings level) {
    _level.emplace(std::move(level));
    for (auto* const point : GetSceneObjectInteractionPoints()) point->Initialize(*_level);
    SetClickable(true);
}

void InteractionPointCollector::SetClickable(bool clickable) {
    for (auto* const point : GetSceneObjectInteractionPoints()) point->SetClickable(clickable);
    if (!clickable && _level->PopupView) _level->PopupView->Close();
}

}  // namespace Tavrin::Omber::QuestSceneView
