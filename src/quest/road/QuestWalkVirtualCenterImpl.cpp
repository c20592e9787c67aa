#include "quest/road/QuestWalkVirtualCenterImpl.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"
#include "quest/road/QuestWalkingPresenter.h"
#include "ui/common/ICustomButton.h"

namespace Tavrin::Omber::QuestRoad {

using Engine::Vector2;

void QuestWalkVirtualCenterImpl::EnterWalkingPhase(ICustomButton& button, QuestWalkingPresenter& walkPresenter,
                                                   float maxOffset) {
    LeaveWalkingPhase();
    _walkPresenter = &walkPresenter;
    _maxOffset = std::max(maxOffset, 1.0f);
    button.OnBeginDragEvent().Connect(_dragging, [this](Vector2 position) { _virtualCenterX = position.x; });
    button.OnDragEvent().Connect(_dragging, [this](Vector2 position) { Drag(position.x); });
    button.OnEndDragEvent().Connect(_dragging, [this](Vector2) { StopWalking(); });
}

void QuestWalkVirtualCenterImpl::LeaveWalkingPhase() {
    _dragging.Disconnect();
    _walkPresenter = nullptr;
    _walkStatus = Status::Stop;
    _clock.SetTimeScale(1);
}

void QuestWalkVirtualCenterImpl::Drag(float x) {
    _virtualCenterX = std::clamp(_virtualCenterX, x - _maxOffset, x + _maxOffset);
    StartWalking((x - _virtualCenterX) / _maxOffset);
}

void QuestWalkVirtualCenterImpl::StartWalking(float share) {
    if (!_walkPresenter) return;
    _clock.SetTimeScale(std::lerp(_minWalkingSpeed, _maxWalkingSpeed, std::min(std::abs(share), 1.0f)));
    const Status wanted = share > 0 ? Status::Forward : share < 0 ? Status::Backward : Status::Stop;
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

}  // namespace Tavrin::Omber::QuestRoad
