#include "quest/level/QuestActorPresetHelper.h"

#include "quest/events/LevelEventModel.h"
#include "quest/road/LevelRoadView.h"

namespace Tavrin::Omber::Quest {

using Tessel::NextFrame;
using Tessel::Routine;

QuestActorPresetHelper::QuestActorPresetHelper(const LevelEventModel& eventModel,
                                               const QuestRoad::LevelRoadView& road) {
    for (const LevelEventPoint& point : eventModel.eventPoints) {
        const Engine::Vector3 place = road.GetRoadPointPosition(point.RoadPointIndex);
        for (const auto& event : point.events) {
            if (IQuestActingEvent* acting = event->Acting()) _presetTasks.push_back({acting, place});
        }
    }
}

Routine QuestActorPresetHelper::PresetActors(ActorManager& actorManager) {
    if (_presetTasks.empty()) co_return;
    const PresetActorTask task = _presetTasks.front();
    _presetTasks.pop_front();
    while (!task.ActingEvent->IsEventReady()) co_yield NextFrame;
    task.ActingEvent->PreSetEventActor(actorManager, task.EventPosition);
}

}  // namespace Tavrin::Omber::Quest
