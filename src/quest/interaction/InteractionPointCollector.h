#pragma once

#include <vector>

#include "quest/interaction/DropItemInteractionPoint.h"
#include "quest/interaction/SceneObjectInteractionPoint.h"

namespace Tavrin::Omber::QuestSceneView {

// Marks a level in which the player is to find the quest's chests, and knows all that can be touched there: whatever
// lies below it.
class InteractionPointCollector final : public Engine::Component {
public:
    std::vector<DropItemInteractionPoint*> GetDropItemInteractionPoints() const {
        return Object().GetAllInChildren<DropItemInteractionPoint>(true);
    }
    std::vector<SceneObjectInteractionPoint*> GetSceneObjectInteractionPoints() const {
        return Object().GetAllInChildren<SceneObjectInteractionPoint>(true);
    }
};

}  // namespace Tavrin::Omber::QuestSceneView
