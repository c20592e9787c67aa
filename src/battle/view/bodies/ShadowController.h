#pragma once

#include <optional>

#include "engine/render/SpriteRenderer.h"
#include "sequencer/stage/Bodies.h"

namespace Engine {
class SkeletonRenderer;
class Spline;
}  // namespace Engine

// Keeps a body's shadow on the road below it, however high the body jumps. The picture comes with the body's rig,
// unless the sprite has one; where there is no road, the ground is where the body stands.
class ShadowController : public Engine::Component, public IShadowControl {
public:
    void Init(const Engine::Spline& roadSpline);

    Engine::Transform* Shadow() const { return _shadow.Get(); }
    void SetShadow(Engine::Transform* shadow);
    Engine::SpriteRenderer* ShadowSprite() const;
    void SetVariation(float alpha, const Engine::Vector3& scale, float offset) override;

    void Fields(Engine::FieldVisitor& v) override;
    void OnStart() override;
    void OnLateUpdate() override;

private:
    void FindBody();
    void Place();

    float offsetX = 0;
    Engine::Vector3 _scale{0.43f, 0.43f, 1};
    Engine::Ref<Engine::Transform> _shadow;

    Engine::Ref<const Engine::Spline> _roadSpline;
    Engine::Ref<Engine::Transform> _actingTransform;
    Engine::Ref<Engine::SkeletonRenderer> _skeleton;
    Engine::Vector3 _center;  // where the body touches the ground, in the acting part's space
    std::optional<float> _originalAlpha;
    float _alphaVariation = 1, _offsetVariation = 0;
    Engine::Vector3 _scaleVariation{1, 1, 1};
};
