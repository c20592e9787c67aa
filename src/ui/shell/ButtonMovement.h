#pragma once

#include "async/executors/Routine.h"
#include "engine/math/Vector.h"

// What stands somewhere and can be moved.
class IButtonMovement {
public:
    virtual ~IButtonMovement() = default;
    virtual Engine::Vector3 GetCurrentPosition() const = 0;
    virtual void SetCurrentPosition(const Engine::Vector3& position) = 0;
};

// Moves a button at one speed to where it belongs.
class ButtonMovement {
public:
    explicit ButtonMovement(float speed = 500) : _speed(speed) {}

    void SetButtonMovement(IButtonMovement& buttonMovement) { _buttonMovement = &buttonMovement; }
    void SetTargetPosition(const Engine::Vector3& position) { _targetPos = position; }
    // Ends there.
    Tavrin::Tessel::Routine Move();

private:
    Engine::Vector3 _targetPos;
    float _speed;
    IButtonMovement* _buttonMovement = nullptr;
};
