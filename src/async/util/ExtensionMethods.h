#pragma once

#include <algorithm>
#include <span>
#include <utility>

#include "engine/math/Quaternion.h"
#include "engine/math/Random.h"
#include "engine/math/Rect.h"

namespace Engine {
class Transform;
}

namespace ExtensionMethods {

// Encloses the transforms: each by its box collider, which keeps its own size, or else by its position. None may be
// among them. Empty at the origin without any.
Engine::Box3 CalcBoundOfTransforms(std::span<const Engine::Transform* const> transforms);

// Turns the x axis to `v`, with the y axis on the upper side.
Engine::Quaternion GetQuaternionWithPositiveY(const Engine::Vector3& v);

inline Engine::Vector3 CompwiseDividedBy(const Engine::Vector3& a, const Engine::Vector3& b) {
    return {a.x / b.x, a.y / b.y, a.z / b.z};
}
inline Engine::Vector2 CompwiseDividedBy(Engine::Vector2 a, Engine::Vector2 b) { return {a.x / b.x, a.y / b.y}; }

// Of a part of an array: `Shuffle(std::span(stones).subspan(2), random)`.
template <class T>
void Shuffle(std::span<T> items, Engine::Random& random) {
    const int count = static_cast<int>(items.size());
    for (int i = 0; i < count; ++i) std::swap(items[i], items[random.Range(i, count)]);
}

}  // namespace ExtensionMethods
