#include "battle/view/bodies/ShadowController.h"

#include "engine/anim/Spline.h"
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
    const auto* anchored = Get<IAnchoredTransform>();
    _actingTransform = anchored ? anchored->GetActingTransform() : &Transform();
    auto* parts = GetInChildren<Kyrra::TargetablePartCollector>(true);
    const Engine::Transform* ground = parts ? parts->GetTargetedPart("Ground") : nullptr;
    _center = ground ? ground->LocalPosition() : Vector3();
    Place();
    if (const SpriteRenderer* sprite = ShadowSprite()) _originalAlpha = sprite->color.a;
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
    if (!_roadSpline || !_shadow || !_actingTransform) return;
    const float side = Transform().LocalScale().x;  // -1 for a mirrored body
    const Vector3 ground = _actingTransform->PointToWorld(_center);
    const float place =
        RoadSplineExtensionMethod::CalculateTF(*_roadSpline, side * (offsetX + _offsetVariation) + ground.x);
    const Vector3 point = _roadSpline->Position(place);
    _shadow->SetPosition({point.x, point.y, ground.z});
    Vector3 up = Cross(_roadSpline->Tangent(place), {0, 0, 1});
    up.x *= side;
    _shadow->SetRotation(Quaternion::LookRotation({0, 0, -1}, up));
    _shadow->SetLocalScale({_scale.x * _scaleVariation.x, _scale.y * _scaleVariation.y, _scale.z * _scaleVariation.z});
    if (SpriteRenderer* sprite = ShadowSprite()) sprite->color.a = _originalAlpha * _alphaVariation;
}
