#include "async/util/ExtensionMethods.h"

#include <optional>

#include "engine/scene/Collider.h"
#include "engine/scene/Transform.h"

namespace ExtensionMethods {

Engine::Box3 CalcBoundOfTransforms(std::span<const Engine::Transform* const> transforms) {
    std::optional<Engine::Box3> bounds;
    for (const Engine::Transform* transform : transforms) {
        if (!transform) continue;
        const auto* collider = transform->Object().Get<Engine::BoxCollider>();
        const Engine::Box3 box =
            collider ? Engine::Box3::FromSize(transform->PointToWorld(collider->Centre()), collider->Size())
                     : Engine::Box3{transform->Position(), {}};
        if (bounds) {
            bounds->Grow(box);
        } else {
            bounds = box;
        }
    }
    return bounds.value_or(Engine::Box3());
}

Engine::Quaternion GetQuaternionWithPositiveY(const Engine::Vector3& v) {
    const Engine::Vector3 side(0, 0, v.x < 0 ? 1.0f : -1.0f);
    const Engine::Vector3 up = Engine::Cross(v, side);
    return Engine::Quaternion::LookRotation(Engine::Cross(v, up), up);
}

}  // namespace ExtensionMethods
