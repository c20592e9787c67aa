// Precompiled for the game's code and all tests: what nearly all of them use of the engine and the asynchronous
// runtime.
#include "EngineCommon.h"
#include "async/executors/Executor.h"
#include "async/monads/Monad.h"
