// Many small pictures with a short life: smoke, sparks, petals.
//
//     ParticleSystem& sparks = object.AddComponent<ParticleSystem>();
//     sparks.rateOverTime = 0;
//     sparks.bursts = {{0, 30}};
//     sparks.startSpeed = {2, 4};
//     sparks.gravity = 1;
//     sparks.SetSharedMaterial(additive.get());
//
// Runs on game time. With `playOnAwake` it starts anew whenever its object becomes active; becoming inactive drops its
// particles. Stopping ends the emission, and what lives lives on. Operations named "all" reach the systems on child
// objects too.
#pragma once

#include "engine/math/Curve.h"
#include "engine/math/Gradient.h"
#include "engine/math/Random.h"
#include "engine/render/Renderer.h"

namespace engine {

// A value that each particle draws anew.
struct FloatRange {
    float min = 0, max = 0;
    FloatRange() = default;
    FloatRange(float value) : min(value), max(value) {}
    FloatRange(float min, float max) : min(min), max(max) {}
};
BOOST_DESCRIBE_STRUCT(FloatRange, (), (min, max))

struct ParticleBurst {
    float time = 0;
    int count = 30;
};
BOOST_DESCRIBE_STRUCT(ParticleBurst, (), (time, count))

// Where particles begin and which way they go: out of a point, a ball, a cone along the object's forward, a box or a
// disc that face forward.
enum class EmitterShape { Point = 0, Sphere = 1, Cone = 2, Box = 3, Circle = 4 };
BOOST_DESCRIBE_ENUM(EmitterShape, Point, Sphere, Cone, Box, Circle)
enum class ParticleSpace { Local = 0, World = 1 };
BOOST_DESCRIBE_ENUM(ParticleSpace, Local, World)
// Which scale a system lives at: that of all its parents, the object's own, or none, which then widens the shape only.
// Place, speed, size and fall of its particles grow with it alike, in local and in world space.
enum class ParticleScaling { Hierarchy = 0, Local = 1, Shape = 2 };
BOOST_DESCRIBE_ENUM(ParticleScaling, Hierarchy, Local, Shape)

struct Particle {
    Vec3 position, velocity;  // in the system's space
    float remainingLifetime = 0, startLifetime = 1;
    float startSize = 1, rotation = 0, angularVelocity = 0;  // metres, degrees
    Color startColor;
};

class ParticleSystem : public Renderer {
public:
    float duration = 5;
    bool looping = true, playOnAwake = true;
    int maxParticles = 1000;
    float simulationSpeed = 1, gravity = 0, startDelay = 0;
    ParticleSpace simulationSpace = ParticleSpace::Local;
    ParticleScaling scalingMode = ParticleScaling::Local;

    bool emission = true;
    float rateOverTime = 10;
    std::vector<ParticleBurst> bursts;

    FloatRange startLifetime = 5, startSpeed = 5, startSize = 1, startRotation = 0, angularVelocity = 0;
    Color startColor, startColorTo;  // each particle takes one between them

    EmitterShape shape = EmitterShape::Cone;
    float radius = 1, coneAngle = 25;
    Vec3 boxSize = Vec3::one;
    // Laid over the shape, seen along its forward. Particles take its colour where they begin; where it is less opaque
    // than the threshold none begins.
    Strong<Texture> shapeTexture;
    float shapeClipThreshold = 0;

    Gradient colorOverLifetime;
    AnimationCurve sizeOverLifetime;      // without keys the size stays
    float drag = 0;                       // share of the speed lost in a second
    int sheetColumns = 1, sheetRows = 1;  // pictures in the texture, played once over a life, from the top left
    float sheetCycles = 1;

    void Play(bool all = true);
    void Stop(bool all = true, bool clear = false);
    void Pause(bool all = true);
    void Clear(bool all = true);
    // Runs `seconds` at once.
    void Simulate(float seconds);
    void Emit(int count);
    bool isPlaying() const { return state_ == State::Playing; }
    bool isPaused() const { return state_ == State::Paused; }
    bool isEmitting() const { return isPlaying() && emission; }

    int particleCount() const { return int(particles_.size()); }
    const std::vector<Particle>& particles() const { return particles_; }
    // What has no life left ends with the next step.
    void SetParticles(std::span<const Particle> particles);

    static void AdvanceAll();  // once a frame

    Bounds bounds() override;
    void OnEnable() override;
    void OnDisable() override;
    ParticleSystem();

    BOOST_DESCRIBE_CLASS(ParticleSystem, (Renderer),
                         (duration, looping, playOnAwake, maxParticles, simulationSpeed, gravity, startDelay,
                          simulationSpace, scalingMode, emission, rateOverTime, bursts, startLifetime, startSpeed,
                          startSize, startRotation, angularVelocity, startColor, startColorTo, shape, radius, coneAngle,
                          boxSize, shapeTexture, shapeClipThreshold, colorOverLifetime, sizeOverLifetime, drag,
                          sheetColumns, sheetRows, sheetCycles),
                         (), ())

protected:
    Mesh* drawnMesh() override { return quads_.get(); }
    void Prepare(const Camera& camera) override;

private:
    enum class State { Stopped, Playing, Paused };
    template <class Visit>
    void ForAll(bool all, Visit visit);
    void Step(float seconds);
    void EmitFor(double from, double to);
    std::optional<Particle> Born();
    Vec3 Scale() const;
    Matrix4 LocalToWorld() const;  // at that scale
    float SizeScale() const;
    Rect PictureAt(float age) const;

    Strong<Mesh> quads_;
    std::vector<Particle> particles_;
    Random random_;
    State state_ = State::Stopped;
    double time_ = 0;  // seconds since it started
    float owed_ = 0;   // part of a particle still to come
};

}  // namespace engine
