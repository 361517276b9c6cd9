#include "client/scene/objects/SERuntimeLoadObject.h"

#include "client/effects/play/ParticleSystemController.h"
#include "engine/animation/Animator.h"
#include "engine/render/Renderer.h"

namespace client {

void SERuntimeMapObject::SetObjActive(bool active) {
    if (m_isObjectActive == active) return;
    m_isObjectActive = active;
    if (m_useSetActive) return sceneObject().SetActive(active);
    off_.clear();
    if (active) return;
    for (Renderer* renderer : sceneObject().GetComponentsInChildren<Renderer>(true))
        ClaimSwitch(off_.emplace_back(), *renderer, false);
    if (!m_withAnimator) return;
    for (Animator* animator : sceneObject().GetComponentsInChildren<Animator>(true))
        ClaimSwitch(off_.emplace_back(), *animator, false);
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
