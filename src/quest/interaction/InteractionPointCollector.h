#pragma once

#include <optional>

#include "quest/interaction/SceneObjectInteractionPoint.h"

namespace Tavrin::Omber::QuestSceneView {

// Marks a level in which the player is to find the quest's chests, and has all that can be touched there: whatever lies
// below it.
class InteractionPointCollector final : public Engine::Component {
public:
    std::vector<SceneObjectInteractionPoint*> GetSceneObjectInteractionPoints() const {
        return Object().GetAllInChildren<SceneObjectInteractionPoint>(true);
    }
    // Once.
    void Initialize(Surroundings level);
    // While nothing can be touched, nothing is said either.
    void SetClickable(bool clickable);

private:
    std::optional<Surroundings> _level;
};

}  // namespace Tavrin::Omber::QuestSceneView
