#pragma once

#include <functional>

#include "async/executors/RoutineFunction.h"

namespace Tavrin::Gyre {

using Tessel::Routine;

// A unit of work: makes a fresh routine at each call. Only where it is said may it be none.
using Block = Tessel::RoutineFunction<>;

namespace BlockTool {

// The action runs when the block is called.
Block Make(std::function<void()> action);
// The target after the block. The block may be none.
Block Append(Block block, Block target);
// Side by side, until all have ended. The block may be none.
Block Combine(Block block, Block target);
template <class... More>
Block Combine(Block block, Block target, More... targets) {
    return Combine(std::move(block), Combine(std::move(target), std::move(targets)...));
}

}  // namespace BlockTool
}  // namespace Tavrin::Gyre
