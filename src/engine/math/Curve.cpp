/*
 * Evaluates a curve through keys sorted by time. Evaluate first wraps a time outside the keys,
 * then holds an end value or blends the two neighboring keys in Between. The binary searches rely
 * on the order that AddKey and OnRestored keep.
 */
#include "engine/math/Curve.h"

#include <algorithm>
#include <cmath>

namespace Engine {
namespace {

// Brings a time beyond the ends back between them.
float Wrapped(float time, float first, float length, WrapMode mode) {
    const float passed = time - first;
    // floor also serves times before the first key: with first 1 and length 2, time 6 and time 0
    // both land on 2.
    if (mode == WrapMode::Loop) return first + passed - std::floor(passed / length) * length;
    if (mode == WrapMode::PingPong) {
        const float swing = passed - std::floor(passed / (2 * length)) * 2 * length;
        // The second half runs backwards: with first 0 and length 2, time 3 gives 4 - 3 = 1.
        return first + (swing <= length ? swing : 2 * length - swing);
    }
    return time;
}

float Between(const CurveKey& a, const CurveKey& b, float time) {
    const float length = b.time - a.time;
    // Tangents are slopes per unit of time, while t runs from 0 to 1 across the gap, hence the
    // scaling.
    const float out = a.outTangent * length, in = b.inTangent * length;
    if (!std::isfinite(out) || !std::isfinite(in)) return a.value;  // an endless slope is a step at the next key
    const float t = (time - a.time) / length, t2 = t * t, t3 = t2 * t;
    return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * out + (3 * t2 - 2 * t3) * b.value + (t3 - t2) * in;
}

}  // namespace

float Curve::Evaluate(float time) const {
    if (_keys.empty()) return 0;
    const float first = _keys.front().time, last = _keys.back().time;
    // A single key, or keys at one time, would give a length of zero to divide by.
    if (last > first && (time < first || time > last)) {
        time = Wrapped(time, first, last - first, time < first ? _before : _after);
    }
    // Written so that a time that is no number holds the first value.
    if (!(time > first)) return _keys.front().value;
    if (time >= last) return _keys.back().value;
    // Time lies strictly between first and last here, so both next and the key before it exist,
    // and their times differ.
    const auto next = std::ranges::upper_bound(_keys, time, {}, &CurveKey::time);
    return Between(next[-1], *next, time);
}

void Curve::AddKey(const CurveKey& key) {
    // A key at a time already taken goes after those there, which makes a step.
    _keys.insert(std::ranges::upper_bound(_keys, key.time, {}, &CurveKey::time), key);
}

void Curve::RemoveKey(std::size_t index) {
    if (index < _keys.size()) _keys.erase(_keys.begin() + static_cast<std::ptrdiff_t>(index));
}

// Stable, so that keys sharing a time keep their order and with it the direction of the step.
void Curve::OnRestored() { std::ranges::stable_sort(_keys, {}, &CurveKey::time); }

}  // namespace Engine
