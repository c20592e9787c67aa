#include "ui/shell/ButtonMovement.h"

#include "async/util/DeltaTimer.h"

Tavrin::Tessel::Routine ButtonMovement::Move() {
    while (_buttonMovement->GetCurrentPosition() != _targetPos) {
        const Engine::Vector3 position = _buttonMovement->GetCurrentPosition();
        const Engine::Vector3 way = _targetPos - position;
        const float step = _speed * DeltaTimer::Timer().OriginalDeltaTime();
        _buttonMovement->SetCurrentPosition(step < way.Length() ? position + way * (step / way.Length()) : _targetPos);
        co_yield Tavrin::Tessel::NextFrame;
    }
}
