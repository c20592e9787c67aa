/*
 * Converts the scale, position and rotation of particles for a page, and starts or stops their
 * system. Positions simulated locally are multiplied by the scale, while others go through the
 * transform into the system's frame. Nothing is kept between calls.
 */
#include "ui/common/ParticleSystemExtension.h"

#include "engine/core/Log.h"
#include "engine/scene/Transform.h"

namespace Tavrin::Omber::Common::ParticleSystemExtension {

using namespace Engine;

Vector3 GetUIParticleScale(const ParticleSystem& system) {
    switch (system.scalingMode) {
        case ScalingMode::Hierarchy: return {1, 1, 1};
        case ScalingMode::Local: break;
        case ScalingMode::Shape: {
            // Dividing by the object's own scale cancels it: at scale 2 the factor is about 54,
            // which the transform doubles to 108 again. No component of the scale may be zero.
            const Vector3& scale = system.Transform().LocalScale();
            return {CANVAS_SCALE / scale.x, CANVAS_SCALE / scale.y, CANVAS_SCALE / scale.z};
        }
    }
    return {CANVAS_SCALE, CANVAS_SCALE, CANVAS_SCALE};
}

Vector3 GetUIParticlePosition(const ParticleSystem& system, const Particle& particle) {
    if (system.simulationSpace == SimulationSpace::Local) return particle.position * GetUIParticleScale(system);
    return system.Transform().PointToLocal(particle.position);
}

Quaternion GetUIParticleRotation(const ParticleRenderer& renderer, const Particle& particle) {
    // Stretched particles get the default rotation without a warning, unlike the unsupported modes
    // below.
    if (renderer.renderMode == ParticleRenderMode::Stretch) return {};
    if (renderer.renderMode != ParticleRenderMode::Billboard) {
        Log::Warning("Get UI particle rotation on particle system " + renderer.Object().Path() + " with render mode " +
                     NameOf(renderer.renderMode) + " is not supported");
        return {};
    }
    const Quaternion roll = Quaternion::AngleAxis(-particle.rotation, {0, 0, 1});
    if (renderer.alignment == ParticleAlignment::Local) return roll;
    // The inverse cancels the object's own rotation, so only the roll remains once the transform
    // is applied.
    return renderer.Transform().Rotation().Inverse() * roll;
}

void StartToPlay(ParticleSystem& system, bool withChildren) {
    system.Stop(withChildren);
    system.Play(withChildren);
}
void StopPlaying(ParticleSystem& system, bool withChildren) { system.Stop(withChildren); }

}  // namespace Tavrin::Omber::Common::ParticleSystemExtension
