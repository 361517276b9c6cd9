#include "client/effects/addons/EM_Motion.h"

#include "client/frame/GameFrame.h"
#include "engine/core/Time.h"
#include "engine/math/Random.h"

namespace client {

void EM_AttachNodeToMapCamera::LateUpdate() {
    Camera* camera = GameFrame::mainMapCamera();
    if (!camera) return;
    transform().SetPosition(camera->transform().position());
    transform().SetRotation(camera->transform().rotation());
}

void EM_RotateThis::Update() {
    const Vec3 turn = Vec3{rotationSpeedX, rotationSpeedY, rotationSpeedZ} * Time::delta();
    transform().SetLocalRotation(transform().localRotation() * Quat::Euler(turn));
}

// ---- a moment later

Sequence EM_DelayEnable::EnableLater() {
    co_await Seconds(m_DelayEnableWaitDuration);
    for (const Ref<Component>& each : m_BehaviourArray)
        if (each) each->SetEnabled(true);
}
void EM_DelayEnable::OnDisable() {
    StopAllSequences();
    if (!m_DisableBehaviourArrayWhenOnDisable) return;
    for (const Ref<Component>& each : m_BehaviourArray)
        if (each) each->SetEnabled(false);
}

Sequence EM_DelayEnableTrailRenderers::EnableLater() {
    co_await Seconds(m_DelayEnableWaitDuration);
    for (const Ref<TrailRenderer>& trail : m_TrailRendererArray) {
        if (!trail) continue;
        trail->Clear();
        trail->SetEnabled(true);
    }
}
void EM_DelayEnableTrailRenderers::OnDisable() {
    StopAllSequences();
    if (!m_DisableBehaviourArrayWhenOnDisable) return;
    for (const Ref<TrailRenderer>& trail : m_TrailRendererArray)
        if (trail) trail->SetEnabled(false);
}

// ---- trails

void EM_TrailRenderersPositionGuard::Show(bool show) {
    for (const Ref<TrailRenderer>& trail : m_TrailRenderers) {
        if (!trail) continue;
        if (show) trail->Clear();
        trail->SetEnabled(show);
    }
}
void EM_TrailRenderersPositionGuard::Start() {
    if (m_TrailRenderers.empty())
        for (TrailRenderer* trail : sceneObject().GetComponentsInChildren<TrailRenderer>(true))
            m_TrailRenderers.push_back(trail);
    if (m_TrailRenderers.empty()) return SetEnabled(false);
    Show(false);
    m_HasStarted = true;
}
void EM_TrailRenderersPositionGuard::OnEnable() {
    if (!m_HasStarted) return;
    m_CachedPosition.reset();
    Show(false);
}
void EM_TrailRenderersPositionGuard::LateUpdate() {
    const Vec3 now = transform().position();
    if (!m_CachedPosition) {
        m_CachedPosition = now;
        Show(true);
    } else if (Distance(now, *m_CachedPosition) > m_SafeDistance) {
        m_CachedPosition.reset();
        Show(false);
    } else {
        m_CachedPosition = now;
    }
}

// ---- particles

bool EM_ParticleMoveToward::Arrives(Particle& particle, float away) const {
    const bool close = away < m_LifetimeDistance;
    if (m_LifetimeModifier == LifetimeModifier::Distance && close) {
        particle.remainingLifetime = 0;
        return true;
    }
    if (m_LifetimeModifier != LifetimeModifier::DistanceCurve) return false;
    if (particle.remainingLifetime <= 0) return true;
    if (close)
        particle.remainingLifetime *=
            std::max(m_LifetimeDistanceAnimationCurve.Evaluate(away / m_LifetimeDistance), 0.0f);
    return false;
}

void EM_ParticleMoveToward::Move(Particle& particle, const Vec3& target) const {
    if (m_MoveMode == Mode::MoveToward)
        particle.position = MoveTowards(particle.position, target, Time::delta() * m_Drift);
    else
        particle.velocity += (target - particle.position).normalized() * m_Drift;
}

void EM_ParticleMoveToward::LateUpdate() {
    m_Time += Time::delta();
    ParticleSystem* system = GetComponent<ParticleSystem>();
    if (m_Time < m_DelayedMoveTime || !system) return;
    if (m_MoveTargetTransform) m_MoveTargetPos = m_MoveTargetTransform->position();
    const Vec3 target =
        m_PositionMode == PositionMode::World ? transform().InverseTransformPoint(m_MoveTargetPos) : m_MoveTargetPos;
    m_Particles = system->particles();
    moveLerp += Time::delta() * m_MoveLerpTime;
    scaleLerp += Time::delta() * m_ScaleLerpTime;
    int arrived = 0;
    for (Particle& particle : m_Particles) {
        if (m_MoveMode == Mode::Lerp)
            particle.position = particle.position + (target - particle.position) * std::clamp(moveLerp, 0.0f, 1.0f);
        else if (Arrives(particle, Distance(particle.position, target)))
            ++arrived;
        else
            Move(particle, target);
        if (m_IsScale) particle.startSize = 1.5f - std::clamp(scaleLerp, 0.0f, 1.0f);
    }
    system->SetParticles(m_Particles);
    if (arrived > 0) m_OnArriveEvent.Fire(arrived);
}

// ---- the camera shakes

static Camera* CameraFor(const Component& effect, const Ref<Camera>& chosen) {
    if (chosen) return chosen.get();
    Camera* own = effect.GetComponent<Camera>();
    return own ? own : Camera::main();
}

void EM_ShakeCamera::OnEnable() {
    if (!shakeOnce) {
        end = false;
        time = _time = 0;
    }
    targetCamera = CameraFor(*this, targetCamera);
}
void EM_ShakeCamera::Update() {
    if (!targetCamera || end) return;
    time += Time::delta();
    if (time < StartTime) return;
    _time += Time::delta();
    const float range = shakeRange / 1000;
    const float x = range * Random::Shared().Range(-1.0f, 1.0f), y = range * Random::Shared().Range(-1.0f, 1.0f);
    targetCamera->viewport = {x, y, 1, 1};
    if (_time >= shakeTime) End();
}
void EM_ShakeCamera::End() {
    const bool shaken = _time > 0 && !end;
    end = end || shaken;
    if (shaken && targetCamera) targetCamera->viewport = {0, 0, 1, 1};
}

void EM_ShakeCameraDOTween::OnEnable() {
    Camera* camera = CameraFor(*this, targetCamera);
    if (!camera) return;
    const auto channel =
        shakeMode == ShakeMode::Position ? Tweens::Channel::LocalPosition : Tweens::Channel::LocalRotation;
    m_Tweener =
        Tweens::Shake(camera->transform(), channel, Vec3::one * strength, duration, vibrato, randomness, fadeOut);
    if (delay > 0) m_Tweener.SetDelay(delay);
}

}  // namespace client
