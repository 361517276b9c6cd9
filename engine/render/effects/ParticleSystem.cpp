#include "engine/render/effects/ParticleSystem.h"

#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/core/Transform.h"
#include "engine/render/Camera.h"
#include "engine/render/RenderScene.h"

namespace engine {

static std::vector<ParticleSystem*> systems;
static constexpr float longestStep = 0.05f, gravityOfTheWorld = 9.81f;

ParticleSystem::ParticleSystem()
    : startColor(Color::white), startColorTo(Color::white), quads_(MakeAsset<Mesh>()), random_(uint64_t(instanceId())) {
    quads_->SetName("particles");
    quads_->MarkDynamic();
    preparesItself_ = builtInWorld_ = true;
    sortsByPivot_ = true;  // the middle of a cloud dances, and the layers of an effect would change places
}

void ParticleSystem::OnEnable() {
    Renderer::OnEnable();
    systems.push_back(this);
    if (playOnAwake) Play(false);
}

void ParticleSystem::OnDisable() {
    std::erase(systems, this);
    state_ = State::Stopped;
    particles_.clear();
    Renderer::OnDisable();
}

// ---- control

template <class Visit>
void ParticleSystem::ForAll(bool all, Visit visit) {
    if (!all) return visit(*this);
    for (ParticleSystem* system : sceneObject().GetComponentsInChildren<ParticleSystem>(true)) visit(*system);
}

void ParticleSystem::Play(bool all) {
    ForAll(all, [](ParticleSystem& system) {
        if (!system.sceneObject().activeInHierarchy()) return;  // else it would begin by itself when it is shown
        if (system.state_ == State::Stopped) {
            system.time_ = -system.startDelay;
            system.owed_ = 0;
        }
        system.state_ = State::Playing;
    });
}

void ParticleSystem::Stop(bool all, bool clear) {
    ForAll(all, [clear](ParticleSystem& system) {
        system.state_ = State::Stopped;
        if (clear) system.Clear(false);
    });
}

void ParticleSystem::Pause(bool all) {
    ForAll(all, [](ParticleSystem& system) {
        if (system.isPlaying()) system.state_ = State::Paused;
    });
}

void ParticleSystem::Clear(bool all) {
    ForAll(all, [](ParticleSystem& system) { system.particles_.clear(); });
}

void ParticleSystem::SetParticles(std::vector<Particle> particles) {
    particles_ = std::move(particles);
    if (particles_.size() > size_t(std::max(0, maxParticles))) particles_.resize(size_t(std::max(0, maxParticles)));
}

// ---- life

void ParticleSystem::AdvanceAll() {
    for (size_t i = 0; i < systems.size(); ++i) {
        ParticleSystem& system = *systems[i];
        if (system.state_ != State::Paused) system.Simulate(Time::delta() * system.simulationSpeed);
    }
}

void ParticleSystem::Simulate(float seconds) {
    for (; seconds > 0; seconds -= longestStep) Step(std::min(seconds, longestStep));
    RenderScene::current().SetBounds(*this, bounds());
}

void ParticleSystem::Step(float seconds) {
    Vec3 pull = Vec3::down * (gravity * gravityOfTheWorld * seconds);
    if (simulationSpace == ParticleSpace::Local) pull = transform().InverseTransformDirection(pull);
    const float kept = std::max(0.0f, 1 - drag * seconds);
    size_t living = 0;
    for (Particle& particle : particles_) {
        particle.remainingLifetime -= seconds;
        if (particle.remainingLifetime <= 0) continue;
        particle.velocity = particle.velocity * kept + pull;
        particle.position += particle.velocity * seconds;
        particle.rotation += particle.angularVelocity * seconds;
        particles_[living++] = particle;
    }
    particles_.resize(living);
    if (state_ != State::Playing) return;
    const float from = time_;
    time_ += seconds;
    if (emission) EmitFor(from, time_);
    if (!looping && time_ >= duration) state_ = State::Stopped;
}

void ParticleSystem::EmitFor(float from, float to) {
    if (to <= 0) return;
    const float end = looping ? to : std::min(to, duration);
    owed_ += std::max(0.0f, end - std::max(from, 0.0f)) * rateOverTime;
    int count = int(owed_);
    owed_ -= float(count);
    // Bursts come back with each round. One at the very start belongs to the first step.
    const float round = std::max(duration, 1e-3f);
    for (const ParticleBurst& burst : bursts)
        for (float due = burst.time + (looping ? std::floor(std::max(from, 0.0f) / round) * round : 0); due < end;
             due += round) {
            if (due >= from || (from < 0 && due >= 0)) count += burst.count;
            if (!looping) break;
        }
    Emit(count);
}

void ParticleSystem::Emit(int count) {
    count = std::min(count, maxParticles - particleCount());
    for (int i = 0; i < count; ++i) particles_.push_back(Born());
}

Particle ParticleSystem::Born() {
    auto draw = [&](FloatRange range) { return random_.Range(range.min, range.max); };
    Particle particle;
    Vec3 way = Vec3::forward;
    switch (shape) {
        case EmitterShape::Point:
            break;
        case EmitterShape::Sphere:
            particle.position = random_.InsideUnitSphere() * radius;
            way = particle.position.sqrLength() > 0 ? particle.position.normalized() : random_.OnUnitSphere();
            break;
        case EmitterShape::Cone: {
            const Vec2 spot = random_.InsideUnitCircle();
            const float tilt = std::tan(std::min(coneAngle, 89.0f) * kDegToRad);
            particle.position = {spot.x * radius, spot.y * radius, 0};
            way = Vec3{spot.x * tilt, spot.y * tilt, 1}.normalized();
            break;
        }
        case EmitterShape::Box:
            particle.position =
                Vec3{random_.Range(-0.5f, 0.5f), random_.Range(-0.5f, 0.5f), random_.Range(-0.5f, 0.5f)} * boxSize;
            break;
        case EmitterShape::Circle: {
            const Vec2 spot = random_.InsideUnitCircle() * radius;
            particle.position = {spot.x, spot.y, 0};
            way = particle.position.sqrLength() > 0 ? particle.position.normalized() : Vec3::right;
            break;
        }
    }
    particle.velocity = way * draw(startSpeed);
    if (simulationSpace == ParticleSpace::World) {
        particle.position = transform().TransformPoint(particle.position);
        particle.velocity = transform().TransformDirection(particle.velocity);
    }
    particle.startLifetime = particle.remainingLifetime = draw(startLifetime);
    particle.startSize = draw(startSize);
    particle.rotation = draw(startRotation);
    particle.angularVelocity = draw(angularVelocity);
    particle.startColor = Lerp(startColor, startColorTo, random_.Value());
    return particle;
}

// ---- picture

float ParticleSystem::SizeScale() const {
    if (scalingMode == ParticleScaling::Shape) return 1;
    const Vec3 scale = scalingMode == ParticleScaling::Hierarchy ? transform().lossyScale() : transform().localScale();
    return std::max({std::fabs(scale.x), std::fabs(scale.y), std::fabs(scale.z)});
}

Bounds ParticleSystem::bounds() {
    if (particles_.empty()) return {transform().position(), {}};
    Vec3 low = particles_[0].position, high = low;
    float largest = 0;
    for (const Particle& particle : particles_) {
        low = Min(low, particle.position);
        high = Max(high, particle.position);
        largest = std::max(largest, particle.startSize);
    }
    for (const Keyframe& key : sizeOverLifetime.keys) largest = std::max(largest, largest * key.value);
    Bounds bounds = Bounds::MinMax(low, high);
    if (simulationSpace == ParticleSpace::Local) bounds = bounds.Transformed(transform().localToWorld());
    bounds.Expand(largest * SizeScale() * 1.5f);  // a turned square reaches farther
    return bounds;
}

void ParticleSystem::Prepare(const Camera& camera) {
    std::vector<Vec3> positions;
    std::vector<Color> colors;
    std::vector<Vec2> uvs;
    std::vector<int> triangles;
    positions.reserve(particles_.size() * 4);
    colors.reserve(particles_.size() * 4);
    uvs.reserve(particles_.size() * 4);
    triangles.reserve(particles_.size() * 6);
    const Vec3 right = camera.transform().right(), up = camera.transform().up();
    const Matrix4 toWorld = simulationSpace == ParticleSpace::Local ? transform().localToWorld() : Matrix4::identity;
    const float scale = SizeScale() / 2;
    const int pictures = std::max(1, sheetColumns) * std::max(1, sheetRows);
    for (const Particle& particle : particles_) {
        const bool ages = particle.remainingLifetime < particle.startLifetime;  // some live for ever
        const float age = ages ? Clamp01(1 - particle.remainingLifetime / std::max(particle.startLifetime, 1e-4f)) : 0;
        const float size =
            particle.startSize * scale * (sizeOverLifetime.keys.empty() ? 1 : sizeOverLifetime.Evaluate(age));
        const float sine = std::sin(particle.rotation * kDegToRad) * size,
                    cosine = std::cos(particle.rotation * kDegToRad) * size;
        const Vec3 x = right * cosine - up * sine, y = right * sine + up * cosine,
                   center = toWorld.Point(particle.position);
        const int picture =
            pictures > 1 ? std::min(pictures - 1, int(age * sheetCycles * float(pictures)) % pictures) : 0;
        const Vec2 cell{1.0f / float(std::max(1, sheetColumns)), 1.0f / float(std::max(1, sheetRows))};
        const Vec2 corner{float(picture % std::max(1, sheetColumns)) * cell.x,
                          1 - float(picture / std::max(1, sheetColumns) + 1) * cell.y};
        const int first = int(positions.size());
        for (Vec2 at : {Vec2{0, 0}, {0, 1}, {1, 1}, {1, 0}}) {
            positions.push_back(center + x * (at.x * 2 - 1) + y * (at.y * 2 - 1));
            uvs.push_back(corner + at * cell);
        }
        colors.insert(colors.end(), 4, particle.startColor * colorOverLifetime.Evaluate(age));
        for (int index : {0, 1, 2, 0, 2, 3}) triangles.push_back(first + index);
    }
    quads_->SetTriangles(std::move(triangles));
    quads_->SetColors(std::move(colors));
    quads_->SetUvs(0, std::move(uvs));
    quads_->SetPositions(std::move(positions), false);
}

}  // namespace engine
