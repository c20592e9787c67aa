#include "async/executors/Routine.h"

namespace Tavrin::Tessel {
namespace {

using Owner = std::shared_ptr<const void>;

// For a body that two jobs call their own.
struct BothJobs : IFailable {
    IFailable *inner, *outer;
    BothJobs(IFailable* inner, IFailable* outer) : inner(inner), outer(outer) {}
    void Fail(Engine::ErrorPtr error) override {
        inner->Fail(error);
        outer->Fail(error);
    }
};

}  // namespace

void Routine::Drop() {
    // Inner bodies go first: they may use what the outer ones hold.
    while (_frame) {
        const Frame frame = std::exchange(_frame, nullptr);
        const Owner kept = std::move(frame.promise().kept);
        _frame = std::exchange(frame.promise().outer._frame, nullptr);
        frame.destroy();
    }
}

void Routine::EndInner() {
    Routine outer = std::move(_frame.promise().outer);
    *this = std::move(outer);
}

void Routine::Nest(Routine inner) {
    if (!inner) return;
    // It may have been advanced before, and wait for a body of its own.
    Frame last = inner._frame;
    while (last.promise().outer) last = last.promise().outer._frame;
    last.promise().outer = std::move(*this);
    *this = std::move(inner);
}

void Routine::Become(Routine target) {
    EndInner();
    Nest(std::move(target));
}

Routine Routine::TakeTarget() { return std::move(_frame.promise().target); }

std::shared_ptr<Dravel::ICoroutine> Routine::TakeComposable() { return std::move(_frame.promise().composable); }

void Routine::Keep(Owner owner) {
    if (!_frame) return;
    Owner& kept = _frame.promise().kept;
    kept = kept ? std::make_shared<const std::pair<Owner, Owner>>(std::move(owner), std::move(kept)) : std::move(owner);
}

void Routine::SetJob(IFailable* job) {
    if (!_frame) return;
    promise_type& promise = _frame.promise();
    if (promise.job) {
        auto both = std::make_shared<BothJobs>(promise.job, job);
        job = both.get();
        Keep(std::move(both));
    }
    promise.job = job;
}

void Routine::Fail(const Engine::ErrorPtr& error) {
    for (Frame frame = _frame; frame; frame = frame.promise().outer._frame) {
        if (IFailable* job = frame.promise().job) return job->Fail(error);
    }
}

void Routine::Rethrow() {
    try {
        std::rethrow_exception(std::exchange(_frame.promise().exception, nullptr));
    } catch (...) {
        Fail(Engine::CurrentError());
        throw;
    }
}

}  // namespace Tavrin::Tessel
