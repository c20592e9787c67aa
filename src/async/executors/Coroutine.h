#pragma once

#include <memory>
#include <vector>

#include "async/executors/IResumable.h"
#include "async/executors/Routine.h"

namespace Tavrin::Tessel {

// Runs a routine, with the siblings that it spawns. A body may drop the Coroutine that runs it: it then runs on to its
// next wait, and its clean-up follows.
class Coroutine final : public IResumable {
public:
    explicit Coroutine(Routine block);
    Coroutine(const Coroutine&) = delete;
    Coroutine& operator=(const Coroutine&) = delete;
    ~Coroutine() override { Dispose(); }

    bool Finished() const override { return _blocks.empty(); }
    // Does nothing while a body of its own is running.
    void Resume(float delta) override;
    void Dispose() override;

    // The seconds that the resume in progress stands for. Each thread has its own.
    static float Delta();
    static void SetDelta(float delta);

    // Resumes something until it is finished; the first time at once.
    static Routine Join(std::shared_ptr<IResumable> resumable);
    // For a part that outlives the routine.
    static Routine Join(IResumable& resumable);
    // The frame in which it starts doesn't count.
    static Routine Sleep(float seconds);

    // To be yielded. The block runs beside the yielding routine, its first step in the same resume.
    static Operation Spawn(Routine block) { return {Yield::Spawn, std::move(block)}; }
    // To be yielded. The block takes the place of the yielding body.
    static Operation Become(Routine block) { return {Yield::Become, std::move(block)}; }

private:
    struct Step;

    std::vector<Routine> _blocks;  // a spawned one stands behind its spawner
    Step* _step = nullptr;         // the resume in progress
};

}  // namespace Tavrin::Tessel
