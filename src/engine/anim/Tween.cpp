/*
 * Moves a transform's local x or its scale to a goal over time. Start() only queues a tween, and
 * Step(), called in the animation phase, advances them all. A tween without a target has ended; it
 * stays in the list until the end of Step(), so that indices hold during the loop.
 */
#include "engine/anim/Tween.h"

#include <algorithm>
#include <cmath>

namespace Engine {
namespace {

float Read(const Transform& target, TweenProperty property) {
    // Only x of the scale is read, while Write() sets all three axes to one value.
    return property == TweenProperty::LocalX ? target.LocalPosition().x : target.LocalScale().x;
}

void Write(Transform& target, TweenProperty property, float value) {
    if (property == TweenProperty::LocalX) {
        const Vector3& position = target.LocalPosition();
        target.SetLocalPosition({value, position.y, position.z});
    } else {
        target.SetLocalScale({value, value, value});
    }
}

}  // namespace

Easing EaseBy(Curve curve) {
    return [curve = std::move(curve)](float t) { return curve.Evaluate(t); };
}

float CircularInOut(float t) {
    const auto quarter = [](float u) { return 1 - std::sqrt(1 - u * u); };
    // The halves meet at t = 0.5, where quarter(1) is 1 and the result 0.5.
    return t < 0.5f ? quarter(2 * t) / 2 : 1 - quarter(2 - 2 * t) / 2;
}

Tweens::Tweens(App& app) {
    app.At(Phase::Animation, 10, [this, &app] { Step(app.Clock().Delta()); });
}

void Tweens::Start(Transform& target, TweenProperty property, float to, float seconds, Easing easing, float delay) {
    Stop(target, property);
    // The 0 for from is replaced on the first step after the delay.
    _tweens.push_back(std::make_shared<Tween>(&target, property, 0, to, seconds, delay, 0, false, std::move(easing)));
}

void Tweens::Stop(const Transform& target, TweenProperty property) {
    for (const auto& tween : _tweens) {
        if (tween->target == &target && tween->property == property) tween->target = nullptr;
    }
}

bool Tweens::IsRunning(const Transform& target, TweenProperty property) const {
    return std::ranges::any_of(
        _tweens, [&](const auto& tween) { return tween->target == &target && tween->property == property; });
}

void Tweens::Step(float seconds) {
    // By index: an easing may start and stop others.
    for (std::size_t i = 0, count = _tweens.size(); i < count; ++i) {
        // The reference survives an easing that starts a tween, because a growing list moves only
        // the pointers. Such a newcomer lies beyond count and waits for the next step.
        Tween& tween = *_tweens[i];
        tween.time += seconds;
        if (!tween.target || tween.time < tween.delay) continue;
        if (!std::exchange(tween.begun, true)) tween.from = Read(*tween.target, tween.property);
        // With delay 1, seconds 2 and time 2 the share is 0.5. A duration of 0 reaches the goal in
        // one step.
        const float share = tween.seconds > 0 ? (tween.time - tween.delay) / tween.seconds : 1;
        const float value = share < 1 ? LerpUnclamped(tween.from, tween.to, tween.easing(share)) : tween.to;
        // Asked again because the easing may have stopped this very tween.
        if (tween.target) Write(*tween.target, tween.property, value);
        if (share >= 1) tween.target = nullptr;
    }
    std::erase_if(_tweens, [](const auto& tween) { return !tween->target; });
}

}  // namespace Engine
