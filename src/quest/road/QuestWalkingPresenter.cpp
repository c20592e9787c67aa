#include "quest/road/QuestWalkingPresenter.h"

#include "async/util/DeltaTimer.h"
#include "quest/events/ILevelPhaseManager.h"
#include "quest/road/CameraViewBoundPresenter.h"
#include "quest/road/LevelRoadView.h"

namespace Tavrin::Omber::QuestRoad {

using Quest::QuestEventTriggeredInfo;
using Tessel::NextFrame;
using Tessel::Routine;

void QuestWalkingPresenter::StartWalkingForward() {
    if (IsMoving()) return;
    _roadModel.StartWalkingForward();
    _roadView.StartWalkingForward();
    _viewBoundPresenter.FocusForward();
}

void QuestWalkingPresenter::StartWalkingBackward() {
    if (IsMoving()) return;
    _roadModel.StartWalkingBackward();
    _roadView.StartWalkingBackward();
    _viewBoundPresenter.FocusBackward();
}

void QuestWalkingPresenter::StopWalking() {
    if (!IsMoving()) return;
    _roadModel.StopWalking();
    _roadView.StopWalking();
}

void QuestWalkingPresenter::TransportTo(float distance) {
    _roadModel.TransportTo(distance);
    _roadView.UpdateWalkers(distance);
    _viewBoundPresenter.UpdateViewBound(_roadView.GetWalkerBounds());
}

Routine QuestWalkingPresenter::TryTriggerEventPointUnderFoot() {
    const auto crossed = [this] {
        return _roadView.GetCrossedRoadPointIndex(_roadModel.PreviousDistance(), _roadModel.CurrentDistance());
    };
    int index = crossed();
    if (index < 0) co_return;
    QuestEventTriggeredInfo info;
    co_yield _eventModel.TriggerQuestEventPoint(index, info);
    // Elsewhere something else may wait.
    while (info.isTransportTriggered) {
        info = {};
        index = crossed();
        co_yield _eventModel.TriggerQuestEventPoint(index, info);
    }
    _phaseManager.SwitchPhase(info);
}

Routine QuestWalkingPresenter::UpdateWalking() {
    for (;; co_yield NextFrame) {
        if (!IsMoving()) continue;
        _roadModel.Walk(DeltaTimer::Timer().DeltaTime());
        _roadView.UpdateWalkers(_roadModel.CurrentDistance());
        _viewBoundPresenter.UpdateViewBound(_roadView.GetWalkerBounds());
        co_yield TryTriggerEventPointUnderFoot();
    }
}

}  // namespace Tavrin::Omber::QuestRoad
