/*
 * Switches groups of particle effects on and off with the visibility of a common sphere, and
 * merges such spheres. Init() collects the effects and derives position and radius, after which
 * Show() acts only when visibility changes. The merging functions move or copy effect references
 * between spheres and adjust the sphere where needed, while Restore() switches the effects on
 * again.
 */
#include "client/render/culling/R4OCullGroupSphere.h"

#include "engine/core/Lists.h"
#include "engine/core/Log.h"

namespace client {

void R4OCullGroupSphereData::Init(SceneObject& object, bool initializeSize, bool setDefaultState) {
    particleSystems.clear();
    Vec3 size;
    for (ParticleSystem* effect : object.GetComponentsInChildren<ParticleSystem>()) {
        particleSystems.emplace_back(effect);
        size = Max(size, effect->bounds().extents * 2);
        if (setDefaultState) effect->emission = effect->playOnAwake = false;
    }
    m_Position = object.transform().position();
    // The longest side becomes the radius: a size of 3 x 1 x 4 gives 4, while 0.5 gives 2 and 8
    // gives 5. A radius that was already set is kept unless `initializeSize` is true.
    if (initializeSize || m_Radius < 1e-6f) m_Radius = std::clamp(std::max({size.x, size.y, size.z}), 2.0f, 5.0f);
}

// Starts or stops the emission of the effects. When the sphere becomes invisible, existing particles live on.
void R4OCullGroupSphereData::Show(bool visible) {
    // The state starts as invisible, so a first call with false changes nothing.
    if (std::exchange(m_WasVisible, visible) == visible) return;
    for (const Ref<ParticleSystem>& each : particleSystems) {
        if (!each) continue;
        each->emission = visible;
        if (visible) each->Play();
    }
}

void R4OCullGroupSphereData::Check(int index) const {
    for (const Ref<ParticleSystem>& each : particleSystems)
        if (!each) LogError("particleSystems {} == null", index);
}

void R4OCullGroupSphereData::Restore() {
    for (size_t i = 0; i < particleSystems.size(); ++i) {
        ParticleSystem* effect = particleSystems[i].get();
        if (!effect) {
            LogError("particleSystems == null of index {}", i);
            continue;
        }
        // Both settings are switched on, whatever they were before Init().
        effect->emission = effect->playOnAwake = true;
        effect->Play();
        if (auto* mark = effect->GetComponent<R4OCullGroupSphere>()) DestroyImmediate(*mark);
    }
}

// ---- merging nearby effects into common spheres

R4OCullGroupSphereData R4OCullGroupSphereData::CloneEmpty() const {
    // The copy has no effects, starts as invisible and keeps the default distanceIndex of 0.
    R4OCullGroupSphereData copy;
    copy.id = id;
    copy.m_Position = m_Position;
    copy.m_Radius = m_Radius;
    return copy;
}

void R4OCullGroupSphereData::CopyParticleSystemList(const R4OCullGroupSphereData& sphere) {
    for (const Ref<ParticleSystem>& each : sphere.particleSystems)
        if (!Contains(particleSystems, each)) particleSystems.push_back(each);
}

bool R4OCullGroupSphereData::TryAdd(const R4OCullGroupSphereData& sphere, float maxRadius) {
    const float away = Distance(m_Position, sphere.m_Position);
    // A sphere with the same id only contributes its missing effects, and the result is false. The
    // limit applies to the radius before growing, so the new one can exceed `maxRadius` but stays
    // below twice its value.
    const bool isSame = sphere.id == id, grows = !isSame && m_Radius <= maxRadius && away < m_Radius;
    if (isSame || grows) CopyParticleSystemList(sphere);
    if (!grows) return false;
    // With a radius of 4 and a centre 3 away, the sphere moves by 1.5 and its radius becomes 7.
    m_Position = (m_Position + sphere.m_Position) * 0.5f;
    m_Radius += away;
    return true;
}

bool R4OCullGroupSphereData::TryContain(R4OCullGroupSphereData& other) {
    // The factor allows `other` to stick out a little. At distance 5 with a radius of 4, this
    // sphere needs more than 8.1 instead of 9.
    const float needed = (Distance(m_Position, other.m_Position) + other.m_Radius) * 0.9f;
    if (other.id == id || particleSystems.empty() || other.particleSystems.empty() || m_Radius <= needed) return false;
    std::reverse(other.particleSystems.begin(), other.particleSystems.end());
    CopyParticleSystemList(other);
    // The emptied sphere is ignored by later calls, so its effects aren't taken over twice.
    other.particleSystems.clear();
    return true;
}

void R4OCullGroupSphereData::Merge(const R4OCullGroupSphereData& other) {
    // The copy matters if a sphere is merged with itself, since a vector can't insert a range of
    // its own elements.
    const std::vector<Ref<ParticleSystem>> more = other.particleSystems;
    particleSystems.insert(particleSystems.end(), more.begin(), more.end());
    m_Position = (m_Position + other.m_Position) * 0.5f;
    m_Radius = std::max(m_Radius, other.m_Radius);
}

// Looks only at the object itself, not below it, and returns the existing component if there is
// one.
R4OCullGroupSphere* R4OCullGroupSphere::TryAddComponent(SceneObject& object) {
    return object.GetComponent<ParticleSystem>() ? &object.GetOrAddComponent<R4OCullGroupSphere>() : nullptr;
}

}  // namespace client
