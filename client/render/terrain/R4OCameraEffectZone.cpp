#include "client/render/terrain/R4OCameraEffectZone.h"

#include "engine/core/Lists.h"

namespace client {

void R4OCameraEffectZone::Awake() {
    m_SqrRadius = radius * radius;
    if (m_ReferenceGameObject)
        for (ParticleSystem* each : m_ReferenceGameObject->GetComponentsInChildren<ParticleSystem>(true))
            m_ParticleSystems.emplace_back(each);
    Register(true);
}
void R4OCameraEffectZone::Register(bool on) {
    if (std::exchange(m_Registered, on) == on) return;
    auto& manager = R4OCameraEffectZoneManager::singleton();
    if (on) return manager.AddZone(*this);
    manager.RemoveZone(*this);
    if (std::exchange(m_State, State::None) == State::Inside) Emit();
}

void R4OCameraEffectZone::CheckBound(const Vec3& center) {
    const bool inside = (transform().position() - center).sqrLength() < m_SqrRadius;
    if (std::exchange(m_State, inside ? State::Inside : State::Outside) == m_State) return;
    if (inside && m_ReferenceGameObject) m_ReferenceGameObject->SetActive(true);
    Emit();
}
void R4OCameraEffectZone::Emit() const {
    for (const Ref<ParticleSystem>& each : m_ParticleSystems)
        if (each) each->emission = R4OCameraEffectZoneManager::singleton().IsWanted(each);
}

R4OCameraEffectZoneManager& R4OCameraEffectZoneManager::singleton() {
    if (!s_R4OCameraEffectZoneManager) {
        SceneObject& object = SceneObject::Create("[runtime]R4OCameraEffectZoneManager");
        object.KeepAcrossScenes();  // the scene that is active while a map loads may be unloaded before the map is
        s_R4OCameraEffectZoneManager = &object.AddComponent<R4OCameraEffectZoneManager>();
    }
    return *s_R4OCameraEffectZoneManager;
}
void R4OCameraEffectZoneManager::AddZone(R4OCameraEffectZone& zone) {
    m_Zone.emplace_back(&zone);
}
void R4OCameraEffectZoneManager::RemoveZone(R4OCameraEffectZone& zone) {
    RemoveFirst(m_Zone, Ref(&zone));
}

// Returns whether any zone needs the effect. Zones may overlap and share an effect.
bool R4OCameraEffectZoneManager::IsWanted(const Ref<ParticleSystem>& effect) const {
    return std::any_of(m_Zone.begin(), m_Zone.end(), [&](const Ref<R4OCameraEffectZone>& zone) {
        return zone && zone->m_State == R4OCameraEffectZone::State::Inside && Contains(zone->m_ParticleSystems, effect);
    });
}

// Walks by index, because an effect that is activated may contain further zones.
void R4OCameraEffectZoneManager::Update() {
    Vec3 center;
    if (!detectCenterFunc || !detectCenterFunc(center)) return;
    RemoveDead(m_Zone);
    for (size_t i = 0; i < m_Zone.size(); ++i)
        if (m_Zone[i]) m_Zone[i]->CheckBound(center);
}

}  // namespace client
