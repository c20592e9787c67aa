#pragma once

#include <memory>

#include "assets/loading/IBundleLoader.h"
#include "async/executors/Coroutine.h"

namespace AssetBundles {

// A load that is written as a routine.
class BaseAsyncOperation : public IAsyncOperation, private Tavrin::Tessel::IFailable {
public:
    // Throws once, when the routine has failed: the operation is done then, too.
    bool Update() override;
    bool IsDone() const override { return isDone; }

    // From 0 to 1, for a bar: it creeps towards what was reached.
    float CurrentProgress() const { return _currentProgress; }
    // Why it has ended early.
    const Engine::ErrorPtr& Error() const { return _error; }

protected:
    virtual Tavrin::Tessel::Routine Prepare() = 0;
    void SetCurrentProgress(float progress) { _currentProgress = progress; }

    bool isDone = false;
    float targetProgress = 0;

private:
    void Fail(Engine::ErrorPtr error) override { _error = std::move(error); }

    float _currentProgress = 0;
    Engine::ErrorPtr _error;
    std::unique_ptr<Tavrin::Tessel::Coroutine> _routine;
};

}  // namespace AssetBundles
