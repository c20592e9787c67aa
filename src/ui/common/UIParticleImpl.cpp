#include "ui/common/UIParticleImpl.h"

#include <array>
#include <cmath>

#include "engine/scene/Transform.h"
#include "ui/common/ParticleSystemExtension.h"

namespace Tavrin::Omber::Common::CanvasUI {

using namespace Engine;
using namespace ParticleSystemExtension;

namespace {

using Corners = std::array<Vector3, 4>;
using Coordinates = std::array<Vector2, 4>;

// The part of the texture that all particles of the system show now.
Rect TileOf(const ParticleSystem& system) {
    const TextureSheetAnimation& sheet = system.textureSheet;
    if (!sheet.enabled) return {0, 0, 1, 1};
    const Vector2 tiles{static_cast<float>(sheet.tilesX), static_cast<float>(sheet.tilesY)};
    const float frame = sheet.frameOverTime.Evaluate(system.Time());
    return {std::floor(frame * tiles.x) / tiles.x, std::floor(frame * tiles.y) / tiles.y, 1 / tiles.x, 1 / tiles.y};
}

class BillboardUIParticleImpl : public IUIParticleImpl {
public:
    BillboardUIParticleImpl(const ParticleSystem& system, const ParticleRenderer& renderer)
        : _particleSystem(system), _psRenderer(renderer) {}

    void ProjectParticlesOnCanvas(const Particle& particle, MeshBuilder& mesh) const override {
        const Rect tile = TileOf(_particleSystem);
        const Vector2 low = tile.Min(), high = tile.Max();
        AddQuad(particle, mesh, {{{0.5f, -0.5f}, {-0.5f, -0.5f}, {-0.5f, 0.5f}, {0.5f, 0.5f}}},
                {{{high.x, low.y}, low, {low.x, high.y}, high}});
    }

protected:
    void AddQuad(const Particle& particle, MeshBuilder& mesh, const Corners& corners, const Coordinates& uv) const {
        if (particle.color.a == 0) return;
        const Vector3 centre = GetUIParticlePosition(_particleSystem, particle);
        const Quaternion rotation = GetUIParticleRotation(_psRenderer, particle);
        const Vector3 size = GetUIParticleScale(_particleSystem) * particle.size;
        const auto at = [&](int i) { return Vertex{centre + rotation * (corners[i] * size), particle.color, uv[i]}; };
        mesh.AddQuad(at(0), at(1), at(2), at(3));
    }

    const ParticleSystem& _particleSystem;
    const ParticleRenderer& _psRenderer;
};

// Drawn out against the way that it flies.
class StretchBillboardUIParticleImpl final : public BillboardUIParticleImpl {
public:
    using BillboardUIParticleImpl::BillboardUIParticleImpl;

    void ProjectParticlesOnCanvas(const Particle& particle, MeshBuilder& mesh) const override {
        const Engine::Transform& place = _particleSystem.Transform();
        const Vector3 velocity = Velocity(particle);
        const Vector3 side = Cross(velocity, place.DirectionToLocal({0, 0, -1})).Normalised() * 0.5f;
        const Vector3 tail = -(velocity.Normalised() * _psRenderer.lengthScale) - velocity * _psRenderer.velocityScale;
        const Rect tile = TileOf(_particleSystem);
        const Vector2 low = tile.Min(), high = tile.Max();
        if (_psRenderer.lengthScale < 0) {
            AddQuad(particle, mesh, {{-side, side, side + tail, tail - side}},
                    {{{low.x, high.y}, low, {high.x, low.y}, high}});
        } else {
            AddQuad(particle, mesh, {{side, -side, tail - side, tail + side}},
                    {{low, {low.x, high.y}, high, {high.x, low.y}}});
        }
    }

private:
    // In a wind of the world the particle's own velocity counts twice: effects are drawn for that.
    Vector3 Velocity(const Particle& particle) const {
        const VelocityOverLifetime& wind = _particleSystem.velocityOverLifetime;
        if (!wind.enabled) return particle.velocity;
        if (wind.space == SimulationSpace::Local) return particle.velocity + wind.speed;
        return particle.velocity + _particleSystem.Transform().DirectionToLocal(particle.velocity + wind.speed);
    }
};

class MeshUIParticleImpl final : public IUIParticleImpl {
public:
    MeshUIParticleImpl(const ParticleSystem& system, const ParticleRenderer& renderer)
        : _particleSystem(system), _mesh(renderer.mesh) {}

    void ProjectParticlesOnCanvas(const Particle& particle, MeshBuilder& mesh) const override {
        if (particle.color.a == 0) return;
        const Vector3& turn = particle.rotation3D;
        Quaternion rotation = Quaternion::Euler({turn.x, turn.y, -turn.z});
        if (_particleSystem.simulationSpace == SimulationSpace::World) {
            rotation = rotation * _particleSystem.Transform().LocalRotation().Inverse();
        }
        const Vector3 centre = GetUIParticlePosition(_particleSystem, particle);
        const Vector3 size = GetUIParticleScale(_particleSystem) * particle.size;
        const Rect tile = TileOf(_particleSystem);
        const auto first = static_cast<std::uint32_t>(mesh.Count());
        for (const Vertex& vertex : _mesh.vertices) {
            mesh.Add(
                {centre + (rotation * vertex.position) * size, particle.color, tile.Min() + vertex.uv * tile.Size()});
        }
        for (std::size_t i = 0; i + 3 <= _mesh.indices.size(); i += 3) {
            mesh.AddTriangle(first + _mesh.indices[i], first + _mesh.indices[i + 1], first + _mesh.indices[i + 2]);
        }
    }

private:
    const ParticleSystem& _particleSystem;
    const Engine::Mesh& _mesh;
};

}  // namespace

std::unique_ptr<IUIParticleImpl> MakeUIParticleImpl(const ParticleSystem& system, const ParticleRenderer& renderer) {
    switch (renderer.renderMode) {
        case ParticleRenderMode::Mesh: return std::make_unique<MeshUIParticleImpl>(system, renderer);
        case ParticleRenderMode::Stretch: return std::make_unique<StretchBillboardUIParticleImpl>(system, renderer);
        default: return std::make_unique<BillboardUIParticleImpl>(system, renderer);
    }
}

}  // namespace Tavrin::Omber::Common::CanvasUI
