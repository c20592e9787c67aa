#pragma once

#include "async/intents/Block.h"
#include "async/monads/Monad.h"

namespace Tavrin::Gyre {

using Tessel::IMonad;
using Tessel::IReturn;
using Tessel::MonadPtr;
using Tessel::None;

// One step of a screen flow: a routine that names the next step while it runs, with Accept, or fails.
//     Intent([=](IReturn<Intent>& next) -> Routine { ... next.Accept(IntentTool::End()); })
// Copies are the same intent.
class Intent : public Tessel::RoutineFunction<IReturn<Intent>&> {
public:
    using RoutineFunction::RoutineFunction;
};

// Runs chains of intents, and builds intents from other things. An intent given here is never none.
namespace IntentTool {

// Nothing follows.
const Intent& End();
// Names an exit when it first runs: the chain is left, and `leave` is the result of its Run.
Intent MakeExit(Intent leave);

// Runs the chain until it ends or is left; the result is the step to go on with.
MonadPtr<Intent> Run(Intent intent);
// Goes on with the steps that chains are left for, until one ends.
MonadPtr<None> RunAll(Intent intent);

// Names the monad's result.
Intent AsIntent(MonadPtr<Intent> monad);
// Runs the block; nothing follows.
Intent Wrap(Block target);
// Runs the block, and names `next`.
Intent ToIntent(Intent next, Block block);
// The block first, or the whole chain of the target.
Intent Prepend(Intent intent, Block target);
Intent Prepend(Intent intent, Intent target);
// The block beside the intent, or one chain beside the other; both are waited for.
Intent Combine(Intent intent, Block target);
Intent Combine(Intent intent, Intent target);
// The block beside the step that follows.
Intent CombineNext(Intent intent, Block target);
Intent Combine(Intent intent, Block target, Block nextTarget);

}  // namespace IntentTool
}  // namespace Tavrin::Gyre
