#pragma once

#include "async/composable/CoroutineExecuter.h"
#include "engine/core/Signal.h"

namespace GamePlay {

// What goes on in a level at a time: a walk, a battle or a cutscene. A component below the level's "Current Phase".
class ILevelPhase {
public:
    // Raised once, when it has ended by itself.
    Engine::Signal<ILevelPhase&> OnPhaseLeaved;

    // Once, when its routines are composed and about to start.
    virtual void Enter() = 0;
    // One after the other.
    virtual Tavrin::Tessel::Routine BeforeProcessCoroutine() = 0;
    virtual Tavrin::Tessel::Routine ProcessCoroutine() = 0;
    // For work that the phase steps itself.
    virtual Dravel::CoroutineExecuter& Executer() = 0;
    // To end at once.
    virtual void Skip() = 0;
    virtual void Restart() = 0;
    virtual void ClearUp() {}

protected:
    ~ILevelPhase() = default;
};

}  // namespace GamePlay
