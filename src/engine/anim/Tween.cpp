#include "engine/anim/Tween.h"

#include <algorithm>
#include <cmath>

namespace Engine {
namespace {

float Read(const Transform& target, TweenProperty property) {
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
    return t < 0.5f ? quarter(2 * t) / 2 : 1 - quarter(2 - 2 * t) / 2;
}

Tweens::Tweens(App& app) {
    app.At(Phase::Animation, 10, [this, &app] { Step(app.Clock().Delta()); });
}

void Tweens::Start(Transform& target, TweenProperty property, float to, float seconds, Easing easing, float delay) {
    Stop(target, property);
    _tweens.push_back({&target, property, 0, to, seconds, delay, 0, false, std::move(easing)});
}

void Tweens::Stop(const Transform& target, TweenProperty property) {
    std::erase_if(_tweens, [&](const Tween& t) { return t.target == &target && t.property == property; });
}

bool Tweens::IsRunning(const Transform& target, TweenProperty property) const {
    return std::ranges::any_of(_tweens, [&](const Tween& t) { return t.target == &target && t.property == property; });
}

void Tweens::Step(float seconds) {
    for (std::size_t i = 0; i < _tweens.size();) {
        Tween& tween = _tweens[i];
        Transform* target = tween.target.Get();
        tween.time += seconds;
        if (target && tween.time >= tween.delay) {
            if (!std::exchange(tween.begun, true)) tween.from = Read(*target, tween.property);
            const float share = tween.seconds > 0 ? (tween.time - tween.delay) / tween.seconds : 1;
            if (share < 1) {
                Write(*target, tween.property, LerpUnclamped(tween.from, tween.to, tween.easing(share)));
            } else {
                Write(*target, tween.property, tween.to);
                target = nullptr;
            }
        }
        if (target) {
            ++i;
        } else {
            _tweens.erase(_tweens.begin() + static_cast<std::ptrdiff_t>(i));
        }
    }
}

}  // namespace Engine
