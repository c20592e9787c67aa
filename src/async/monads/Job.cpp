/*
 * Drives a job in its own executor until it ends or the flag is set.
 */
#include "async/monads/Job.h"

#include "async/executors/Executor.h"

namespace Tavrin::Tessel {

Routine DoUnless(std::shared_ptr<AnyMonad> job, const bool& isInterrupted) {
    Executor asking;
    // With Do(), a failure stays in the job for the caller to read.
    asking.Add(job->Do());
    co_yield asking.JoinWhile([&] { return !isInterrupted && !asking.Empty(); });
}

}  // namespace Tavrin::Tessel
