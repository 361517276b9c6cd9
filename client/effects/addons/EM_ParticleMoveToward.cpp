#include "client/effects/addons/EM_ParticleMoveToward.h"

#include "engine/core/Time.h"

namespace client {

// Returns whether a particle has just arrived. A particle without remaining lifetime has arrived earlier; the particle
// system removes it in its next step.
bool EM_ParticleMoveToward::Arrives(Particle& particle, float away, float frame) const {
    if (m_LifetimeModifier == LifetimeModifier::None || away >= m_LifetimeDistance || particle.remainingLifetime <= 0)
        return false;
    const bool fades = m_LifetimeModifier == LifetimeModifier::DistanceCurve;
    const float left = fades ? m_LifetimeDistanceAnimationCurve.Evaluate(away / m_LifetimeDistance) : 0;
    particle.remainingLifetime = left > 0 ? particle.remainingLifetime * left : 0;
    if (particle.remainingLifetime > frame) return false;
    particle.remainingLifetime = 0;
    return true;
}

void EM_ParticleMoveToward::Move(Particle& particle, const Vec3& target) const {
    if (m_MoveMode == Mode::MoveToward)
        particle.position = MoveTowards(particle.position, target, Time::delta() * m_Drift);
    else
        particle.velocity += (target - particle.position).normalized() * m_Drift;
}

void EM_ParticleMoveToward::LateUpdate() {
    m_Time += Time::delta();
    ParticleSystem* system = m_System ? m_System.get() : GetComponent<ParticleSystem>();
    if (m_Time < m_DelayedMoveTime || !system) return;
    Vec3 target = m_MoveTargetPos;
    if (m_PositionMode == PositionMode::World) {
        if (m_MoveTargetTransform) target = m_MoveTargetPos = m_MoveTargetTransform->position();
        if (!m_MoveTargetTransform && target == Vec3::zero) target = transform().position();
        if (system->simulationSpace == ParticleSpace::Local) target = system->transform().InverseTransformPoint(target);
    }
    m_Particles = system->particles();
    const float frame = Time::delta() * system->simulationSpeed;
    moveLerp += Time::delta() * m_MoveLerpTime;
    scaleLerp += Time::delta() * m_ScaleLerpTime;
    int arrived = 0;
    for (Particle& particle : m_Particles) {
        if (m_MoveMode == Mode::Lerp)
            particle.position = particle.position + (target - particle.position) * std::clamp(moveLerp, 0.0f, 1.0f);
        else if (Arrives(particle, Distance(particle.position, target), frame))
            ++arrived;
        else
            Move(particle, target);
        if (m_IsScale) particle.startSize = 1.5f - std::clamp(scaleLerp, 0.0f, 1.0f);
    }
    system->SetParticles(m_Particles);
    if (arrived > 0) m_OnArriveEvent.Invoke({arrived});
}

}  // namespace client
