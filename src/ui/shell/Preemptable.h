#pragma once

#include <memory>
#include <vector>

#include "async/executors/IResumable.h"

namespace Tavrin::Omber::GUI {

// Work that other work may interrupt: what is put on top runs alone until it has ended.
class Preemptable final : public Tessel::IResumable {
public:
    explicit Preemptable(std::shared_ptr<IResumable> first) { Push(std::move(first)); }

    // Throws once all has ended.
    void Preempt(std::shared_ptr<IResumable> work);

    bool Finished() const override { return _stack.empty(); }
    // What ends is followed by what waits below it in the same step.
    void Resume(float delta) override;
    void Dispose() override;

private:
    void Push(std::shared_ptr<IResumable> work);

    std::vector<std::shared_ptr<IResumable>> _stack;
};

}  // namespace Tavrin::Omber::GUI
