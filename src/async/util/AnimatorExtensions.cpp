/*
 * Lets routines wait until an animator layer changes its state. Both waits let a frame pass,
 * remember the short name hash of the latest state, and compare it again in each frame.
 */
#include "async/util/AnimatorExtensions.h"

namespace Tavrin::Extensions::AnimatorExtensions {

Engine::AnimatorStateInfo GetLatestAnimatorStateInfo(const Engine::IAnimatorStates& animator, int layer) {
    const Engine::AnimatorStateInfo next = animator.NextState(layer);
    // A hash of 0 means there is no next state, so the current one counts.
    return next.ShortNameHash() != 0 ? next : animator.CurrentState(layer);
}

Tessel::Routine WaitForNextState(Engine::Ref<const Engine::IAnimatorStates> animator, int layer) {
    // The state to leave is the one seen a frame after the call, not at the call.
    co_yield Tessel::NextFrame;
    if (!animator) co_return;
    const auto state = GetLatestAnimatorStateInfo(*animator, layer).ShortNameHash();
    // The reference is tested again after each frame, since the animator may be gone by then.
    while (animator && GetLatestAnimatorStateInfo(*animator, layer).ShortNameHash() == state) {
        co_yield Tessel::NextFrame;
    }
}

Tessel::Routine WaitForNextState(Engine::Ref<const Engine::IAnimatorStates> animator, int layer, float normalizedTime) {
    co_yield Tessel::NextFrame;
    if (!animator) co_return;
    const auto state = GetLatestAnimatorStateInfo(*animator, layer).ShortNameHash();
    while (animator && animator->IsRunning()) {
        const auto latest = GetLatestAnimatorStateInfo(*animator, layer);
        // Ends on a new state, or once the same state has played far enough: with 0.9, at 0.9 or
        // beyond.
        if (latest.ShortNameHash() != state || latest.NormalizedTime() >= normalizedTime) co_return;
        co_yield Tessel::NextFrame;
    }
}

}  // namespace Tavrin::Extensions::AnimatorExtensions
