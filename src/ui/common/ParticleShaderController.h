#pragma once

#include "engine/math/Curve.h"
#include "ui/common/GeneralRendererAnimator.h"

namespace Engine {
class ParticleSystem;
class Renderer;
}  // namespace Engine

// Base of what changes a renderer by the time of the particle system beside it, right before it is drawn.
class ParticleShaderController : public Engine::Component {
public:
    void OnEnable() override;
    void OnWillRender(Engine::Camera&) final {
        if (_renderer && _pSystem) Show(*_renderer, Time());
    }

protected:
    virtual void Show(Engine::Renderer& renderer, float time) = 0;
    // Of the particle system, in seconds.
    float Time() const;

    Engine::Ref<Engine::Renderer> _renderer;
    Engine::Ref<Engine::ParticleSystem> _pSystem;
};

// Tells the material the time, as "_CurTime".
class TimeBasedParticleShaderController final : public ParticleShaderController {
public:
    float speed = 1;
    void Fields(Engine::FieldVisitor& v) override { v("speed", speed); }

protected:
    void Show(Engine::Renderer& renderer, float time) override;
};

// Shows one picture of a sheet after the other, the top row first.
class AnimationTextureParticles final : public ParticleShaderController {
public:
    int uSize = 4, vSize = 2;  // columns and rows
    float cycles = 1;          // then the last picture stays
    float timePerCycle = 1;    // seconds
    Engine::Curve timeCurve{{0, 0, 1, 1}, {1, 1, 1, 1}};

    void Fields(Engine::FieldVisitor& v) override;

protected:
    void Show(Engine::Renderer& renderer, float time) override;
};

// Scrolls the texture.
class ScrollTextureParticles final : public ParticleShaderController {
public:
    float uStart = 0, vStart = 0, uSpeed = 0, vSpeed = 0;
    float loopTimeLength = 0;

    void Fields(Engine::FieldVisitor& v) override;
    void OnEnable() override;

protected:
    void Show(Engine::Renderer& renderer, float time) override;

private:
    std::unique_ptr<IGeneralRenderer> _gRenderer;
    Tavrin::Omber::Common::SimpleAnimation::ScrollTextureAnimImpl _scrollTextureImpl;
    float _lastSampledTime = 0;
};

namespace Tavrin::Omber::Common::SimpleAnimation {

// A renderer's animation that runs on the clock of the particle system beside it, also when a timeline moves that.
class ParticleTimeAnimator : public GeneralRendererAnimator {
public:
    void Initialize() override;
    void Restore() override;
    void UpdateImpl(float deltaTime) override;

protected:
    std::unique_ptr<IGeneralRenderer> Wrap() const override { return WrapRendererOf(Object()); }

private:
    Engine::Ref<Engine::ParticleSystem> _particleSystem;
    float _lastSampledTime = 0;
};

class ScrollTextureParticleTimeAnimator final : public AnimatorWith<ParticleTimeAnimator, ScrollTextureAnimImpl> {};

}  // namespace Tavrin::Omber::Common::SimpleAnimation
