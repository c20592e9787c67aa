#pragma once

#include <deque>

#include "async/executors/Routine.h"
#include "engine/math/Vector.h"

class ActorManager;
class IQuestActingEvent;
class LevelEventModel;
namespace Tavrin::Omber::QuestRoad {
class LevelRoadView;
}

namespace Tavrin::Omber::Quest {

// Has the actors of the next battle or cutscene in their places before the team arrives.
class QuestActorPresetHelper {
public:
    // The events outlive it. Throws for one at a point that the road doesn't have.
    QuestActorPresetHelper(const LevelEventModel& eventModel, const QuestRoad::LevelRoadView& road);

    // Those of one event, once it has loaded them; each call is for the next one along the road.
    Tessel::Routine PresetActors(ActorManager& actorManager);

private:
    struct PresetActorTask {
        IQuestActingEvent* ActingEvent;
        Engine::Vector3 EventPosition;
    };
    std::deque<PresetActorTask> _presetTasks;
};

}  // namespace Tavrin::Omber::Quest
