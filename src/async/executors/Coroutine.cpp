#include "async/executors/Coroutine.h"

namespace Tavrin::Tessel {
namespace {

constinit thread_local float currentDelta = 0;

}  // namespace

// Holds the blocks while they run, so that the Coroutine may go meanwhile.
struct Coroutine::Step {
    Coroutine* owner;
    std::vector<Routine> blocks;
    float outerDelta;

    Step(Coroutine& owner, float delta)
        : owner(&owner), blocks(std::move(owner._blocks)), outerDelta(std::exchange(currentDelta, delta)) {
        owner._step = this;
    }
    ~Step() {
        currentDelta = outerDelta;
        if (owner) {
            owner->_blocks = std::move(blocks);
            owner->_step = nullptr;
        } else {
            DisposeAll(blocks);
        }
    }

    static void DisposeAll(std::vector<Routine>& blocks) {
        for (Routine& block : blocks) block = {};
    }

    // False once the block has ended.
    bool Run(std::size_t index) {
        while (blocks[index].MoveNext()) {
            Routine& block = blocks[index];
            switch (block.Current()) {
                case Yield::Spawn:
                    if (Routine spawned = block.TakeTarget()) {
                        blocks.insert(blocks.begin() + static_cast<std::ptrdiff_t>(index) + 1, std::move(spawned));
                    }
                    break;
                case Yield::Become: block.Become(block.TakeTarget()); break;
                case Yield::Composable: {
                    const Engine::Exception refusal("Return type is not ether an iterator or an operation");
                    block.Fail(refusal.Error());
                    throw refusal;
                }
                default: return true;
            }
        }
        return false;
    }
};

Coroutine::Coroutine(Routine block) {
    if (block) _blocks.push_back(std::move(block));
}

void Coroutine::Resume(float delta) {
    if (_step || _blocks.empty()) return;
    Step step(*this, delta);
    for (std::size_t i = 0; step.owner && i < step.blocks.size();) {
        if (step.Run(i)) {
            ++i;
        } else {
            step.blocks.erase(step.blocks.begin() + static_cast<std::ptrdiff_t>(i));
        }
    }
}

void Coroutine::Dispose() {
    if (_step) {
        std::exchange(_step, nullptr)->owner = nullptr;
    } else {
        std::vector<Routine> blocks = std::move(_blocks);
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
