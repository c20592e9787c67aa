#include "async/intents/Block.h"

#include "async/executors/Executor.h"

namespace Tavrin::Gyre::BlockTool {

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
        const auto executor = std::make_shared<Tessel::Executor>();
        executor->Add(target());
        executor->Add(block());
        Routine both = executor->Join();
        both.Keep(executor);
        return both;
    };
}

}  // namespace Tavrin::Gyre::BlockTool
