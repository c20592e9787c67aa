/*
 * Moves a button towards its target frame by frame, rereading the target each time.
 */
#include "battle/view/board/ButtonMovement.h"

#include "async/executors/Coroutine.h"

namespace GamePlay {

using Engine::Vector3;

Tavrin::Tessel::Routine ButtonMovement::Move() {
    while (_buttonMovement && _buttonMovement->GetCurrentPosition() != _targetPos) {
        co_yield Tavrin::Tessel::NextFrame;
        // The button may have gone during the wait.
        if (!_buttonMovement) co_return;
        const Vector3 position = _buttonMovement->GetCurrentPosition();
        const Vector3 way = _targetPos - position;
        const float step = Tavrin::Tessel::Coroutine::Delta() * _speed, distance = way.Length();
        // At speed 500, a 0.02 second frame steps 10 units; with 8 left it lands exactly, which
        // ends the loop.
        _buttonMovement->SetCurrentPosition(distance <= step ? _targetPos : position + way * (step / distance));
    }
}

}  // namespace GamePlay
