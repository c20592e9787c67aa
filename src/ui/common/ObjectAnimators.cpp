#include "ui/common/ObjectAnimators.h"

#include <numbers>

#include "async/util/CommonUtility.h"
#include "engine/data/EnumNames.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Transform.h"

using Engine::Vector3;

// ---- ObjectRotate --------------------------------------------------------------------------------------------------

void ObjectRotate::UpdateImpl(float deltaTime) {
    Transform().Rotate(_exactRotation * deltaTime);
    _process -= deltaTime;
}

void ObjectRotate::Restore() {
    if (!IsDying()) Transform().Rotate(_exactRotation * _process);
    _process = 0;
    _exactRotation = RotateVector;
}

// ---- ObjectSineBehavior --------------------------------------------------------------------------------------------

ENUM_NAMES(ObjectSineBehavior::TransformType, Name, Translate, Rotate, Scale)
ENUM_NAMES(ObjectSineBehavior::ReferenceAxis, Name, XAxis, YAxis, ZAxis, All)

void ObjectSineBehavior::Fields(Engine::FieldVisitor& v) {
    v("transformType", transformType);
    v("axis", axis);
    v("period", period);
    v("periodRandomRange", periodRandomRange);
    v("startPhase", startPhase);
    v("phaseRandomRange", phaseRandomRange);
    v("magnitude", magnitude);
    v("magnitudeRandomRange", magnitudeRandomRange);
}

void ObjectSineBehavior::Initialize() {
    using CommonUtility::SystemRandomRange;
    _exactAxis = axis;
    _exactType = transformType;
    _exactPeriod = std::max(0.001f, period + SystemRandomRange(-1, 1) * periodRandomRange);
    _exactMagnitude = magnitude + SystemRandomRange(-1, 1) * magnitudeRandomRange;
    _phase = startPhase + SystemRandomRange(-1, 1) * phaseRandomRange;
    Apply(_phase);
}

void ObjectSineBehavior::UpdateImpl(float deltaTime) {
    _phase = std::fmod(_phase + deltaTime / _exactPeriod, 1.0f);
    Apply(_phase);
}

void ObjectSineBehavior::Restore() {
    if (_totalDis != 0 && !IsDying()) Move(-_totalDis);
    _totalDis = 0;
}

void ObjectSineBehavior::Apply(float phase) {
    const float distance = std::sin(2 * std::numbers::pi_v<float> * phase) * _exactMagnitude;
    Move(distance - _totalDis);
    _totalDis = distance;
}

void ObjectSineBehavior::Move(float distance) {
    const auto along = [&](ReferenceAxis one) { return _exactAxis == one || _exactAxis == ReferenceAxis::All; };
    const Vector3 by{along(ReferenceAxis::XAxis) ? distance : 0, along(ReferenceAxis::YAxis) ? distance : 0,
                     along(ReferenceAxis::ZAxis) ? distance : 0};
    Engine::Transform& place = Transform();
    switch (_exactType) {
        case TransformType::Translate: return place.SetLocalPosition(place.LocalPosition() + by);
        case TransformType::Rotate: return place.SetLocalEulerAngles(place.LocalEulerAngles() + by);
        case TransformType::Scale: return place.SetLocalScale(place.LocalScale() + by);
    }
}

// ---- Materials -----------------------------------------------------------------------------------------------------

void RoadScrollingTexture::Fields(Engine::FieldVisitor& v) {
    v("material", material);
    v("uvAnimationRate", uvAnimationRate);
    v("textureName", textureName);
}

void RoadScrollingTexture::UpdateImpl(float deltaTime) {
    _uvOffset += uvAnimationRate * deltaTime;
    _uvOffset = {std::fmod(_uvOffset.x, 1.0f), std::fmod(_uvOffset.y, 1.0f)};
    Show();
}

void RoadScrollingTexture::Restore() {
    _uvOffset = {};
    Show();
}

// Of several textures of a material only the main one can be moved.
void RoadScrollingTexture::Show() {
    const auto* const renderer = IsDying() ? nullptr : Get<Engine::Renderer>();
    if (renderer && renderer->IsEnabled() && material && textureName == "_MainTex") {
        material->mainTextureOffset = _uvOffset;
    }
}

void SparkleShaderController::OnUpdate() {
    if (auto* const renderer = Get<Engine::Renderer>()) renderer->Material().parameters.Set("_OffsetX", _sparkleX);
    _sparkleX += speed * 0.001f;
}

// ---- UITransformCopyApplier ----------------------------------------------------------------------------------------

void UITransformCopyApplier::Fields(Engine::FieldVisitor& v) {
    v("_sourceTransform", _sourceTransform);
    v("_localPositionOffset", _localPositionOffset);
}

void UITransformCopyApplier::OnUpdate() {
    if (!_sourceTransform) return;
    Transform().SetLocalPosition(_sourceTransform->LocalPosition() + _localPositionOffset);
    Transform().SetRotation(_sourceTransform->Rotation());
}
