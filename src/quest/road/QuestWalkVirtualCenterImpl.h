#pragma once

#include "engine/core/Signal.h"
#include "engine/math/Vector.h"
#include "quest/road/QuestWalkingModel.h"

class ICustomButton;
namespace Engine {
class Clock;
}

namespace Tavrin::Omber::QuestRoad {

class QuestWalkingPresenter;

// Walks the team by a drag: to the side of the pointer, and the faster the farther it is from a centre. The centre
// follows a pointer that goes too far, so that the team turns round as soon as the pointer does.
class QuestWalkVirtualCenterImpl {
public:
    // How fast time goes by in the slowest and the fastest walk.
    QuestWalkVirtualCenterImpl(Engine::Clock& clock, float minWalkingSpeed, float maxWalkingSpeed)
        : _clock(clock), _minWalkingSpeed(minWalkingSpeed), _maxWalkingSpeed(maxWalkingSpeed) {}
    QuestWalkVirtualCenterImpl(const QuestWalkVirtualCenterImpl&) = delete;
    QuestWalkVirtualCenterImpl& operator=(const QuestWalkVirtualCenterImpl&) = delete;
    ~QuestWalkVirtualCenterImpl() { LeaveWalkingPhase(); }

    // Both outlive the walking phase. The offset is that of the fastest walk, in pixels.
    void EnterWalkingPhase(ICustomButton& button, QuestWalkingPresenter& walkPresenter, float maxOffset);
    void LeaveWalkingPhase();

    // As a pointer does that far from the centre: in shares of the largest offset, to the left below 0.
    void StartWalking(float share);
    void StopWalking();

private:
    using Status = QuestWalkingModel::Status;

    void Drag(float x);

    Engine::Clock& _clock;
    float _minWalkingSpeed, _maxWalkingSpeed;
    float _maxOffset = 30;
    float _virtualCenterX = 0;
    Status _walkStatus = Status::Stop;
    QuestWalkingPresenter* _walkPresenter = nullptr;
    Engine::Connections _dragging;
};

// Another way to walk the team: a flick to a side, and it goes there at one speed until the pointer lets go.
class QuestWalkButtonImpl {
public:
    // How fast time goes by in a walk.
    QuestWalkButtonImpl(Engine::Clock& clock, float walkingTimeScale)
        : _clock(clock), _walkingTimeScale(walkingTimeScale) {}
    QuestWalkButtonImpl(const QuestWalkButtonImpl&) = delete;
    QuestWalkButtonImpl& operator=(const QuestWalkButtonImpl&) = delete;
    ~QuestWalkButtonImpl() { LeaveWalkingPhase(); }

    // Both outlive the walking phase.
    void EnterWalkingPhase(ICustomButton& button, QuestWalkingPresenter& walkPresenter);
    void LeaveWalkingPhase();

private:
    using Status = QuestWalkingModel::Status;

    // Of the pointer's steps, squared and added up, before the team sets out or turns round.
    static constexpr float SQUARE_CHANGE_DIRECTION_THRESHOLD = 0.5f;

    void StartWalking(Engine::Vector2 position);
    void StopWalking();

    Engine::Clock& _clock;
    float _walkingTimeScale;
    Engine::Vector2 _lastPointerPosition;
    float _sumPointerMovingDistance = 0;  // below 0: to the left
    Status _walkStatus = Status::Stop;
    QuestWalkingPresenter* _walkPresenter = nullptr;
    Engine::Connections _dragging;
};

}  // namespace Tavrin::Omber::QuestRoad
