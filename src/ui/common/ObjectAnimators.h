#pragma once

#include <cstdint>
#include <string>

#include "engine/math/Vector.h"
#include "engine/render/Parameters.h"
#include "ui/common/SimpleAnimator.h"

// Turns its object about its own axes.
class ObjectRotate final : public SimpleAnimator {
public:
    Engine::Vector3 RotateVector;  // degrees a second

    void Fields(Engine::FieldVisitor& v) override { v("RotateVector", RotateVector); }
    void UpdateImpl(float deltaTime) override;
    void Restore() override;

private:
    float _process = 0;              // minus the seconds it has turned
    Engine::Vector3 _exactRotation;  // the speed since the last start
};

// Lets its object swing about where it is, turn to and fro, or breathe.
class ObjectSineBehavior final : public SimpleAnimator {
public:
    enum class TransformType : std::int32_t { Translate, Rotate, Scale };
    enum class ReferenceAxis : std::int32_t { XAxis, YAxis, ZAxis, All };

    TransformType transformType = TransformType::Translate;
    ReferenceAxis axis = ReferenceAxis::XAxis;
    float period = 4, periodRandomRange = 0;  // seconds
    float startPhase = 0, phaseRandomRange = 0;
    float magnitude = 0, magnitudeRandomRange = 0;

    void Fields(Engine::FieldVisitor& v) override;
    void Initialize() override;
    void UpdateImpl(float deltaTime) override;
    void Restore() override;

private:
    void Apply(float phase);
    void Move(float distance);

    float _exactPeriod = 4, _exactMagnitude = 0;
    TransformType _exactType = TransformType::Translate;
    ReferenceAxis _exactAxis = ReferenceAxis::XAxis;
    float _phase = 0;
    float _totalDis = 0;  // how far it is out now
};
const Engine::EnumTable& NamesOf(ObjectSineBehavior::TransformType);
const Engine::EnumTable& NamesOf(ObjectSineBehavior::ReferenceAxis);

// Moves the texture of a material that a road's pieces share.
class RoadScrollingTexture final : public SimpleAnimator {
public:
    Engine::AssetRef<Engine::Material> material;
    Engine::Vector2 uvAnimationRate;  // textures a second
    std::string textureName = "_MainTex";

    void Fields(Engine::FieldVisitor& v) override;
    void UpdateImpl(float deltaTime) override;
    void Restore() override;

private:
    void Show();

    Engine::Vector2 _uvOffset;
};

// Lets a gleam wander over a material, by its "_OffsetX".
class SparkleShaderController final : public Engine::Component {
public:
    float speed = 1;  // thousandths a frame

    void Fields(Engine::FieldVisitor& v) override { v("speed", speed); }
    void OnUpdate() override;

private:
    float _sparkleX = 0;
};

// Keeps its object beside another one, and turned like it.
class UITransformCopyApplier final : public Engine::Component {
public:
    void Fields(Engine::FieldVisitor& v) override;
    void OnUpdate() override;

private:
    Engine::Ref<Engine::Transform> _sourceTransform;
    Engine::Vector3 _localPositionOffset;
};
