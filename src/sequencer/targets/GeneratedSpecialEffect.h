#pragma once

#include <memory>

#include "engine/scene/Transform.h"

namespace Kyrra {

using namespace Engine;

// How an effect is turned and how large it is when it appears.
class IGeneratedSpecialEffect {
public:
    enum class Face { Right = 0, Left = 1 };  // no kind minds

    virtual ~IGeneratedSpecialEffect() = default;
    virtual void InitTransformInLocalSpace(Face face, const Vector3& rotation, const Vector3& scale) = 0;
    virtual void InitTransformInWorldSpace(Face face, const Vector3& rotation, const Vector3& scale) = 0;
};

class GeneratedSpecialEffect : public IGeneratedSpecialEffect {
public:
    // For a rig, or for anything else, which outlives it.
    static std::unique_ptr<IGeneratedSpecialEffect> CreateInterface(Transform& owner);

    void InitTransformInLocalSpace(Face, const Vector3& rotation, const Vector3& scale) override {
        _generatedObject.SetLocalEulerAngles(rotation);
        _generatedObject.SetLocalScale(scale);
    }
    void InitTransformInWorldSpace(Face, const Vector3& rotation, const Vector3& scale) override {
        _generatedObject.SetRotation(Quaternion::Euler(rotation));
        _generatedObject.SetLocalScale(scale);
    }

protected:
    explicit GeneratedSpecialEffect(Transform& generatedObject) : _generatedObject(generatedObject) {}

private:
    Transform& _generatedObject;
};

struct NormalGeneratedSpecialEffect final : GeneratedSpecialEffect {
    explicit NormalGeneratedSpecialEffect(Transform& object) : GeneratedSpecialEffect(object) {}
};
struct GeneratedRigEffect final : GeneratedSpecialEffect {
    explicit GeneratedRigEffect(Transform& rig) : GeneratedSpecialEffect(rig) {}
};

}  // namespace Kyrra
