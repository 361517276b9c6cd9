// Emission: when particles are created, where in the shape, and in which direction they fly.
#include "engine/core/Transform.h"
#include "engine/render/effects/ParticleSystem.h"

namespace engine {

void ParticleSystem::EmitFor(double from, double to, const Vec3& begin, const Vec3& end) {
    if (to <= 0) return;
    const double until = looping ? to : std::min(to, double(duration));
    owed_ += float(std::max(0.0, until - std::max(from, 0.0))) * rateOverTime;
    const int steady = int(owed_ + 1e-4f);  // due to rounding, `owed_` can be slightly below a whole number
    owed_ -= float(steady);
    const size_t first = particles_.size();
    Emit(steady);
    // Those that stay behind a moving object are spread over its way. Otherwise, each frame would leave a heap.
    if (simulationSpace == ParticleSpace::World)
        for (size_t i = first, born = particles_.size() - first; i < particles_.size(); ++i)
            particles_[i].position -= Lerp(begin, end, (float(i - first) + 0.5f) / float(born));
    // Bursts repeat in each round of `duration` seconds. A burst at time 0 belongs to the first step.
    const double round = std::max(double(duration), 1e-3);
    int sudden = 0;
    for (const ParticleBurst& burst : bursts)
        for (double due = double(burst.time) + (looping ? std::floor(std::max(from, 0.0) / round) * round : 0);
             due < until || due == 0; due += round) {
            if (due >= from || (from < 0 && due >= 0)) sudden += burst.count;
            if (!looping) break;
        }
    Emit(sudden);
}

void ParticleSystem::Emit(int count) {
    count = std::min(count, maxParticles - particleCount());
    for (int i = 0; i < count; ++i)
        if (std::optional<Particle> born = Born()) particles_.push_back(*born);
}

namespace {

struct Beginning {
    Vec3 place, way = Vec3::forward;
    Vec2 onTexture{0.5f, 0.5f};
};

Beginning Across(const Vec3& place, const Vec3& way, float width, float height) {
    auto share = [](float at, float size) { return size > 0 ? at / size + 0.5f : 0.5f; };
    return {place, way, {share(place.x, width), share(place.y, height)}};
}

Beginning BeginningIn(const ParticleSystem& system, Random& random) {
    const float radius = system.radius;
    switch (system.shape) {
        case EmitterShape::Point:
            break;
        case EmitterShape::Sphere: {
            const Vec3 place = random.InsideUnitSphere() * radius;
            return Across(place, place.sqrLength() > 0 ? place.normalized() : random.OnUnitSphere(), radius * 2,
                          radius * 2);
        }
        case EmitterShape::Cone: {
            const Vec2 spot = random.InsideUnitCircle();
            const float tilt = std::tan(std::min(system.coneAngle, 89.0f) * kDegToRad);
            return Across({spot.x * radius, spot.y * radius, 0}, Vec3{spot.x * tilt, spot.y * tilt, 1}.normalized(),
                          radius * 2, radius * 2);
        }
        case EmitterShape::Box: {
            const Vec3 spot{random.Range(-0.5f, 0.5f), random.Range(-0.5f, 0.5f), random.Range(-0.5f, 0.5f)};
            return Across(spot * system.boxSize, Vec3::forward, system.boxSize.x, system.boxSize.y);
        }
        case EmitterShape::Circle: {
            const Vec2 spot = random.InsideUnitCircle() * radius;
            const Vec3 place{spot.x, spot.y, 0};
            return Across(place, place.sqrLength() > 0 ? place.normalized() : Vec3::right, radius * 2, radius * 2);
        }
    }
    return {};
}

}  // namespace

// Creates a particle. Returns nothing if the shape's texture is too transparent at the starting point.
std::optional<Particle> ParticleSystem::Born() {
    auto draw = [&](FloatRange range) { return random_.Range(range.min, range.max); };
    const Beginning start = BeginningIn(*this, random_);
    const std::optional<Color> texel = shapeTexture ? shapeTexture->Texel(start.onTexture) : std::nullopt;
    if (texel && texel->a < shapeClipThreshold) return {};
    Particle particle;
    particle.position = scalingMode == ParticleScaling::Shape ? start.place * transform().lossyScale() : start.place;
    particle.velocity = start.way * draw(startSpeed);
    if (simulationSpace == ParticleSpace::World) {
        const Matrix4 toWorld = LocalToWorld();
        particle.position = toWorld.Point(particle.position);
        particle.velocity = toWorld.Vector(particle.velocity);
    }
    particle.startLifetime = particle.remainingLifetime = draw(startLifetime);
    particle.startSize = draw(startSize);
    particle.rotation = draw(startRotation);
    particle.angularVelocity = draw(angularVelocity);
    particle.startColor = Lerp(startColor, startColorTo, random_.Value()) * texel.value_or(Color::white);
    return particle;
}

}  // namespace engine
