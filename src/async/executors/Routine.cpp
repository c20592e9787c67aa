/*
 * Manages the chain of bodies behind one Routine. The handle points at the innermost body, and
 * each promise owns the body that waits for it: Nest puts a body in front, Leave takes it off, and
 * Drop unwinds the whole chain. Errors travel outwards along the same links until a job takes
 * them.
 */
#include "async/executors/Routine.h"

#include "async/monads/Monad.h"
#include "engine/core/Log.h"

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
        // Held until the end of this round, because the locals destroyed below may still use it.
        const Owner kept = std::move(frame.promise().kept);
        // Unlinked first, or destroying the promise would drop the outer bodies from inside it.
        _frame = std::exchange(frame.promise().outer._frame, nullptr);
        frame.destroy();
    }
}

void Routine::Leave() {
    // With outer moved out, the assignment destroys just the innermost body.
    Routine outer = std::move(_frame.promise().outer);
    *this = std::move(outer);
}

void Routine::EndInner() {
    Leave();
    GoOn();
}

// The job that the body has waited for is done.
void Routine::GoOn() {
    while (_frame) {
        // Cleared, because a plain nested routine sets none and would otherwise be judged by the
        // previous monad.
        const AnyMonad* const awaited = std::exchange(_frame.promise().awaited, nullptr);
        if (!awaited || !awaited->Error()) return;
        const Engine::ErrorPtr error = awaited->Error();
        if (!Fail(error)) Engine::Log::Error("a routine has ended: " + error->Text());
        Leave();
    }
}

void Routine::Nest(Routine inner) {
    // Nothing to run counts as done at once.
    if (!inner) return GoOn();
    // It may have been advanced before, and wait for a body of its own.
    Frame last = inner._frame;
    while (last.promise().outer) last = last.promise().outer._frame;
    // If C, which B waits for, is nested in A, the chain becomes C, B, A.
    last.promise().outer = std::move(*this);
    *this = std::move(inner);
}

void Routine::Become(Routine target) {
    // Not EndInner: what the outer body awaits isn't done until the target has ended.
    Leave();
    Nest(std::move(target));
}

Routine Routine::TakeTarget() { return std::move(_frame.promise().target); }

void Routine::Keep(Owner owner) {
    if (!_frame) return;
    Owner& kept = _frame.promise().kept;
    // There is one slot, so a further owner is paired with the earlier ones.
    kept = kept ? std::make_shared<const std::pair<Owner, Owner>>(std::move(owner), std::move(kept)) : std::move(owner);
}

void Routine::SetJob(IFailable* job) {
    if (!_frame) return;
    promise_type& promise = _frame.promise();
    if (promise.job) {
        auto both = std::make_shared<BothJobs>(promise.job, job);
        job = both.get();
        // The promise holds a bare pointer to the pair, so the frame has to own it.
        Keep(std::move(both));
    }
    promise.job = job;
}

bool Routine::Fail(const Engine::ErrorPtr& error) {
    for (Frame frame = _frame; frame; frame = frame.promise().outer._frame) {
        // With jobs on both a nested body and its outer one, only the nested one's is told.
        IFailable* const job = frame.promise().job;
        if (!job) continue;
        job->Fail(error);
        return true;
    }
    return false;
}

void Routine::Rethrow() {
    try {
        std::rethrow_exception(std::exchange(_frame.promise().exception, nullptr));
    } catch (...) {
        // The ended body is still in front here, so the search for a job starts with its own.
        Fail(Engine::CurrentError());
        throw;
    }
}

}  // namespace Tavrin::Tessel
