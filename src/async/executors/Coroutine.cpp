#include "async/executors/Coroutine.h"

namespace Tavrin::Tessel {
namespace {

constinit thread_local float currentDelta = 0;

}  // namespace

// One resume. It outlives the Coroutine if a body lets go of that.
struct Coroutine::Step {
    Coroutine* owner;              // none once it was dropped
    std::vector<Routine> dropped;  // what it then left to us; moving them all at once leaves each where it is
    float outerDelta;

    Step(Coroutine& owner, float delta) : owner(&owner), outerDelta(std::exchange(currentDelta, delta)) {
        owner._step = this;
    }
    ~Step() {
        currentDelta = outerDelta;
        if (owner) [[likely]] {
            owner->_step = nullptr;
        } else {
            DisposeAll(dropped);
        }
    }

    static void DisposeAll(std::vector<Routine>& blocks) {
        for (Routine& block : blocks) block = {};
    }

    std::vector<Routine>& Blocks() { return owner ? owner->_blocks : dropped; }

    // False once the block has ended.
    bool Run(std::size_t index) {
        while (Blocks()[index].MoveNext()) {
            if (Blocks()[index].Current() == Yield::NextFrame) [[likely]]
                return true;
            Operate(index);
        }
        return false;
    }

    // Does what the block has yielded, after which it goes on.
    void Operate(std::size_t index) {
        Routine& block = Blocks()[index];
        Routine target = block.TakeTarget();
        if (block.Current() == Yield::Become) {
            block.Become(std::move(target));
        } else if (target) {
            Blocks().insert(Blocks().begin() + static_cast<std::ptrdiff_t>(index) + 1, std::move(target));
        }
    }
};

Coroutine::Coroutine(Routine block) {
    if (block) _blocks.push_back(std::move(block));
}

void Coroutine::Resume(float delta) {
    if (_step) return;
    Step step(*this, delta);
    for (std::size_t i = 0; step.owner && i < _blocks.size();) {
        if (step.Run(i)) {
            ++i;
        } else {
            step.Blocks().erase(step.Blocks().begin() + static_cast<std::ptrdiff_t>(i));
        }
    }
}

void Coroutine::Dispose() {
    std::vector<Routine> blocks = std::move(_blocks);
    if (_step) {
        _step->dropped = std::move(blocks);
        std::exchange(_step, nullptr)->owner = nullptr;
    } else {
        Step::DisposeAll(blocks);
    }
}

float Coroutine::Delta() { return currentDelta; }
void Coroutine::SetDelta(float delta) { currentDelta = delta; }

Routine Coroutine::Join(std::shared_ptr<IResumable> resumable) {
    for (;;) {
        resumable->Resume(Delta());
        if (resumable->Finished()) co_return;
        co_yield NextFrame;
    }
}

Routine Coroutine::Join(IResumable& resumable) {
    return Join(std::shared_ptr<IResumable>(std::shared_ptr<IResumable>(), &resumable));
}

Routine Coroutine::Sleep(float seconds) {
    while (seconds > 0) {
        co_yield NextFrame;
        seconds -= Delta();
    }
}

}  // namespace Tavrin::Tessel
