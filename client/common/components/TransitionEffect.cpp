#include "client/common/components/TransitionEffect.h"

#include "engine/core/Time.h"

namespace client {

void CameraImageEffectAnimatorController::Awake() {
    if (m_Timeout < 0 && m_TargetAnimator && m_TargetAnimator->controller()) {
        const std::vector<AnimationClip*> clips = m_TargetAnimator->controller()->clips();
        for (AnimationClip* clip : clips) m_ClipLength[clip->name()] = clip->length;
        m_Timeout = clips.empty() ? 0 : clips[0]->length;
    }
    sceneObject().SetActive(false);
    SetEnabled(false);
}

void CameraImageEffectAnimatorController::EnableEffect(const std::string& stateName, int stateID) {
    if (sceneObject().activeInHierarchy()) m_TargetAnimator->Rebind();
    sceneObject().SetActive(true);
    sceneObject().SetActive(true);  // the first SetActive may have run Awake, which deactivates the object again
    SetEnabled(true);
    m_TargetAnimator->SetEnabled(true);
    m_TimePassed = 0;
    if (stateID != 0 && !stateName.empty()) {
        m_TargetAnimator->SetInteger(stateName, stateID);
    } else if (!stateName.empty()) {
        m_TargetAnimator->Play(stateName, 0);
        // If the template sets m_Timeout, no lengths are recorded, and the template's value stays.
        auto length = m_ClipLength.find(stateName);
        if (!m_ClipLength.empty()) m_Timeout = length == m_ClipLength.end() ? 0 : length->second;
    }
    if (m_TargetCameraImageEffect && m_MaterialPropertyProxy)
        m_TargetCameraImageEffect->m_BlitMaterial = m_MaterialPropertyProxy->animatedMaterial();
}

void CameraImageEffectAnimatorController::LateUpdate() {
    m_TimePassed += Time::delta();
    if (m_TimePassed > m_Timeout) return sceneObject().SetActive(false);
    if (m_TargetCameraImageEffect) m_TargetCameraImageEffect->SetEnabled(m_EnableTargetCameraImageEffect);
}

void CameraImageEffectAnimatorController::OnDisable() {
    if (m_TargetCameraImageEffect) m_TargetCameraImageEffect->SetEnabled(false);
}

}  // namespace client
