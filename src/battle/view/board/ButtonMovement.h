#pragma once

#include "battle/view/board/IPanelView.h"
#include "engine/core/Referable.h"

namespace GamePlay {

// Slides a button to its place, as fast as it is told, and no further.
class ButtonMovement {
public:
    explicit ButtonMovement(float speed = 500) : _speed(speed) {}

    void SetButtonMovement(IButtonMovement* movement) { _buttonMovement = movement; }
    // Counts at once, also for one that is on its way.
    void SetTargetPosition(const Engine::Vector3& position) { _targetPos = position; }
    // Ends there, or when the button goes; this outlives it.
    Tavrin::Tessel::Routine Move();

private:
    float _speed;  // in units a second
    Engine::Vector3 _targetPos;
    Engine::Ref<IButtonMovement> _buttonMovement;
};

}  // namespace GamePlay
