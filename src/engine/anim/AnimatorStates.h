#pragma once

#include <cstdint>
#include <string_view>

namespace Engine {

// What an animator is doing on one layer.
class AnimatorStateInfo {
public:
    AnimatorStateInfo() = default;
    AnimatorStateInfo(std::string_view name, float normalizedTime)
        : _hash(HashOf(name)), _normalizedTime(normalizedTime) {}

    // Never 0 for a state; 0 where there is none.
    std::int32_t ShortNameHash() const { return _hash; }
    bool IsName(std::string_view name) const { return _hash == HashOf(name); }
    // In lengths of its clip, running on past 1.
    float NormalizedTime() const { return _normalizedTime; }

    static constexpr std::int32_t HashOf(std::string_view name) {
        std::uint32_t hash = 2166136261u;
        for (const char c : name) hash = (hash ^ static_cast<unsigned char>(c)) * 16777619u;
        return hash == 0 ? 1 : static_cast<std::int32_t>(hash);
    }

private:
    std::int32_t _hash = 0;
    float _normalizedTime = 0;
};

// The states of an animator, for those who wait for them.
class IAnimatorStates {
public:
    virtual bool IsInTransition(int layer) const = 0;
    virtual AnimatorStateInfo CurrentState(int layer) const = 0;
    virtual AnimatorStateInfo NextState(int layer) const = 0;
    // Enabled, on an active object.
    virtual bool IsRunning() const = 0;

protected:
    ~IAnimatorStates() = default;
};

}  // namespace Engine
