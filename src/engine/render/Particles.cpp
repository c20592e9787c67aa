/*
 * Moves particles through their lives and turns the living ones into triangles. Time comes in
 * through Animate or Simulate, and Advance cuts it into short steps; each Step ages, removes,
 * emits and then recolours the particles. The renderer only reads the list of the system on its
 * own object, brings the particles into the world with Placed, and draws them as one mesh.
 * Positions and velocities stay in the simulation's space until then, so code that touches them
 * has to know which space that is.
 */
#include "engine/render/Particles.h"

#include <algorithm>
#include <cmath>

#include "engine/core/App.h"
#include "engine/data/EnumNames.h"
#include "engine/render/Camera.h"
#include "engine/render/RenderSystem.h"
#include "engine/scene/Transform.h"

namespace Engine {
namespace {

constexpr float kLongestStep = 1.0f / 60;
// Bounds the work of one call: a jump of 500 s moves the system on by 120 s, about 7200 steps.
constexpr float kLongestSimulation = 120;  // seconds at once

}  // namespace

ENUM_NAMES(SimulationSpace, Name, Local, World, Custom)

ENUM_NAMES(ScalingMode, Name, Hierarchy, Local, Shape)

ENUM_NAMES(ParticleRenderMode, Name, Billboard, Stretch, HorizontalBillboard, VerticalBillboard, Mesh, None)

ENUM_NAMES(ParticleAlignment, Name, View, World, Local, Facing)

Rect TextureSheetAnimation::Frame(float time) const {
    // Less than one tile would mean dividing by zero or a negative size, so the whole picture
    // shows instead.
    if (!enabled || tilesX < 1 || tilesY < 1) return {0, 0, 1, 1};
    const float frame = frameOverTime.Evaluate(time);
    const auto x = static_cast<float>(tilesX), y = static_cast<float>(tilesY);
    // With 4 by 1 tiles and a curve value of 0.3, floor(1.2) / 4 puts the left edge at 0.25, and
    // the part is 0.25 wide and 1 high.
    return {std::floor(frame * x) / x, std::floor(frame * y) / y, 1 / x, 1 / y};
}

// ---- ParticleSystem ------------------------------------------------------------------------------------------------

void ParticleSystem::Fields(FieldVisitor& v) {
    v("playOnAwake", playOnAwake);
    v("looping", looping);
    v("emitting", emitting);
    v("duration", duration);
    v("rate", rate);
    v("bursts", bursts);
    v("maxParticles", maxParticles);
    v("life", life);
    v("speed", speed);
    v("size", size);
    v("rotation", rotation);
    v("spin", spin);
    v("area", area);
    v("direction", direction);
    v("spread", spread);
    v("color", color);
    v("colorOverLife", colorOverLife);
    v("sizeOverLife", sizeOverLife);
    v("simulationSpace", simulationSpace);
    v("scalingMode", scalingMode);
    v("textureSheet", textureSheet);
    v("velocityOverLifetime", velocityOverLifetime);
}

void ParticleSystem::OnCreate() {
    App::Current().Part<RenderSystem>();
    // Only this system, as those of the children follow their own playOnAwake.
    if (playOnAwake) Play(false);
}

template <class F>
void ParticleSystem::Each(bool withChildren, F call) {
    if (!withChildren) {
        call(*this);
        return;
    }
    for (ParticleSystem* system : Object().GetAllInChildren<ParticleSystem>(true)) call(*system);
}

// Seeding with the object's id makes each round draw the same random numbers again. Living
// particles are not touched; Restart clears them itself.
void ParticleSystem::Begin() {
    _time = 0;
    _owed = 0;
    _random.Seed(static_cast<std::uint32_t>(Object().Id()));
}

void ParticleSystem::Play(bool withChildren) {
    Each(withChildren, [](ParticleSystem& system) {
        // A system that is already playing keeps its time and its random sequence, but still goes
        // back from simulation by hand to game time.
        if (!system._playing) system.Begin();
        system._playing = true;
        system._isByHand = false;
    });
}

void ParticleSystem::Stop(bool withChildren) {
    Each(withChildren, [](ParticleSystem& system) { system._playing = false; });
}

void ParticleSystem::Clear(bool withChildren) {
    Each(withChildren, [](ParticleSystem& system) { system._particles.clear(); });
}

void ParticleSystem::Restart(bool withChildren) {
    Each(withChildren, [](ParticleSystem& system) {
        system._particles.clear();
        system.Begin();
        system._playing = true;
        system._isByHand = false;
    });
}

void ParticleSystem::Simulate(float seconds, bool restart, bool withChildren) {
    Each(withChildren, [&](ParticleSystem& system) {
        // Without the children, because Each already goes through them; otherwise a child could be
        // started afresh after it had advanced. It has to come before the next line, since Restart
        // resets _isByHand.
        if (restart) system.Restart(false);
        system._isByHand = true;
        system.Advance(seconds);
    });
}

void ParticleSystem::Animate(float seconds) {
    if (!_isByHand && !IsStopped()) Advance(seconds);
}

void ParticleSystem::Advance(float seconds) {
    // 0.04 s become two steps of 1/60 s and one of about 0.0067 s. Zero or negative time makes no
    // step.
    for (float left = std::min(seconds, kLongestSimulation); left > 0; left -= kLongestStep) {
        Step(std::min(left, kLongestStep));
    }
}

// The age says how long ago within the step the particle was due. The random draws share one
// sequence, so adding or reordering them changes the particles that a given object makes.
void ParticleSystem::Emit(float age) {
    if (ParticleCount() >= maxParticles) return;
    Particle particle;
    // Step divides by the life, so it must not be zero.
    particle.life = std::max(Draw(life), 0.001f);
    particle.age = age;
    particle.startSize = particle.size = Draw(size);
    particle.rotation = Draw(rotation);
    particle.spin = Draw(spin);
    // The box lies around the system's origin: an area.x of 2 gives -1 to 1.
    particle.position = {_random.Range(-0.5f, 0.5f) * area.x, _random.Range(-0.5f, 0.5f) * area.y,
                         _random.Range(-0.5f, 0.5f) * area.z};
    // Turned away from the direction, to any side.
    const Quaternion aside = Quaternion::LookRotation(direction) *
                             Quaternion::AngleAxis(_random.Range(0.0f, 360.0f), {0, 0, 1}) *
                             Quaternion::AngleAxis(_random.Range(0.0f, spread), {1, 0, 0});
    // Read from right to left: the forward axis is tilted by up to spread, rolled to a random
    // side, and then aimed along the direction.
    particle.velocity = aside * Vector3(0, 0, Draw(speed));
    // Custom counts as World here. Such particles take the system's place at birth and do not
    // follow when it moves later.
    if (simulationSpace != SimulationSpace::Local) {
        particle.position = Transform().PointToWorld(particle.position);
        particle.velocity = Transform().DirectionToWorld(particle.velocity);
    }
    // Catches up on the time since birth, so particles sent out in one step lie along their path
    // instead of in one spot: at speed 6 and age 0.01 it is 0.06 ahead.
    particle.position += particle.velocity * age;
    _particles.push_back(particle);
}

void ParticleSystem::EmitBursts(float from, float to, float now) {
    for (const ParticleBurst& burst : bursts) {
        // The start counts and the end does not, so a burst on the border of two steps goes off
        // once. The limit keeps a huge count from running the loop for nothing.
        const int count = burst.time >= from && burst.time < to ? std::min(burst.count, maxParticles) : 0;
        for (int i = 0; i < count; ++i) Emit(now - burst.time);
    }
}

// The order matters: old particles move and die before new ones come, which makes room under
// maxParticles and keeps new ones from moving twice. Colours and sizes come last, so that new
// particles have them before they are drawn.
void ParticleSystem::Step(float seconds) {
    Vector3 wind;
    if (velocityOverLifetime.enabled) {
        wind = velocityOverLifetime.speed;
        const bool isLocal = simulationSpace == SimulationSpace::Local;
        const bool comesLocal = velocityOverLifetime.space == SimulationSpace::Local;
        // The wind is added to velocities in the simulation's space, so it is turned only when the
        // two spaces differ.
        if (isLocal && !comesLocal) wind = Transform().DirectionToLocal(wind);
        if (!isLocal && comesLocal) wind = Transform().DirectionToWorld(wind);
    }
    for (Particle& particle : _particles) {
        particle.age += seconds;
        particle.position += (particle.velocity + wind) * seconds;
    }
    std::erase_if(_particles, [](const Particle& particle) { return particle.age >= particle.life; });

    if (_playing) {
        const float end = _time + seconds;
        // The check of the duration also keeps fmod from dividing by zero.
        const bool again = looping && duration > 0 && end >= duration;
        const float next = again ? std::fmod(end, duration) : end;
        if (emitting) {
            // When the round wraps, its rest comes first and then the start of the next. With a
            // duration of 5, a step from 4.99 to 5.0067 gives a burst at 4.995 an age of 0.0117,
            // and one at 0 an age of 0.0067.
            EmitBursts(_time, again ? duration : end, end);
            if (again) EmitBursts(0, next, next);
            _owed += std::min(rate * seconds, static_cast<float>(maxParticles));
            // At a rate of 90, a step of 1/60 s earns 1.5: one particle goes out, aged 0.5 / 90 s,
            // and 0.5 stays owed. The next step reaches 2 and sends two, aged 1 / 90 s and 0, so
            // the older one is added first.
            for (; _owed >= 1; _owed -= 1) Emit(rate > 0 ? (_owed - 1) / rate : 0);
        }
        _time = next;
        // A looping system gets here too when its duration is 0, and then stops after one step.
        if (!again && _time >= duration) _playing = false;
    }

    for (Particle& particle : _particles) {
        // A new particle can already be older than its life, as it is removed only in the next
        // step; hence the limit.
        const float share = std::min(particle.age / particle.life, 1.0f);
        particle.color = Color32(colorOverLife.Evaluate(share) * color);
        // Starts from startSize each time, so the curve does not pile up: a start of 2 with a
        // curve value of 0.5 stays at 1.
        particle.size = particle.startSize * (sizeOverLife.Keys().empty() ? 1 : sizeOverLife.Evaluate(share));
        particle.rotation += particle.spin * seconds;
    }
}

Vector3 ParticleSystem::ParticleScale() const {
    switch (scalingMode) {
        case ScalingMode::Hierarchy: return Transform().Scale();
        case ScalingMode::Local: return Transform().LocalScale();
        case ScalingMode::Shape: return {1, 1, 1};
    }
    return {1, 1, 1};
}

// ---- ParticleRenderer ----------------------------------------------------------------------------------------------

void ParticleRenderer::Fields(FieldVisitor& v) {
    Renderer::Fields(v);
    v("renderMode", renderMode);
    v("alignment", alignment);
    v("lengthScale", lengthScale);
    v("velocityScale", velocityScale);
    v("vertices", mesh.vertices);
    v("triangles", mesh.indices);
    v("sprite", sprite);
}

// The particles of a system in the world.
struct ParticleRenderer::Placed {
    explicit Placed(const ParticleSystem& system)
        : scale(system.ParticleScale()),
          isLocal(system.simulationSpace == SimulationSpace::Local),
          rotation(isLocal ? system.Transform().Rotation() : Quaternion()),
          toWorld(isLocal ? Matrix::Placement(system.Transform().Position(), rotation, scale) : Matrix()) {}

