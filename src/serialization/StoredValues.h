/*
 * Gives engine values a layout that a message can carry: a record is built from the value, its
 * fields are visited under their numbers, and Convert makes the value again. RootOf drives that
 * path when it writes and reads, so whatever Convert leaves out is lost to a caller that asks for
 * the engine's type.
 */
#pragma once

// The engine's values as records of their own. A new one holds nothing but zeros, and what a message leaves out stays
// so.

#include "engine/math/Curve.h"
#include "engine/math/Gradient.h"
#include "engine/math/Rect.h"
#include "engine/render/Layers.h"

// For values that need no layout of their own. The constructor from Value is implicit, so a value
// can be passed where its record is wanted; Convert cuts the record back to the plain Value.
template <class Value>
struct StoredAsItself : Value {
    StoredAsItself() = default;
    StoredAsItself(const Value& value) : Value(value) {}
    Value Convert() const { return *this; }
};
struct StoredVec2 final : StoredAsItself<Engine::Vector2> {
    using StoredAsItself::StoredAsItself;
};
struct StoredVec3 final : StoredAsItself<Engine::Vector3> {
    using StoredAsItself::StoredAsItself;
};
struct StoredVec4 final : StoredAsItself<Engine::Vector4> {
    using StoredAsItself::StoredAsItself;
};
struct StoredColour final : StoredAsItself<Engine::Color> {
    using StoredAsItself::StoredAsItself;
    // The zeros are spelled out, the fourth part included, so that a part missing from the message
    // reads as 0 whatever a new Color starts with.
    StoredColour() : StoredAsItself({0, 0, 0, 0}) {}
};
struct StoredColourKey final : StoredAsItself<Engine::GradientColorKey> {
    using StoredAsItself::StoredAsItself;
    StoredColourKey() { OnBlank(); }
};
struct StoredAlphaKey final : StoredAsItself<Engine::GradientAlphaKey> {
    using StoredAsItself::StoredAsItself;
    StoredAlphaKey() { OnBlank(); }
};

// With the whole size, not the half of it.
struct StoredBox final {
    Engine::Vector3 center, size;

    StoredBox() = default;
    // A box from -1 to 3 along an axis gets center 1 and size 4 there.
    StoredBox(const Engine::Box3& box) : center(box.centre), size(box.Size()) {}
    Engine::Box3 Convert() const { return Engine::Box3::FromSize(center, size); }
    void Fields(Engine::FieldVisitor& v) {
        v({"center", 1}, center);
        v({"size", 2}, size);
    }
};

struct StoredLayerBits final {
    std::int32_t value = 0;

    StoredLayerBits() = default;
    // The highest bit turns into the sign: 0x80000000 becomes -2147483648, and the cast in Convert
    // gives the same bits back.
    StoredLayerBits(const Engine::LayerMask& mask) : value(static_cast<std::int32_t>(mask.bits)) {}
    Engine::LayerMask Convert() const { return static_cast<std::uint32_t>(value); }
    void Fields(Engine::FieldVisitor& v) { v({"value", 1}, value); }
};

// Only on its own does a key keep how an editor joined its slopes.
struct StoredCurveKey final {
    float time = 0, value = 0;
    std::int32_t tangentMode = 0;
    float inTangent = 0, outTangent = 0;

    StoredCurveKey() = default;
    // An engine key brings no tangentMode, so it stays 0 here, and Convert drops it again.
    StoredCurveKey(const Engine::CurveKey& key)
        : time(key.time), value(key.value), inTangent(key.inTangent), outTangent(key.outTangent) {}
    Engine::CurveKey Convert() const { return {time, value, inTangent, outTangent}; }
    void Fields(Engine::FieldVisitor& v) {
        v({"time", 1}, time);
        v({"value", 2}, value);
        v({"tangentMode", 3}, tangentMode);
        v({"inTangent", 4}, inTangent);
        v({"outTangent", 5}, outTangent);
    }
};

struct StoredCurve final {
    std::vector<Engine::CurveKey> keys;
    Engine::WrapMode preWrapMode{}, postWrapMode{};

    StoredCurve() = default;
    StoredCurve(const Engine::Curve& curve)
        : keys(curve.Keys()), preWrapMode(curve.PreWrapMode()), postWrapMode(curve.PostWrapMode()) {}
    Engine::Curve Convert() const {
        // The constructor takes the keys alone, so both wrap modes have to be set afterwards or
        // they would be lost.
        Engine::Curve curve(keys);
        curve.SetPreWrapMode(preWrapMode);
        curve.SetPostWrapMode(postWrapMode);
        return curve;
    }
    void Fields(Engine::FieldVisitor& v) {
        v(Engine::Key("keys", 1).Array(), keys);
        v({"preWrapMode", 2}, preWrapMode);
        v({"postWrapMode", 3}, postWrapMode);
    }
};

struct StoredGradient final {
    std::vector<Engine::GradientColorKey> ColorKeys;
    std::vector<Engine::GradientAlphaKey> AlphaKeys;

    StoredGradient() = default;
    StoredGradient(const Engine::Gradient& gradient)
        : ColorKeys(gradient.ColorKeys()), AlphaKeys(gradient.AlphaKeys()) {}
    Engine::Gradient Convert() const { return {ColorKeys, AlphaKeys}; }
    void Fields(Engine::FieldVisitor& v) {
        v(Engine::Key("ColorKeys", 1).Array(), ColorKeys);
        v(Engine::Key("AlphaKeys", 2).Array(), AlphaKeys);
    }
};
