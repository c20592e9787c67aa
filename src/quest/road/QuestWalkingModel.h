/*
 * Keeps a team's distance along the road within fixed limits, together with the distance before
 * the latest step. Starting and stopping only set the direction; Walk does the moving. The pair of
 * distances describes one step, from which crossed points can be found.
 */
#pragma once

#include <algorithm>
#include <cstdint>

namespace Tavrin::Omber::QuestRoad {

// How far along the road the team is, and which way it walks.
class QuestWalkingModel {
public:
    enum class Status : std::int32_t { Forward = 0, Backward = 1, Stop = 2 };

    static constexpr float SPEED_PER_SECOND = 2.1f;

    // The upper limit is never below the lower one, as std::clamp requires.
    QuestWalkingModel(float roadLength, float minDistance)
        : _minDistance(minDistance), _roadLength(std::max(roadLength, minDistance)) {}

    void StartWalkingForward() { _status = Status::Forward; }
    void StartWalkingBackward() { _status = Status::Backward; }
    void StopWalking() { _status = Status::Stop; }
    bool IsMoving() const { return _status != Status::Stop; }

    void Walk(float deltaTime) {
        const float direction = _status == Status::Forward ? 1.0f : _status == Status::Backward ? -1.0f : 0.0f;
        // Half a second forward from 10 leads to 11.05. While stopped, the previous distance still
        // catches up with the current one.
        SetCurrentDistance(_currentDistance + deltaTime * SPEED_PER_SECOND * direction);
    }
    // Crosses nothing on the way.
    void TransportTo(float distance) {
        SetCurrentDistance(distance);
        // Overwrites the start that SetCurrentDistance has just noted, or the jump would look like
        // a step.
        _previousDistance = distance;
    }

    float CurrentDistance() const { return _currentDistance; }
    float PreviousDistance() const { return _previousDistance; }

private:
    void SetCurrentDistance(float distance) {
        _previousDistance = _currentDistance;
        _currentDistance = std::clamp(distance, _minDistance, _roadLength);
    }

    Status _status = Status::Stop;
    float _minDistance, _roadLength;
    float _previousDistance = 0, _currentDistance = 0;
};

}  // namespace Tavrin::Omber::QuestRoad
