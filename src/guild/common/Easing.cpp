#include "guild/common/Easing.h"

#include <cmath>
#include <numbers>

#include "engine/text/Unicode.h"

namespace Tavrin::Omber::GUI::Guild::Easing {
namespace {

constexpr float kOvershoot = 1.70158f;
constexpr float kLongOvershoot = kOvershoot * 1.525f;  // of curves that have both ends

// Powers, roots and sines are taken in double precision, and the result is rounded once.
float Rounded(double value) { return static_cast<float>(value); }
double Power(float exponent) { return std::pow(2.0, static_cast<double>(exponent)); }
double Root(float square) { return std::sqrt(static_cast<double>(square)); }
double Wave(float time, float period) {
    return std::sin(static_cast<double>((time - period / 4) * (2 * std::numbers::pi_v<float>) / period));
}

// One curve for the first half, another for the second.
float Join(EasingFunction out, EasingFunction in, float t, float b, float c, float d) {
    const float half = c / 2;
    return t < d * 0.5f ? out(t * 2, b, half, d) : in(t * 2 - d, b + half, half, d);
}

}  // namespace

float EaseLinear(float t, float b, float c, float d) { return t * c / d + b; }

float EaseInQuad(float t, float b, float c, float d) {
    const float x = t / d;
    return c * x * x + b;
}
float EaseOutQuad(float t, float b, float c, float d) {
    const float x = t / d;
    return -c * x * (x - 2) + b;
}
float EaseInOutQuad(float t, float b, float c, float d) {
    const float u = t / (d * 0.5f);
    return u < 1 ? c / 2 * u * u + b : -c / 2 * ((u - 1) * (u - 3) - 1) + b;
}
float EaseOutInQuad(float t, float b, float c, float d) { return Join(EaseOutQuad, EaseInQuad, t, b, c, d); }

float EaseInCirc(float t, float b, float c, float d) {
    const float x = t / d;
    return Rounded(-c * (Root(1 - x * x) - 1) + b);
}
float EaseOutCirc(float t, float b, float c, float d) {
    const float x = t / d - 1;
    return Rounded(c * Root(1 - x * x) + b);
}
float EaseInOutCirc(float t, float b, float c, float d) {
    const float u = t / (d * 0.5f), v = u - 2;
    return Rounded(u < 1 ? -c / 2 * (Root(1 - u * u) - 1) + b : c / 2 * (Root(1 - v * v) + 1) + b);
}
float EaseOutInCirc(float t, float b, float c, float d) { return Join(EaseOutCirc, EaseInCirc, t, b, c, d); }

float EaseInExpo(float t, float b, float c, float d) { return t == 0 ? b : Rounded(c * Power(10 * (t / d - 1)) + b); }
float EaseOutExpo(float t, float b, float c, float d) {
    return t == d ? b + c : Rounded(c * (1 - Power(-10 * t / d)) + b);
}
float EaseInOutExpo(float t, float b, float c, float d) {
    if (t == 0) return b;
    if (t == d) return b + c;
    const float u = t / (d * 0.5f);
    return Rounded(u < 1 ? c / 2 * Power(10 * (u - 1)) + b : c / 2 * (2 - Power(-10 * (u - 1))) + b);
}
float EaseOutInExpo(float t, float b, float c, float d) { return Join(EaseOutExpo, EaseInExpo, t, b, c, d); }

float EaseInBack(float t, float b, float c, float d) {
    const float x = t / d;
    return c * x * x * ((kOvershoot + 1) * x - kOvershoot) + b;
}
float EaseOutBack(float t, float b, float c, float d) {
    const float y = t / d - 1;
    return c * (y * y * ((kOvershoot + 1) * y + kOvershoot) + 1) + b;
}
float EaseInOutBack(float t, float b, float c, float d) {
    const float u = t / (d * 0.5f), v = u - 2;
    return u < 1 ? c / 2 * (u * u * ((kLongOvershoot + 1) * u - kLongOvershoot)) + b
                 : c / 2 * (v * v * ((kLongOvershoot + 1) * v + kLongOvershoot) + 2) + b;
}
float EaseOutInBack(float t, float b, float c, float d) { return Join(EaseOutBack, EaseInBack, t, b, c, d); }

float EaseInElastic(float t, float b, float c, float d) {
    const float x = t / d, y = x - 1;
    return x == 1 ? b + c : Rounded(-(c * Power(10 * y) * Wave(y * d, d * 0.3f)) + b);
}
float EaseOutElastic(float t, float b, float c, float d) {
    const float x = t / d;
    return x == 1 ? b + c : Rounded(c * Power(-10 * x) * Wave(x * d, d * 0.3f) + c + b);
}
float EaseInOutElastic(float t, float b, float c, float d) {
    const float u = t / (d * 0.5f), y = u - 1, period = d * (0.3f * 1.5f);
    if (u == 2) return b + c;
    return Rounded(u < 1 ? -0.5 * (c * Power(10 * y) * Wave(y * d, period)) + b
                         : c * Power(-10 * y) * Wave(y * d, period) * 0.5 + c + b);
}
float EaseOutInElastic(float t, float b, float c, float d) { return Join(EaseOutElastic, EaseInElastic, t, b, c, d); }

float EaseOutElasticStrong(float t, float b, float c, float d) {
    const float x = t / d;
    return x == 1 ? b + c : Rounded(2 * c * Power(-10 * x) * Wave(x * d, d * 0.3f) + c + b);
}

EasingFunction GetEasingFunction(std::string_view name) {
    static constexpr struct {
        std::string_view name;
        EasingFunction function;
    } kCurves[] = {
        {"easeinexpo", EaseInExpo},
        {"easeoutexpo", EaseOutExpo},
        {"easeinoutexpo", EaseInOutExpo},
        {"easeoutinexpo", EaseOutInExpo},
        {"easeincirc", EaseInCirc},
        {"easeoutcirc", EaseOutCirc},
        {"easeinoutcirc", EaseInOutCirc},
        {"easeoutincirc", EaseOutInCirc},
        {"easeinquad", EaseInQuad},
        {"easeoutquad", EaseOutQuad},
        {"easeinoutquad", EaseInOutQuad},
        {"easeoutinquad", EaseOutInQuad},
        {"easeintelastic", EaseInElastic},  // templates spell it so
        {"easeoutelastic", EaseOutElastic},
        {"easeinoutelastic", EaseInOutElastic},
        {"easeoutinelastic", EaseOutInElastic},
        {"easeinback", EaseInBack},
        {"easeoutback", EaseOutBack},
        {"easeinoutback", EaseInOutBack},
        {"easeoutinback", EaseOutInBack},
        {"easelinear", EaseLinear},
    };
    const std::string key = Engine::FoldCase(name);
    for (const auto& curve : kCurves) {
        if (curve.name == key) return curve.function;
    }
    return EaseLinear;
}

}  // namespace Tavrin::Omber::GUI::Guild::Easing
