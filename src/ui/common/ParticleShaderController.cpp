/*
 * Drives texture offsets and material values from the clock of a particle system. The base fetches
 * the renderer and the system when enabled, and before a draw hands the renderer and the system's
 * time to Show, which the subclasses fill in. Where an animation wants steps and not a time, the
 * last sampled time is kept and the difference passed on.
 */
#include "ui/common/ParticleShaderController.h"

#include "engine/render/Particles.h"

using Engine::Renderer;

void ParticleShaderController::OnEnable() {
    _renderer = Get<Renderer>();
    _pSystem = Get<Engine::ParticleSystem>();
}

float ParticleShaderController::Time() const { return _pSystem ? _pSystem->Time() : 0; }

void TimeBasedParticleShaderController::Show(Renderer& renderer, float time) {
    renderer.Material().parameters.Set("_CurTime", time * speed);
}

void AnimationTextureParticles::Fields(Engine::FieldVisitor& v) {
    v("uSize", uSize);
    v("vSize", vSize);
    v("cycles", cycles);
    v("timePerCycle", timePerCycle);
    v("timeCurve", timeCurve);
}

void AnimationTextureParticles::Show(Renderer& renderer, float time) {
    // Returning early leaves the material as the last draw set it, which is how the last picture
    // stays. It also keeps the divisions below from a zero divisor.
    if (uSize <= 0 || vSize <= 0 || timePerCycle <= 0 || time / timePerCycle >= cycles) return;
    const float share = timeCurve.Evaluate(std::fmod(time, timePerCycle) / timePerCycle);
    // With 4 columns and 2 rows a share of 0.625 gives frame 5, which is column 1 of row 1, so the
    // offset becomes (0.25, 0).
    const int frame = static_cast<int>(share * static_cast<float>(uSize * vSize));
    const Engine::Vector2 cell{1 / static_cast<float>(uSize), 1 / static_cast<float>(vSize)};
    Engine::Material& material = renderer.Material();
    material.mainTextureOffset = {static_cast<float>(frame % uSize) * cell.x,
                                  1 - cell.y - static_cast<float>(frame / uSize) * cell.y};
    material.mainTextureScale = cell;
}

void ScrollTextureParticles::Fields(Engine::FieldVisitor& v) {
    v("uStart", uStart);
    v("vStart", vStart);
    v("uSpeed", uSpeed);
    v("vSpeed", vSpeed);
    v("loopTimeLength", loopTimeLength);
}

void ScrollTextureParticles::OnEnable() {
    ParticleShaderController::OnEnable();
    _gRenderer = WrapRendererOf(Object());
    if (!_gRenderer) return;
    _scrollTextureImpl = Tavrin::Omber::Common::SimpleAnimation::ScrollTextureAnimImpl(
        {uStart, vStart}, {uSpeed, vSpeed}, loopTimeLength);
    _scrollTextureImpl.Initialize(*_gRenderer);
    // The scroll's elapsed time starts at zero too, so the first step after enabling covers all
    // the time the system has run.
    _lastSampledTime = 0;
}

void ScrollTextureParticles::Show(Renderer&, float time) {
    _scrollTextureImpl.UpdateImpl(*_gRenderer, time - std::exchange(_lastSampledTime, time));
}

namespace Tavrin::Omber::Common::SimpleAnimation {

void ParticleTimeAnimator::Initialize() {
    _particleSystem = Get<Engine::ParticleSystem>();
    _lastSampledTime = 0;
    GeneralRendererAnimator::Initialize();
}

void ParticleTimeAnimator::Restore() {
    _lastSampledTime = 0;
    GeneralRendererAnimator::Restore();
}

// The step handed in is ignored. When the system's time goes back from 3 to 1, the base gets a
// step of -2.
void ParticleTimeAnimator::UpdateImpl(float) {
    if (!_particleSystem) return;
    const float time = _particleSystem->Time();
    GeneralRendererAnimator::UpdateImpl(time - std::exchange(_lastSampledTime, time));
}

}  // namespace Tavrin::Omber::Common::SimpleAnimation
