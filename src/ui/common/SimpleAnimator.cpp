/*
 * Gathers the animators below an object and steps them together. Play collects, restores and
 * initializes them; updates then save up time until a step is long enough. Stop restores them but
 * keeps the list, so later updates still step them.
 */
#include "ui/common/SimpleAnimator.h"

#include "async/util/DeltaTimer.h"

namespace {

constexpr float kShortestStep = 0.025f;

}  // namespace

void SimpleAnimatorGroup::AddRange(const std::vector<ISimpleAnimator*>& animators) {
    _animators.insert(_animators.end(), animators.begin(), animators.end());
}

// What is called may add others, or end some.
template <class F>
void SimpleAnimatorGroup::Each(F&& f) {
    // Ended animators are dropped before the walk. The loop goes by index and reads the size each
    // time because a call may grow the vector, which would invalidate iterators; animators added
    // that way are reached in the same walk.
    std::erase_if(_animators, [](const auto& animator) { return !animator; });
    for (std::size_t i = 0; i < _animators.size(); ++i) {
        if (ISimpleAnimator* animator = _animators[i].Get()) f(*animator);
    }
}

void SimpleAnimatorGroup::UpdateImpl(float deltaTime) {
    Each([deltaTime](ISimpleAnimator& animator) {
        // Only stepping skips disabled animators; Restore and Initialize reach them too.
        if (animator.Enabled()) animator.UpdateImpl(deltaTime);
    });
}

void SimpleAnimatorGroup::Restore() {
    Each([](ISimpleAnimator& animator) { animator.Restore(); });
}

void SimpleAnimatorGroup::Initialize() {
    Each([](ISimpleAnimator& animator) { animator.Initialize(); });
}

void SimpleAnimatorManager::Play() {
    // Animators added below while it plays are not picked up until Stop and another Play.
    if (_isPlaying) return;
    _isPlaying = true;
    _animators.Clear();
    _animators.AddRange(Object().GetAllInChildren<ISimpleAnimator>(true));
    _animators.Restore();
    _animators.Initialize();
}

void SimpleAnimatorManager::Stop() {
    if (!_isPlaying) return;
    _isPlaying = false;
    _animators.Restore();
}

// Not only while it plays: nothing starts it anew when its page is shown again.
void SimpleAnimatorManager::OnUpdate() {
    _delayedTime += DeltaTimer::Timer().DeltaTime();
    if (_delayedTime < kShortestStep) return;
    // The whole saved time is passed on, so none is lost: three updates of 0.01 seconds give one
    // step of 0.03.
    _animators.UpdateImpl(_delayedTime);
    _delayedTime = 0;
}
