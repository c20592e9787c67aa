#include "battle/view/bodies/ShadowController.h"

#include "engine/anim/Spline.h"
#include "engine/render/Rig.h"
#include "engine/scene/Transform.h"
#include "sequencer/stage/RoadSpline.h"
#include "sequencer/targets/TargetableParts.h"

using namespace Engine;

void ShadowController::Fields(FieldVisitor& v) {
    v("offsetX", offsetX);
    v("scale", _scale);
    v(Key("_shadow").Optional(), _shadow);
}

void ShadowController::Init(const Spline& roadSpline) {
    _roadSpline = &roadSpline;
    FindBody();
}

void ShadowController::OnStart() {
    if (!_actingTransform) FindBody();
}

void ShadowController::FindBody() {
    _skeleton = GetInChildren<SkeletonRenderer>(true);
    const auto* anchored = Get<IAnchoredTransform>();
    _actingTransform = anchored ? anchored->GetActingTransform() : _skeleton ? &_skeleton->Transform() : &Transform();
    auto* parts = GetInChildren<Kyrra::TargetablePartCollector>(true);
    const Engine::Transform* ground = parts ? parts->GetTargetedPart("Ground") : nullptr;
    _center = ground ? ground->LocalPosition() : Vector3();
    Place();
    SpriteRenderer* sprite = ShadowSprite();
    if (!sprite) return;
    if (!sprite->sprite && _skeleton && _skeleton->rig) sprite->sprite = _skeleton->rig->ShadowSprite();
    if (!_originalAlpha) _originalAlpha = sprite->color.a;
}

void ShadowController::SetShadow(Engine::Transform* shadow) {
    _shadow = shadow;
    Place();
}

void ShadowController::Place() {
    if (!_shadow) return;
    _shadow->SetLocalPosition({offsetX, 0, 0});
    _shadow->SetLocalRotation({});
    _shadow->SetLocalScale(_scale);
}

SpriteRenderer* ShadowController::ShadowSprite() const { return _shadow ? _shadow->Get<SpriteRenderer>() : nullptr; }

void ShadowController::SetVariation(float alpha, const Vector3& scale, float offset) {
    _alphaVariation = alpha;
    _scaleVariation = scale;
    _offsetVariation = offset;
}

void ShadowController::OnLateUpdate() {
    if (!_shadow || !_actingTransform) return;
    Vector3 foot = _center;
    Vector3 scale{_scale.x * _scaleVariation.x, _scale.y * _scaleVariation.y, _scale.z * _scaleVariation.z};
    const RigFrame* const pose = _skeleton ? _skeleton->Frame() : nullptr;
    if (pose) {
        foot.x += _skeleton->rig->ShadowBelow(*pose).Centre().x / _skeleton->rig->pixelsPerUnit;
        scale.x *= pose->shadowWidth;
    }
    const float side = Transform().LocalScale().x;  // -1 for a mirrored body
    const Vector3 ground = _actingTransform->PointToWorld(foot);
    const float x = side * (offsetX + _offsetVariation) + ground.x;
    if (_roadSpline) {
        // Beyond the road's ends the ground goes on.
        const float place = RoadSplineExtensionMethod::CalculateTF(*_roadSpline, x);
        _shadow->SetPosition({x, _roadSpline->Position(place).y, ground.z});
        Vector3 up = Cross(_roadSpline->Tangent(place), {0, 0, 1});
        up.x *= side;
        _shadow->SetRotation(Quaternion::LookRotation({0, 0, -1}, up));
    } else {
        _shadow->SetPosition({x, Transform().Position().y, ground.z});
    }
    _shadow->SetLocalScale(scale);
    if (SpriteRenderer* sprite = ShadowSprite()) {
        const float bodyAlpha = _skeleton ? _skeleton->CurrentSurface().tint.a : 1;
        sprite->color.a = _originalAlpha.value_or(1) * _alphaVariation * bodyAlpha;
    }
}
