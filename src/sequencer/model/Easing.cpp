#include "sequencer/model/Easing.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/core/Error.h"

namespace Kyrra::KEasing {
namespace {

constexpr float kPi = std::numbers::pi_v<float>;

// A way in its shape alone, from 0 to 1.
using Shape = float (*)(float t);

template <int Power>
float In(float t) {
    float value = t;
    for (int i = 1; i < Power; ++i) value *= t;
    return value;
}
float InSine(float t) { return 1 - std::cos(t * kPi / 2); }
float InExpo(float t) { return std::exp2(10 * (t - 1)); }
float InCirc(float t) { return 1 - std::sqrt(1 - t * t); }
float InBack(float t) {
    constexpr float s = 1.70158f;
    return t * t * ((s + 1) * t - s);
}
float OutBounce(float t) {
    constexpr float factor = 7.5625f;
    if (t < 1 / 2.75f) return factor * t * t;
    if (t < 2 / 2.75f) return t -= 1.5f / 2.75f, factor * t * t + 0.75f;
    if (t < 2.5f / 2.75f) return t -= 2.25f / 2.75f, factor * t * t + 0.9375f;
    return t -= 2.625f / 2.75f, factor * t * t + 0.984375f;
}
float InBounce(float t) { return 1 - OutBounce(1 - t); }

// The same way, seen from its end; and first in, then out.
template <Shape Inwards>
float Out(float t) {
    return 1 - Inwards(1 - t);
}
template <Shape Inwards>
float InOut(float t) {
    return t < 0.5f ? Inwards(2 * t) / 2 : 1 - Inwards(2 - 2 * t) / 2;
}
float InOutBack(float t) {
    constexpr float s = 1.70158f * 1.525f;
    const auto in = [](float u) { return u * u * ((s + 1) * u - s); };
    return t < 0.5f ? in(2 * t) / 2 : 1 - in(2 - 2 * t) / 2;
}

constexpr float kPeriod = 0.3f, kShift = 0.075f;
float Swing(float t) { return std::sin((t - kShift) * 2 * kPi / kPeriod); }
float InElastic(float t) { return t == 0 || t == 1 ? t : -std::exp2(10 * (t - 1)) * Swing(t - 1); }
float OutElastic(float t) { return t == 0 || t == 1 ? t : 1 + std::exp2(-10 * t) * Swing(t); }
float InOutElastic(float t) {
    const float u = 2 * t;
    if (u == 0 || u == 2) return t;
    return u < 1 ? -0.5f * std::exp2(10 * (u - 1)) * Swing(u - 1) : 1 + 0.5f * std::exp2(-10 * (u - 1)) * Swing(u - 1);
}

float Spring(float t) {
    t = std::clamp(t, 0.0f, 1.0f);
    return (std::sin(t * kPi * (0.2f + 2.5f * t * t * t)) * std::pow(1 - t, 2.2f) + t) * (1 + 1.2f * (1 - t));
}

// In the order of the enumeration. The second one isn't of this kind: it goes round a circle.
constexpr Shape kShapes[] = {
    In<1>,     nullptr,     Spring,           //
    In<2>,     Out<In<2>>,  InOut<In<2>>,     //
    In<3>,     Out<In<3>>,  InOut<In<3>>,     //
    In<4>,     Out<In<4>>,  InOut<In<4>>,     //
    In<5>,     Out<In<5>>,  InOut<In<5>>,     //
    InSine,    Out<InSine>, InOut<InSine>,    //
    InExpo,    Out<InExpo>, InOut<InExpo>,    //
    InCirc,    Out<InCirc>, InOut<InCirc>,    //
    InBounce,  OutBounce,   InOut<InBounce>,  //
    InBack,    Out<InBack>, InOutBack,        //
    InElastic, OutElastic,  InOutElastic,
};

// Degrees, along the shorter way.
float Clerp(float start, float end, float t) {
    const float way = end - start;
    if (way < -180) return start + (360 - start + end) * t;
    if (way > 180) return start - (360 - end + start) * t;
    return start + way * t;
}

}  // namespace

float Tween(float start, float end, float t, KEasingType type) {
    const auto index = static_cast<std::size_t>(type);
    if (index >= std::size(kShapes))
        throw Engine::Exception("there is no easing " + std::to_string(static_cast<int>(type)));
    if (type == KEasingType::Clerp) return Clerp(start, end, t);
    return start + (end - start) * kShapes[index](t);
}

float Punch(float amplitude, float t) {
    return t == 0 || t == 1 ? 0 : amplitude * std::exp2(-10 * t) * std::sin(t * 2 * kPi / kPeriod);
}

}  // namespace Kyrra::KEasing
