#pragma once

#include <memory>

#include "engine/render/Particles.h"

namespace Tavrin::Omber::Common::CanvasUI {

// Makes triangles of a page from one particle. One that is quite clear adds none.
class IUIParticleImpl {
public:
    virtual ~IUIParticleImpl() = default;
    virtual void ProjectParticlesOnCanvas(const Engine::Particle& particle, Engine::MeshBuilder& mesh) const = 0;
};

// As the renderer's mode asks. Both must outlive it.
std::unique_ptr<IUIParticleImpl> MakeUIParticleImpl(const Engine::ParticleSystem& system,
                                                    const Engine::ParticleRenderer& renderer);

}  // namespace Tavrin::Omber::Common::CanvasUI
