/*
 * Builds blocks out of other blocks, one after another in Append and side by side in Combine. Only
 * the null check happens while building; the parts are called, and so make their routines, when
 * the finished block is called. The parts of one Combine call share a Both, which holds their
 * executor and the last failure reported.
 */
#include "async/intents/Block.h"

#include "async/executors/Executor.h"
#include "async/monads/Monad.h"

namespace Tavrin::Gyre::BlockTool {
namespace {

// Blocks that run side by side. Their failure is that of the body that waits for them.
struct Both : Tessel::IFailable {
    Engine::ErrorPtr error;
    Tessel::Executor executor;

    void Fail(Engine::ErrorPtr failure) override { error = std::move(failure); }
    void Add(Routine routine) {
        routine.SetJob(this);
        executor.Add(std::move(routine));
    }
    // The pointer is taken by value, so the coroutine's own frame keeps Both alive while the
    // parts, which know it only by a plain pointer, still run.
    static Routine Join(std::shared_ptr<Both> both) {
        co_yield both->executor.Join();
        // Raised only after the join, so a failing part does not cut the other one short.
        if (both->error) co_yield Tessel::Monad::Failed<Tessel::None>(both->error);
    }
};

}  // namespace

Block Make(std::function<void()> action) {
    return [action = std::move(action)] {
        action();
        return Routine();
    };
}

Block Append(Block block, Block target) {
    if (!block) return target;
    return [block = std::move(block), target = std::move(target)]() -> Routine {
        co_yield block();
        co_yield target();
    };
}

Block Combine(Block block, Block target) {
    if (!block) return target;
    return [block = std::move(block), target = std::move(target)] {
        const auto both = std::make_shared<Both>();
        both->Add(target());
        both->Add(block());
        return Both::Join(both);
    };
}

}  // namespace Tavrin::Gyre::BlockTool
