#pragma once

#include "engine/render/Particles.h"

// Particles of the world as a page draws them: in the system's own frame, in the page's units.
namespace Tavrin::Omber::Common::ParticleSystemExtension {

// Units of a page for one of the world.
inline constexpr float CANVAS_SCALE = 108.00069427490234f;

Engine::Vector3 GetUIParticleScale(const Engine::ParticleSystem& system);
Engine::Vector3 GetUIParticlePosition(const Engine::ParticleSystem& system, const Engine::Particle& particle);
Engine::Quaternion GetUIParticleRotation(const Engine::ParticleRenderer& renderer, const Engine::Particle& particle);

// A new round; what lives goes on to its end.
void StartToPlay(Engine::ParticleSystem& system, bool withChildren);
void StopPlaying(Engine::ParticleSystem& system, bool withChildren);

}  // namespace Tavrin::Omber::Common::ParticleSystemExtension
