#pragma once

#include <cstdint>

#include "engine/data/Fields.h"
#include "engine/math/Vector.h"

namespace Engine {
class Transform;
}

// What moves a body away from its origin; each has an offset of its own, and they add up.
enum class PositionControlType : std::int32_t { Shake = 0, ObjectRoll = 1, Move = 2, HitBack = 3, Glide = 4 };
const Engine::EnumTable& NamesOf(PositionControlType);

enum class RollControlType : std::int32_t { ObjectRoll = 1, HitBack = 3 };

// Keeps a body at its origin plus all that moves it, so that a shake and a walk don't overwrite each other.
class ITransformControl {
public:
    virtual void SetOriginPosition(const Engine::Vector3& position, bool forceOverride = true) = 0;
    virtual void SetControlOffset(PositionControlType type, const Engine::Vector3& offset) = 0;
    // The offset that leads from the origin to a local position.
    virtual void SetControlOffsetByTargetPosition(PositionControlType type, const Engine::Vector3& position) = 0;
    virtual void SetObjectRoll(RollControlType type, float degree) = 0;
    virtual Engine::Transform& Body() const = 0;

protected:
    ~ITransformControl() = default;
};
