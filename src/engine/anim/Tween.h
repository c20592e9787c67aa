#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/core/App.h"
#include "engine/math/Curve.h"
#include "engine/scene/Transform.h"

namespace Engine {

// How a movement spends its time: 0 to 1 in, 0 to 1 out.
using Easing = std::function<float(float)>;
Easing EaseBy(Curve curve);
// Slow, fast and slow again, along two quarters of a circle.
float CircularInOut(float t);

enum class TweenProperty { LocalX, UniformScale };

// Small movements in game time. A new one on the same target and property takes over from where the old one stands.
class Tweens : public AppPart {
public:
    explicit Tweens(App& app);

    void Start(Transform& target, TweenProperty property, float to, float seconds, Easing easing = CircularInOut,
               float delay = 0);
    void Stop(const Transform& target, TweenProperty property);
    bool IsRunning(const Transform& target, TweenProperty property) const;

private:
    struct Tween {
        Ref<Transform> target;  // none once it has ended
        TweenProperty property;
        float from, to, seconds, delay, time;
        bool begun;
        Easing easing;
    };

    void Step(float seconds);

    std::vector<std::shared_ptr<Tween>> _tweens;
};

}  // namespace Engine
