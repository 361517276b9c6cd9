#include "client/actor/bones/DynamicBone.h"

#include "engine/core/Time.h"

namespace client {

void DynamicBone::SetupParticles() {
    SpringChainBuilder made{.endLength = m_EndLength, .endOffset = WorldEndOffset()};
    made.joins = [this](const Transform& bone) {
        return std::ranges::find(m_Exclusions, &bone, &Ref<Transform>::get) == m_Exclusions.end();
    };
    if (m_Root) made.AddTree(*m_Root);
    TakePoints(made);
}

void DynamicBone::TakePoints(SpringChainBuilder& made) {
    made.Spread(&SpringPoint::m_Damping, m_Damping, m_DampingDistrib);
    made.Spread(&SpringPoint::m_Elasticity, m_Elasticity, m_ElasticityDistrib);
    made.Spread(&SpringPoint::m_Stiffness, m_Stiffness, m_StiffnessDistrib);
    made.Spread(&SpringPoint::m_Inert, m_Inert, m_InertDistrib);
    made.Spread(&SpringPoint::m_Friction, m_Friction, m_FrictionDistrib);
    made.Spread(&SpringPoint::m_Radius, m_Radius, m_RadiusDistrib, std::numeric_limits<float>::max());
    m_Particles = std::move(made.points);
    m_BoneTotalLength = made.totalLength;
    if (m_Root) m_LocalGravity = m_Root->InverseTransformDirection(m_Gravity);
    m_ObjectPrevPosition = transform().position();
}

void DynamicBone::ResetParticlesPosition() {
    SpringChain::Rest(m_Particles);
    m_ObjectPrevPosition = transform().position();
}

bool DynamicBone::Swings() const {
    return m_Weight > 0 && m_Root && !m_Particles.empty() && !(m_DistantDisable && m_DistantDisabled);
}

// ---- updates

void DynamicBone::FixedUpdate() {
    if (m_UpdateMode == UpdateMode::AnimatePhysics) PreUpdate();
}
void DynamicBone::Update() {
    if (m_UpdateMode != UpdateMode::AnimatePhysics) PreUpdate();
}
void DynamicBone::PreUpdate() {
    if (std::exchange(bent_, false)) InitTransforms();
}

void DynamicBone::LateUpdate() {
    const bool rested = !std::exchange(swings_, Swings());
    if (!swings_) return;
    if (rested) ResetParticlesPosition();
    const Vec3 place = transform().position();
    const float scale = std::abs(transform().lossyScale().x);
    const float seconds = m_UpdateMode == UpdateMode::UnscaledTime ? Time::unscaledDelta() : Time::delta();
    obstacles_.clear();
    for (const Ref<DynamicBoneColliderBase>& each : m_Colliders)
        if (each && each->enabled()) obstacles_.push_back(each->Obstacle());
    chain_.Read(m_Particles);
    chain_.Swing(m_Particles,
                 {.steps = SpringChain::TakeSteps(m_Time, seconds, m_UpdateRate),
                  .objectMove = place - std::exchange(m_ObjectPrevPosition, place),
                  .force = (SpringChain::GravityOn(m_Root->rotation(), m_Gravity, m_LocalGravity) + m_Force) * scale,
                  .weight = m_Weight,
                  .scale = scale,
                  .obstacles = obstacles_});
    chain_.Write(m_Particles);
    bent_ = true;
}

void DynamicBone::OnDisable() {
    swings_ = false;
    PreUpdate();
}

}  // namespace client
