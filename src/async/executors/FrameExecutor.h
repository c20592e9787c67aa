#pragma once

#include "async/executors/Executor.h"
#include "engine/scene/Component.h"

namespace Tavrin::Tessel {

// An executor that resumes itself, once a frame.
class FrameExecutor final : public Engine::Component, public IExecutor {
public:
    // On an object of its own, which stays when scenes change.
    static FrameExecutor& Create();

    void OnUpdate() override { Resume(0); }

    using IExecutor::Add;
    void Add(std::shared_ptr<IResumable> resumable) override { _executor.Add(std::move(resumable)); }
    bool Finished() const override { return _executor.Finished(); }
    // By the frame's time, whatever it is given.
    void Resume(float) override { _executor.Resume(Clock().Delta()); }

private:
    Executor _executor{*this};
};

}  // namespace Tavrin::Tessel
