#pragma once

#include "async/executors/Routine.h"
#include "quest/road/QuestWalkingModel.h"

class IQuestEventModel;
namespace GamePlay {
class ILevelPhaseManager;
}

namespace Tavrin::Omber::QuestRoad {

class CameraViewBoundPresenter;
class LevelRoadView;

// Walks the team along its road, with the view on it, and has happen what waits there.
class QuestWalkingPresenter {
public:
    // All outlive it.
    QuestWalkingPresenter(QuestWalkingModel roadModel, LevelRoadView& roadView,
                          CameraViewBoundPresenter& viewBoundPresenter, IQuestEventModel& eventModel,
                          GamePlay::ILevelPhaseManager& phaseManager)
        : _roadModel(roadModel),
          _roadView(roadView),
          _viewBoundPresenter(viewBoundPresenter),
          _eventModel(eventModel),
          _phaseManager(phaseManager) {}

    // Only from standing: who turns round stops first.
    void StartWalkingForward();
    void StartWalkingBackward();
    void StopWalking();
    void TransportTo(float distance);
    bool IsMoving() const { return _roadModel.IsMoving(); }
    float CurrentDistance() const { return _roadModel.CurrentDistance(); }

    // Until the events that the last step has reached have begun, and the level knows its next phase.
    Tessel::Routine TryTriggerEventPointUnderFoot();
    // For as long as it is stepped.
    Tessel::Routine UpdateWalking();

private:
    QuestWalkingModel _roadModel;
    LevelRoadView& _roadView;
    CameraViewBoundPresenter& _viewBoundPresenter;
    IQuestEventModel& _eventModel;
    GamePlay::ILevelPhaseManager& _phaseManager;
};

}  // namespace Tavrin::Omber::QuestRoad
