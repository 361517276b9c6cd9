// Draws many small images with a short lifetime, such as smoke, sparks or petals.
//
//     ParticleSystem& sparks = object.AddComponent<ParticleSystem>();
//     sparks.rateOverTime = 0;
//     sparks.bursts = {{0, 30}};
//     sparks.startSpeed = {2, 4};
//     sparks.gravity = 1;
//     sparks.SetSharedMaterial(additive.get());
//
// Runs on game time. With `playOnAwake`, the system restarts whenever its object becomes active. When the object
// becomes inactive, all particles are removed. Stop only ends the emission; existing particles live on. Operations with
// a parameter `all` also affect the systems on child objects.
#pragma once

#include "engine/math/Curve.h"
#include "engine/math/Gradient.h"
#include "engine/math/Random.h"
#include "engine/render/Renderer.h"

namespace engine {

// A range from which each particle gets a random value.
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

// Where particles start, and in which direction they fly: forward from a point, outwards from a sphere, in a cone
// around the forward direction, forward from a box, or outwards from a disc that faces forward.
enum class EmitterShape { Point = 0, Sphere = 1, Cone = 2, Box = 3, Circle = 4 };
BOOST_DESCRIBE_ENUM(EmitterShape, Point, Sphere, Cone, Box, Circle)
enum class ParticleSpace { Local = 0, World = 1 };
BOOST_DESCRIBE_ENUM(ParticleSpace, Local, World)
// Which scale affects the position, speed, size and gravity of the particles, in local and in world space. Hierarchy:
// the combined scale of the object and all its parents. Local: the object's own scale. Shape: none; the combined scale
// only widens the emitter's shape.
enum class ParticleScaling { Hierarchy = 0, Local = 1, Shape = 2 };
BOOST_DESCRIBE_ENUM(ParticleScaling, Hierarchy, Local, Shape)

struct Particle {
    Vec3 position, velocity;  // in the system's simulation space
    float remainingLifetime = 0, startLifetime = 1;
    float startSize = 1, rotation = 0, angularVelocity = 0;  // metres, degrees, degrees per second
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
    Color startColor, startColorTo;  // each particle gets a random colour between the two

    EmitterShape shape = EmitterShape::Cone;
    float radius = 1, coneAngle = 25;
    Vec3 boxSize = Vec3::one;
    // Projected onto the shape along its forward axis. Each particle takes the texture's colour at its starting point.
    // No particles start where the texture's alpha is below the threshold.
    Strong<Texture> shapeTexture;
    float shapeClipThreshold = 0;

    Gradient colorOverLifetime;
    AnimationCurve sizeOverLifetime;  // factor for the start size, over the particle's lifetime; without keys it is 1
    float drag = 0;                   // share of the speed that is lost in a second
    // The texture holds a grid of images, shown in turn over the lifetime, from the top left.
    int sheetColumns = 1, sheetRows = 1;
    float sheetCycles = 1;

    void Play(bool all = true);
    void Stop(bool all = true, bool clear = false);
    void Pause(bool all = true);
    void Clear(bool all = true);
    // Advances the system by that time immediately.
    void Simulate(float seconds);
    void Emit(int count);
    bool isPlaying() const { return state_ == State::Playing; }
    bool isPaused() const { return state_ == State::Paused; }
    bool isEmitting() const { return isPlaying() && emission; }

    int particleCount() const { return int(particles_.size()); }
    const std::vector<Particle>& particles() const { return particles_; }
    // Replaces all particles. Those without remaining lifetime are removed in the next step.
    void SetParticles(std::span<const Particle> particles);

    static void AdvanceAll();  // called once per frame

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
    // `begin` and `end` are the ways that were left to the object's present place when the step began and ended.
    void Step(float seconds, const Vec3& begin, const Vec3& end);
    void EmitFor(double from, double to, const Vec3& begin, const Vec3& end);
    std::optional<Particle> Born();
    Vec3 Scale() const;
    Matrix4 LocalToWorld() const;  // uses the scale chosen by `scalingMode`
    float SizeScale() const;
    Rect PictureAt(float age) const;

    Strong<Mesh> quads_;
    std::vector<Particle> particles_;
    Random random_;
    State state_ = State::Stopped;
    double time_ = 0;                // seconds since the start; negative during the start delay
    float owed_ = 0;                 // fraction of a particle, carried over to the next step
    std::optional<Vec3> lastPlace_;  // where the object was when the system was last advanced
};

}  // namespace engine
