#pragma once

#include "async/util/CommonUtility.h"
#include "engine/math/Color.h"
#include "engine/math/Vector.h"
#include "sequencer/model/Easing.h"
#include "sequencer/model/KEvent.h"

namespace Kyrra {

// What a tween begins and ends with unless it is told, and the numbers that a value is made of.
template <class T>
struct TweenValue {
    static constexpr T kFrom{}, kTo = T{1, 1}, kRange{};
};
template <>
struct TweenValue<float> {
    static constexpr float kFrom = 0, kTo = 1, kRange = 0;
};
template <>
struct TweenValue<Vector3> {
    static constexpr Vector3 kFrom{0, 0, 0}, kTo{1, 1, 1}, kRange{0, 0, 0};
};
template <>
struct TweenValue<Vector4> {
    static constexpr Vector4 kFrom{}, kTo{1, 1, 1, 1}, kRange{};
};
template <>
struct TweenValue<Color> {
    static constexpr Color kFrom{0, 0, 0, 1}, kTo{1, 1, 1, 1}, kRange{0, 0, 0, 0};
};

// A value on its way from one to another. The end may be drawn anew for every change: at most a range away, to both
// sides or only to the range's own.
template <class T>
class KTween {
public:
    KEasingType EasingType = KEasingType::EaseInOutQuad;

    KTween() = default;
    KTween(const T& from, const T& to) : _from(from), _to(to), _realTo(to) {}
    KTween(const T& from, const T& to, const T& randomRange) : _from(from), _to(to), _randomRange(randomRange) {
        ResetRandom();
    }

    void Fields(FieldVisitor& v) {
        v({"EasingType", 1}, EasingType);
        v({"From", 2}, _from);
        v({"To", 3}, _to);
        v({"RandomRange", 4}, _randomRange);
        v({"RandomSymmetrical", 5}, _randomSymmetrical);
    }
    void OnRestored() { ResetRandom(); }

    const T& From() const { return _from; }
    const T& To() const { return _to; }
    const T& RandomRange() const { return _randomRange; }
    bool RandomSymmetrical() const { return _randomSymmetrical; }
    void SetFrom(const T& from) { Set(_from, from); }
    void SetTo(const T& to) { Set(_to, to); }
    void SetRandomRange(const T& range) { Set(_randomRange, range); }
    void SetRandomSymmetrical(bool symmetrical) { Set(_randomSymmetrical, symmetrical); }
    // The end that was drawn.
    const T& RealEnd() const { return _realTo; }

    T GetValue(float t) const {
        T value;
        for (std::size_t i = 0; i < kParts; ++i) {
            Parts(value)[i] = KEasing::Tween(Parts(_from)[i], Parts(_realTo)[i], t, EasingType);
        }
        return value;
    }
    void ResetRandom() {
        for (std::size_t i = 0; i < kParts; ++i) {
            Parts(_realTo)[i] = Parts(_to)[i];
            // Most end where they are told to, also on threads without random numbers.
            if (Parts(_randomRange)[i] == 0) continue;
            Parts(_realTo)[i] +=
                Parts(_randomRange)[i] * CommonUtility::SystemRandomRange(_randomSymmetrical ? -1 : 0, 1);
        }
    }

private:
    static constexpr std::size_t kParts = sizeof(T) / sizeof(float);
    static float* Parts(T& value) { return reinterpret_cast<float*>(&value); }
    static const float* Parts(const T& value) { return reinterpret_cast<const float*>(&value); }

    template <class M>
    void Set(M& member, const M& value) {
        member = value;
        ResetRandom();
    }

    T _from = TweenValue<T>::kFrom, _to = TweenValue<T>::kTo, _randomRange = TweenValue<T>::kRange;
    bool _randomSymmetrical = true;
    T _realTo = TweenValue<T>::kTo;
};
using KTweenFloat = KTween<float>;
using KTweenVector2 = KTween<Vector2>;
using KTweenVector3 = KTween<Vector3>;
using KTweenVector4 = KTween<Vector4>;
using KTweenColor = KTween<Color>;

// An event that carries something along a tween while it lasts.
template <class Tween>
class KTweenEvent : public KEvent {
public:
    std::optional<Tween> tween;

    void OnUpdateEvent(int, float timeSinceTrigger) override { ApplyProperty(Fraction(timeSinceTrigger)); }
    void OnFinish() override { ApplyProperty(1); }
    // How far it is, 0 to 1.
    virtual void ApplyProperty(float t) = 0;
};

}  // namespace Kyrra
