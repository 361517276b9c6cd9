#include "engine/render/effects/ParticleSystem.h"

#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/core/Transform.h"
#include "engine/render/Camera.h"
#include "engine/render/RenderScene.h"

namespace engine {

static std::vector<ParticleSystem*> systems;
static constexpr float longestStep = 0.05f, maxSteps = 10000, gravityOfTheWorld = 9.81f;
static constexpr float longestWay = 10;  // metres; an object that is farther away in the next frame was put there

ParticleSystem::ParticleSystem()
    : startColor(Color::white), startColorTo(Color::white), quads_(MakeAsset<Mesh>()), random_(uint64_t(instanceId())) {
    quads_->SetName("particles");
    quads_->MarkDynamic();
    preparesItself_ = builtInWorld_ = true;
    // The centre of the bounds moves with the particles, which would change the drawing order of an effect's layers.
    sortsByPivot_ = true;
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
    lastPlace_.reset();
    Renderer::OnDisable();
}

// ---- starting and stopping

template <class Visit>
void ParticleSystem::ForAll(bool all, Visit visit) {
    if (!all) return visit(*this);
    for (ParticleSystem* system : sceneObject().GetComponentsInChildren<ParticleSystem>(true)) visit(*system);
}

void ParticleSystem::Play(bool all) {
    ForAll(all, [](ParticleSystem& system) {
        // Activating the object starts the system, if it is meant to start by itself.
        if (!system.sceneObject().activeInHierarchy()) return;
        if (system.state_ == State::Stopped) {
            system.time_ = -system.startDelay;
            system.owed_ = 0;
        }
        if (system.state_ != State::Playing) system.lastPlace_.reset();  // the object may have been put elsewhere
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

void ParticleSystem::SetParticles(std::span<const Particle> particles) {
    particles = particles.first(std::min(particles.size(), size_t(std::max(0, maxParticles))));
    particles_.assign(particles.begin(), particles.end());
}

// ---- advancing the simulation

void ParticleSystem::AdvanceAll() {
    for (size_t i = 0; i < systems.size(); ++i) {
        ParticleSystem& system = *systems[i];
        if (system.state_ != State::Paused) system.Simulate(Time::delta() * system.simulationSpeed);
    }
}

void ParticleSystem::Simulate(float seconds) {
    if (!std::isfinite(seconds)) return;
    const Vec3 place = transform().position();
    const Vec3 way = place - std::exchange(lastPlace_, place).value_or(place);
    const Vec3 speed = way.length() < longestWay ? way / seconds : Vec3::zero;
    for (const float step = std::max(longestStep, seconds / maxSteps); seconds > 0; seconds -= step)
        Step(std::min(seconds, step), speed * seconds, speed * std::max(0.0f, seconds - step));
    RenderScene::current().SetBounds(*this, bounds());
}

// ---- the scale of the system and its particles

Vec3 ParticleSystem::Scale() const {
    switch (scalingMode) {
        case ParticleScaling::Hierarchy:
            return transform().lossyScale();
        case ParticleScaling::Local:
            return transform().localScale();
        case ParticleScaling::Shape:
            break;
    }
    return Vec3::one;
}

Matrix4 ParticleSystem::LocalToWorld() const {
    return Matrix4::TRS(transform().position(), transform().rotation(), Scale());
}

float ParticleSystem::SizeScale() const {
    const Vec3 scale = Scale();
    return std::max({std::fabs(scale.x), std::fabs(scale.y), std::fabs(scale.z)});
}

// ---- one step of the simulation

void ParticleSystem::Step(float seconds, const Vec3& begin, const Vec3& end) {
    Vec3 pull;
    if (gravity != 0) {
        pull = Vec3::down * (gravity * gravityOfTheWorld * seconds);
        pull =
            simulationSpace == ParticleSpace::Local ? transform().InverseTransformDirection(pull) : pull * SizeScale();
    }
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
    const double from = time_;
    time_ += double(seconds);
    if (emission) EmitFor(from, time_, begin, end);
    if (!looping && time_ >= duration) state_ = State::Stopped;
}

}  // namespace engine
