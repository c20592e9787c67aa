#pragma once

#include <string_view>

// Curves for values that move: at time t of a way from b to b + c that takes d.
namespace Tavrin::Omber::GUI::Guild::Easing {

using EasingFunction = float (*)(float t, float b, float c, float d);

float EaseLinear(float t, float b, float c, float d);
float EaseInQuad(float t, float b, float c, float d);
float EaseOutQuad(float t, float b, float c, float d);
float EaseInOutQuad(float t, float b, float c, float d);
float EaseOutInQuad(float t, float b, float c, float d);
float EaseInCirc(float t, float b, float c, float d);
float EaseOutCirc(float t, float b, float c, float d);
float EaseInOutCirc(float t, float b, float c, float d);
float EaseOutInCirc(float t, float b, float c, float d);
float EaseInExpo(float t, float b, float c, float d);
float EaseOutExpo(float t, float b, float c, float d);
float EaseInOutExpo(float t, float b, float c, float d);
float EaseOutInExpo(float t, float b, float c, float d);
float EaseInBack(float t, float b, float c, float d);
float EaseOutBack(float t, float b, float c, float d);
float EaseInOutBack(float t, float b, float c, float d);
float EaseOutInBack(float t, float b, float c, float d);
float EaseInElastic(float t, float b, float c, float d);
float EaseOutElastic(float t, float b, float c, float d);
float EaseInOutElastic(float t, float b, float c, float d);
float EaseOutInElastic(float t, float b, float c, float d);
float EaseOutElasticStrong(float t, float b, float c, float d);

// By name, without regard to letter case; EaseLinear for others.
EasingFunction GetEasingFunction(std::string_view name);

}  // namespace Tavrin::Omber::GUI::Guild::Easing