    Vector3 Position(const Particle& particle) const { return toWorld.AffinePoint(particle.position); }
    Vector3 Velocity(const Particle& particle) const { return toWorld.Vector(particle.velocity); }

    Vector3 scale;  // of a particle of size one
    // Has to be declared before rotation and toWorld, because members are set up in this order and
    // both read it. Particles that are not local are in the world already and get no placement.
    bool isLocal;
    Quaternion rotation;
    Matrix toWorld;
};

Box3 ParticleRenderer::Bounds() const {
    const auto* system = Get<ParticleSystem>();
    if (!system || system->Particles().empty() || renderMode == ParticleRenderMode::None) {
        return {Transform().Position(), {}};
    }
    const Placed placed(*system);
    const float scale = std::max({std::abs(placed.scale.x), std::abs(placed.scale.y), std::abs(placed.scale.z)});
    // Begins at a particle and not at the object, which particles in world space may have left far
    // behind.
    Box3 box{placed.Position(system->Particles().front()), {}};
    for (const Particle& particle : system->Particles()) {
        float reach = particle.size * scale;
        if (renderMode == ParticleRenderMode::Stretch) {
            // Makes room for the tail: size 1, lengthScale 2, speed 3 and velocityScale 0.1 give 1
            // + 2 + 0.3 = 3.3.
            reach += reach * std::abs(lengthScale) + placed.Velocity(particle).Length() * std::abs(velocityScale);
        }
        box.Grow(Box3{placed.Position(particle), {reach, reach, reach}});
    }
    return box;
}

void ParticleRenderer::AddQuad(MeshBuilder& builder, const Engine::Transform& view, const Placed& placed,
                               const Particle& particle, const Rect& uv) const {
    const Vector3 centre = placed.Position(particle);
    const Color32& color = particle.color;
    if (renderMode == ParticleRenderMode::Stretch) {
        // Its picture's x runs from the head to the tail.
        const Vector3 velocity = placed.Velocity(particle), along = velocity.Normalised();
        // At right angles to both the flight and the view, so the strip turns its broad side to
        // the camera. This is half its width.
        const Vector3 side = Cross(along, view.Forward()).Normalised() * (particle.size * placed.scale.y / 2);
        const Vector3 tail = centre - along * (lengthScale * particle.size * placed.scale.x) - velocity * velocityScale;
        builder.AddQuad({centre + side, color, uv.Min()}, {centre - side, color, {uv.x, uv.y + uv.height}},
                        {tail - side, color, uv.Max()}, {tail + side, color, {uv.x + uv.width, uv.y}});
        // Stretched particles follow their flight, so roll and alignment do not apply to them.
        return;
    }
    Quaternion facing = view.Rotation();
    // The two fixed billboards go before any alignment, which counts only for the remaining mode.
    if (renderMode == ParticleRenderMode::HorizontalBillboard) {
        facing = Quaternion::Euler({90, 0, 0});
    } else if (renderMode == ParticleRenderMode::VerticalBillboard) {
        const Vector3 forward = view.Forward();
        // Without the height the quad stays upright however far the camera looks up or down.
        facing = Quaternion::LookRotation({forward.x, 0, forward.z});
    } else if (alignment == ParticleAlignment::World) {
        facing = {};
    } else if (alignment == ParticleAlignment::Local) {
        facing = Transform().Rotation();
    } else if (alignment == ParticleAlignment::Facing) {
        // Turned for each particle by its own place, whereas View gives all of them the camera's
        // rotation.
        facing = Quaternion::LookRotation(centre - view.Position());
    }
    // Multiplied on the right, so the roll happens in the quad's own plane, whatever way it faces.
    facing = facing * Quaternion::AngleAxis(-particle.rotation, {0, 0, 1});
    const Vector3 right = facing * Vector3(particle.size * placed.scale.x / 2, 0, 0);
    const Vector3 up = facing * Vector3(0, particle.size * placed.scale.y / 2, 0);
    builder.AddQuad({centre - right - up, color, uv.Min()}, {centre - right + up, color, {uv.x, uv.y + uv.height}},
                    {centre + right + up, color, uv.Max()}, {centre + right - up, color, {uv.x + uv.width, uv.y}});
}

void ParticleRenderer::AddMesh(MeshBuilder& builder, const Placed& placed, const Particle& particle,
                               const Rect& uv) const {
    // The mesh's indices count from its own first vertex. For the second particle of a mesh with
    // 24 vertices this is 24, and index 5 becomes 29.
    const auto first = static_cast<std::uint32_t>(builder.Count());
    const Vector3& turn = particle.rotation3D;
    const Quaternion rotation = placed.rotation * Quaternion::Euler({turn.x, turn.y, -turn.z});
    for (const Vertex& vertex : mesh.vertices) {
        builder.Add({placed.Position(particle) + (rotation * vertex.position) * (placed.scale * particle.size),
                     particle.color, uv.Min() + vertex.uv * uv.Size()});
    }
    // One or two indices left over at the end make no triangle and are passed over.
    for (std::size_t i = 0; i + 3 <= mesh.indices.size(); i += 3) {
        builder.AddTriangle(first + mesh.indices[i], first + mesh.indices[i + 1], first + mesh.indices[i + 2]);
    }
}

void ParticleRenderer::Draw(DrawContext& context) {
    const auto* system = Get<ParticleSystem>();
    if (!system || renderMode == ParticleRenderMode::None) return;
    Surface surface = CurrentSurface();
    Rect uv = system->textureSheet.Frame(system->Time());
    if (!surface.texture && sprite) {
        surface.texture = sprite->texture;
        const Rect whole = sprite->Uv();
        // Fits the frame into the sprite's part of the texture: if that runs from 0.5 to 1 across,
        // a frame from 0.25 to 0.5 becomes 0.625 to 0.75.
        uv = Rect::FromCorners(whole.Min() + uv.Min() * whole.Size(), whole.Min() + uv.Max() * whole.Size());
    }
    const Placed placed(*system);
    Engine::Mesh all;
    MeshBuilder builder(all);
    for (const Particle& particle : system->Particles()) {
        if (particle.color.a == 0) continue;
        if (renderMode == ParticleRenderMode::Mesh) {
            AddMesh(builder, placed, particle, uv);
        } else {
            AddQuad(builder, context.camera.Transform(), placed, particle, uv);
        }
    }
    // The vertices are in the world already, so no placement is handed on.
    DrawTriangles(context, {}, all.vertices, all.indices, surface);
}

}  // namespace Engine
