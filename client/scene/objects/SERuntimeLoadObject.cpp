#include "client/scene/objects/SERuntimeLoadObject.h"

#include "engine/animation/Animator.h"
#include "engine/render/Renderer.h"
#include "engine/render/effects/ParticleSystem.h"

namespace client {

void SERuntimeMapObject::SetObjActive(bool active) {
    if (m_isObjectActive == active) return;
    m_isObjectActive = active;
    if (m_useSetActive) return sceneObject().SetActive(active);
    for (Renderer* renderer : sceneObject().GetComponentsInChildren<Renderer>(true)) renderer->SetEnabled(active);
    if (!m_withAnimator) return;
    for (Animator* animator : sceneObject().GetComponentsInChildren<Animator>(true)) animator->SetEnabled(active);
}

void SERuntimeParticleSystem::SetObjActive(bool active) {
    if (!std::exchange(isFirst_, false) && m_isObjectActive == active) return;
    m_isObjectActive = active;
    if (active) sceneObject().SetActive(true);
    for (ParticleSystem* particles : sceneObject().GetComponentsInChildren<ParticleSystem>())
        if (active)
            particles->Play(false);
        else
            particles->Stop(false);
}

void SERuntimeParticleSystem::Update() {
    if (m_isObjectActive) return;
    for (ParticleSystem* particles : sceneObject().GetComponentsInChildren<ParticleSystem>())
        if (particles->particleCount() > 0) return;
    sceneObject().SetActive(false);
}

}  // namespace client
