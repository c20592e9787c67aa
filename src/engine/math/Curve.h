#pragma once

#include <initializer_list>
#include <vector>

#include "engine/data/Fields.h"

namespace Engine {

// A point of a curve, with the slopes at which the curve arrives and leaves. Without slopes it is flat there.
struct CurveKey {
    float time = 0, value = 0, inTangent = 0, outTangent = 0;

    static constexpr RecordForm kForm = RecordForm::Positional;
    void Fields(FieldVisitor& v) {
        v({"time", 1}, time);
        v({"value", 2}, value);
        v.Constant(3, 0);  // how an editor once joined the slopes
        v({"inTangent", 4}, inTangent);
        v({"outTangent", 5}, outTangent);
    }
    friend bool operator==(const CurveKey&, const CurveKey&) = default;
};

// How a curve goes on beyond its keys. Stored as a number; one that isn't listed holds the end's value.
enum class WrapMode { Default = 0, Clamp = 1, Loop = 2, PingPong = 4, ClampForever = 8 };

// A value over time: cubic between keys, which are kept in the order of their times.
class Curve {
public:
    Curve() = default;
    Curve(std::initializer_list<CurveKey> keys) : Curve(std::vector<CurveKey>(keys)) {}
    explicit Curve(std::vector<CurveKey> keys) : _keys(std::move(keys)) { OnRestored(); }

    // Without keys, 0.
    float Evaluate(float time) const;

    const std::vector<CurveKey>& Keys() const { return _keys; }
    // A key of zeros when there is none.
    CurveKey FirstKey() const { return _keys.empty() ? CurveKey() : _keys.front(); }
    CurveKey LastKey() const { return _keys.empty() ? CurveKey() : _keys.back(); }
    void AddKey(const CurveKey& key);
    void RemoveKey(std::size_t index);

    WrapMode PreWrapMode() const { return _before; }
    void SetPreWrapMode(WrapMode mode) { _before = mode; }
    WrapMode PostWrapMode() const { return _after; }
    void SetPostWrapMode(WrapMode mode) { _after = mode; }

    static constexpr RecordForm kForm = RecordForm::FirstMember;
    void Fields(FieldVisitor& v) {
        v(Key("keys", 1).Array(), _keys);
        v({"preWrapMode", 2}, _before);
        v({"postWrapMode", 3}, _after);
    }
    void OnRestored();
    friend bool operator==(const Curve&, const Curve&) = default;

private:
    std::vector<CurveKey> _keys;
    WrapMode _before = WrapMode::ClampForever, _after = WrapMode::ClampForever;
};

}  // namespace Engine
