#pragma once

#include "async/composable/Coroutines.h"
#include "engine/core/Referable.h"

namespace Engine {
class Component;
}

namespace Dravel {

// Holds one composed routine, which its owner steps once a frame. A routine may clear or destroy the executer that runs
// it.
class CoroutineExecuter final : public ICoroutine, public Engine::Referable {
public:
    CoroutineExecuter();
    // For the routines of a component: they end right after its OnDestroy, while all that they use is still there. What
    // is added later is let go of.
    explicit CoroutineExecuter(Engine::Component& owner);
    ~CoroutineExecuter() override { Clear(); }

    // Beside all that it holds.
    void Run(CoroutinePtr c);
    void Run(Routine block);
    // After all that it holds.
    void Follow(CoroutinePtr c);
    void Follow(Routine block);
    // Before all that it holds.
    void Yield(CoroutinePtr c);
    void Yield(Routine block);
    // Drops all, with its clean-up.
    void Clear();

    bool Finished() const override { return _coroutine->Finished(); }
    void Update() override;
    // As part of a frame of this length, which Coroutine::Sleep counts. What a routine throws ends it, and is logged.
    void Update(float delta);
    void Dispose() override { Clear(); }

    // For owners that scale their own time by it.
    float timeScale = 1;

private:
    CoroutinePtr _coroutine;
    bool _ended = false;
};

}  // namespace Dravel
