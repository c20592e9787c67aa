/*
 * Drives a routine step by step: the first Update creates it with Prepare, and each one resumes it
 * until it has finished or failed.
 */
#include "assets/loading/BaseAsyncOperation.h"

#include <algorithm>

namespace AssetBundles {

using Tavrin::Tessel::Coroutine;
using Tavrin::Tessel::Routine;

bool BaseAsyncOperation::Update() {
    if (isDone) return false;
    try {
        if (!_routine) {
            Routine routine = Prepare();
            routine.SetJob(this);
            _routine = std::make_unique<Coroutine>(std::move(routine));
        }
        _routine->Resume(Coroutine::Delta());
    } catch (...) {
        _error = Engine::CurrentError();
    }
    // The error is set by the catch above or through Fail. It is tested first because there is no
    // routine yet if Prepare threw.
    isDone = _error || _routine->Finished();
    if (_error) throw Engine::Exception(_error);
    if (isDone) {
        _currentProgress = 1;
    } else if (targetProgress > _currentProgress) {
        // Towards a target of 0.5, the bar needs about 50 updates from 0.
        _currentProgress = std::clamp(_currentProgress + 0.01f, 0.0f, targetProgress);
    }
    return !isDone;
}

}  // namespace AssetBundles
