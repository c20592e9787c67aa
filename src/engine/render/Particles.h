#pragma once

#include <vector>

#include "engine/math/Curve.h"
#include "engine/math/Gradient.h"
#include "engine/math/Random.h"
#include "engine/render/IAnimated.h"
#include "engine/render/Renderer.h"

namespace Engine {

enum class SimulationSpace { Local = 0, World = 1, Custom = 2 };
enum class ScalingMode { Hierarchy = 0, Local = 1, Shape = 2 };
enum class ParticleRenderMode {
    Billboard = 0,
    Stretch = 1,
    HorizontalBillboard = 2,
    VerticalBillboard = 3,
    Mesh = 4,
    None = 5,
};
enum class ParticleAlignment { View = 0, World = 1, Local = 2, Facing = 3 };
const EnumTable& NamesOf(SimulationSpace);
const EnumTable& NamesOf(ScalingMode);
const EnumTable& NamesOf(ParticleRenderMode);
const EnumTable& NamesOf(ParticleAlignment);

struct Particle {
    Vector3 position, velocity;  // in the simulation's space
    float rotation = 0;          // roll, in degrees
    Vector3 rotation3D;
    float size = 1;
    Color32 color;
    float age = 0, life = 1;
    float startSize = 1, spin = 0;
};

// Anything between two numbers.
struct FloatRange {
    float min = 0, max = 0;

    static constexpr RecordForm kForm = RecordForm::Positional;
    void Fields(FieldVisitor& v) {
        v("min", min);
        v("max", max);
    }
};

// A number of particles at once.
struct ParticleBurst {
    float time = 0;
    int count = 10;

    static constexpr RecordForm kForm = RecordForm::Positional;
    void Fields(FieldVisitor& v) {
        v("time", time);
        v("count", count);
    }
};

// The picture holds several, one of which shows at a time.
struct TextureSheetAnimation {
    bool enabled = false;
    int tilesX = 1, tilesY = 1;
    Curve frameOverTime;  // 0 to 1, over the system's time in seconds

    void Fields(FieldVisitor& v) {
        v("enabled", enabled);
        v("tilesX", tilesX);
        v("tilesY", tilesY);
        v("frameOverTime", frameOverTime);
    }
    // The part that shows, as texture coordinates.
    Rect Frame(float time) const;
};

// A wind that all particles drift in.
struct VelocityOverLifetime {
    bool enabled = false;
    SimulationSpace space = SimulationSpace::Local;
    Vector3 speed;

    void Fields(FieldVisitor& v) {
        v("enabled", enabled);
        v("space", space);
        v("speed", speed);
    }
};

// Sends out particles and moves them. It runs by itself in game time, until somebody simulates it by hand. The same
// object makes the same particles every time.
class ParticleSystem : public Component, public IAnimated {
public:
    void Fields(FieldVisitor& v) override;
    void OnCreate() override;

    bool playOnAwake = true, looping = true, emitting = true;
    float duration = 5;  // of the emission, or of one round of it
    float rate = 10;     // particles a second
    std::vector<ParticleBurst> bursts;
    int maxParticles = 1000;

    FloatRange life{1, 1}, speed{1, 1}, size{1, 1}, rotation, spin;  // degrees, and degrees a second
    Vector3 area;                                                    // of the box in which particles begin
    Vector3 direction{0, 1, 0};
    float spread = 0;  // degrees to each side of the direction
    Color color;
    Gradient colorOverLife;
    Curve sizeOverLife;  // none: it stays

    SimulationSpace simulationSpace = SimulationSpace::Local;
    ScalingMode scalingMode = ScalingMode::Hierarchy;
    TextureSheetAnimation textureSheet;
    VelocityOverLifetime velocityOverLifetime;

    // Playing begins a new round unless one is running. Stopping ends the emission; what lives goes on to its end.
    void Play(bool withChildren = true);
    void Stop(bool withChildren = true);
    void Clear(bool withChildren = true);
    void Restart(bool withChildren = true);
    // Nothing is sent out and nothing lives.
    bool IsStopped() const { return !_playing && _particles.empty(); }

    // Moves on by hand, in steps of at most 1/60 s; from then on only so, until it is played again.
    void Simulate(float seconds, bool restart = false, bool withChildren = true);
    void Animate(float seconds) override;

    float Time() const { return _time; }
    int ParticleCount() const { return static_cast<int>(_particles.size()); }
    const std::vector<Particle>& Particles() const { return _particles; }

    // How large a particle of size one is in the world, along the system's axes.
    Vector3 ParticleScale() const;

private:
    template <class F>
    void Each(bool withChildren, F call);
    void Begin();
    void Advance(float seconds);
    void Step(float seconds);
    void Emit(float age);
    // Those of this part of a round, as old as they are by now.
    void EmitBursts(float from, float to, float now);
    float Draw(const FloatRange& range) { return _random.Range(range.min, range.max); }

    std::vector<Particle> _particles;  // oldest first
    Random _random;
    float _time = 0;
    float _owed = 0;  // the part of a particle that the rate has earned
    bool _playing = false;
    bool _isByHand = false;
};

// Draws the particles of the system on its object.
class ParticleRenderer : public Renderer {
public:
    void Fields(FieldVisitor& v) override;

    ParticleRenderMode renderMode = ParticleRenderMode::Billboard;
    ParticleAlignment alignment = ParticleAlignment::View;
    float lengthScale = 2, velocityScale = 0;  // of stretched ones: by their size, by their speed
    Engine::Mesh mesh;
    AssetRef<Sprite> sprite;  // shown when the material has no texture

    Box3 Bounds() const override;
    void Draw(DrawContext& context) override;

private:
    struct Placed;

    void AddQuad(MeshBuilder& builder, const Engine::Transform& view, const Placed& placed, const Particle& particle,
                 const Rect& uv) const;
    void AddMesh(MeshBuilder& builder, const Placed& placed, const Particle& particle, const Rect& uv) const;
};

}  // namespace Engine
