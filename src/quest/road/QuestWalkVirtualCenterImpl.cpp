/*
 * Two ways of turning a drag on a button into calls to the walking presenter. Entering a phase
 * connects the handlers for the begin, the moves and the end of a drag; leaving it disconnects
 * them and forgets the presenter. Speed is set through the clock's time scale, which goes back to
 * 1 when a walk stops or a phase ends. Both classes remember the last direction they asked for, so
 * that a pointer moving on doesn't restart the walk with every event.
 */
#include "quest/road/QuestWalkVirtualCenterImpl.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "quest/road/QuestWalkingPresenter.h"
#include "ui/common/ICustomButton.h"

namespace Tavrin::Omber::QuestRoad {

using Engine::Vector2;

void QuestWalkVirtualCenterImpl::EnterWalkingPhase(ICustomButton& button, QuestWalkingPresenter& walkPresenter,
                                                   float maxOffset) {
    // Entering twice in a row thus doesn't keep the handlers of the earlier phase.
    LeaveWalkingPhase();
    _walkPresenter = &walkPresenter;
    // Drag divides by this, so it is kept at 1 pixel or more.
    _maxOffset = std::max(maxOffset, 1.0f);
    button.OnBeginDragEvent().Connect(_dragging, [this](Vector2 position) { _virtualCenterX = position.x; });
    button.OnDragEvent().Connect(_dragging, [this](Vector2 position) { Drag(position.x); });
    button.OnEndDragEvent().Connect(_dragging, [this](Vector2) { StopWalking(); });
}

// Doesn't call the presenter, so a walk under way isn't stopped from here.
void QuestWalkVirtualCenterImpl::LeaveWalkingPhase() {
    _dragging.Disconnect();
    _walkPresenter = nullptr;
    _walkStatus = Status::Stop;
    _clock.SetTimeScale(1);
}

void QuestWalkVirtualCenterImpl::Drag(float x) {
    // With an offset of 30 and the centre at 100, a pointer at 150 pulls the centre to 120 and
    // gives a share of 1. Back at 119 the share is just below 0, and the team turns.
    _virtualCenterX = std::clamp(_virtualCenterX, x - _maxOffset, x + _maxOffset);
    StartWalking((x - _virtualCenterX) / _maxOffset);
}

void QuestWalkVirtualCenterImpl::StartWalking(float share) {
    if (!_walkPresenter) return;
    // Set before the check for an unchanged direction, so the speed follows the pointer during a
    // walk. With speeds 1 and 2, a share of -0.5 gives 1.5.
    _clock.SetTimeScale(std::lerp(_minWalkingSpeed, _maxWalkingSpeed, std::min(std::abs(share), 1.0f)));
    const Status wanted = share > 0 ? Status::Forward : share < 0 ? Status::Backward : Status::Stop;
    // The presenter is asked as well: if the walk was ended elsewhere, the same direction starts
    // it again.
    if (wanted == _walkStatus && _walkPresenter->IsMoving()) return;
    _walkStatus = wanted;
    _walkPresenter->StopWalking();
    if (wanted == Status::Forward) _walkPresenter->StartWalkingForward();
    if (wanted == Status::Backward) _walkPresenter->StartWalkingBackward();
}

void QuestWalkVirtualCenterImpl::StopWalking() {
    if (_walkPresenter) _walkPresenter->StopWalking();
    _walkStatus = Status::Stop;
    _clock.SetTimeScale(1);
}

// ---- Flicks --------------------------------------------------------------------------------------------------------

void QuestWalkButtonImpl::EnterWalkingPhase(ICustomButton& button, QuestWalkingPresenter& walkPresenter) {
    LeaveWalkingPhase();
    _walkPresenter = &walkPresenter;
    _sumPointerMovingDistance = 0;
    button.OnBeginDragEvent().Connect(_dragging, [this](Vector2 position) { _lastPointerPosition = position; });
    button.OnDragEvent().Connect(_dragging, [this](Vector2 position) { StartWalking(position); });
    button.OnEndDragEvent().Connect(_dragging, [this](Vector2) { StopWalking(); });
}

void QuestWalkButtonImpl::LeaveWalkingPhase() {
    _dragging.Disconnect();
    _walkPresenter = nullptr;
    _walkStatus = Status::Stop;
    _clock.SetTimeScale(1);
}

void QuestWalkButtonImpl::StartWalking(Vector2 position) {
    // The last position is replaced even if the step is then ignored for being purely vertical.
    const Vector2 step = position - std::exchange(_lastPointerPosition, position);
    if (step.x == 0) return;
    const bool isForward = step.x > 0;
    const float square = step.x * step.x + step.y * step.y;
    // A step to the other side begins anew.
    float& sum = _sumPointerMovingDistance;
    // Steps of 0.5 to the right add 0.25 each: after two the sum is 0.5, not yet above the
    // threshold, and the third sets the team off. One step of 1 to the left then makes it -1, and
    // the team turns at once.
    sum = isForward ? std::max(sum, 0.0f) + square : std::min(sum, 0.0f) - square;
    const Status wanted = isForward ? Status::Forward : Status::Backward;
    if (wanted == _walkStatus || std::abs(sum) <= SQUARE_CHANGE_DIRECTION_THRESHOLD) return;
    Engine::Log::Information(isForward ? "WalkForward" : "WalkBackward");
    _walkStatus = wanted;
    _walkPresenter->StopWalking();
    isForward ? _walkPresenter->StartWalkingForward() : _walkPresenter->StartWalkingBackward();
    _clock.SetTimeScale(_walkingTimeScale);
}

void QuestWalkButtonImpl::StopWalking() {
    // Reached only from the end of a drag, whose handler is connected only while there is a
    // presenter.
    _walkPresenter->StopWalking();
    _walkStatus = Status::Stop;
    _clock.SetTimeScale(1);
}

}  // namespace Tavrin::Omber::QuestRoad
