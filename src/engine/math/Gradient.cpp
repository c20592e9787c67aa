#include "engine/math/Gradient.h"

#include <algorithm>

namespace Engine {
namespace {

// Straight between two keys, the end's value beyond them; the default without any.
template <class Key, class Value>
Value Mixed(const std::vector<Key>& keys, Value Key::* value, float time) {
    if (keys.empty()) return Key().*value;
    const auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
    if (next == keys.begin()) return keys.front().*value;
    if (next == keys.end()) return keys.back().*value;
    const Key& before = next[-1];
    return Lerp(before.*value, (*next).*value, (time - before.time) / (next->time - before.time));
}

}  // namespace

Color Gradient::Evaluate(float time) const {
    Color color = Mixed(_colors, &GradientColorKey::color, time);
    color.a = Mixed(_alphas, &GradientAlphaKey::alpha, time);
    return color;
}

void Gradient::OnRestored() {
    std::ranges::stable_sort(_colors, {}, &GradientColorKey::time);
    std::ranges::stable_sort(_alphas, {}, &GradientAlphaKey::time);
}

}  // namespace Engine
