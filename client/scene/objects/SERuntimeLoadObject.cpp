#include "client/scene/objects/SERuntimeLoadObject.h"

#include "client/effects/play/ParticleSystemController.h"
#include "engine/animation/Animator.h"
#include "engine/render/Renderer.h"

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
    auto* controller = GetComponent<ParticleSystemController>();
    if (!controller) return sceneObject().SetActive(active);
    if (active) return controller->Wakeup(-1, false);
    controller->SleepHandler = [](ParticleSystemController& asleep) { asleep.sceneObject().SetActive(false); };
    controller->Sleep();
}

}  // namespace client
