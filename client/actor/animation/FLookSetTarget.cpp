#include "client/actor/animation/FLookSetTarget.h"

#include "engine/animation/Animator.h"

namespace client {

bool FLookSetTarget::SetLookAt(SceneObject& boneRoot, Transform* node, float initLeadBoneWeight) {
    CancelInvoke();
    auto* look = boneRoot.GetComponent<LookAnimator>();
    if (!enableGlobal) {
        if (look) look->SetTarget(nullptr, true);
        return false;
    }
    m_FLookAnimator = look;
    if (!look) return false;
    if (initLeadBoneWeight >= 0) look->leadBoneWeight = initLeadBoneWeight;
    if (m_Delay <= 0) {
        EnableLookAt(node);
        return true;
    }
    look->SetEnabled(false);
    node_ = node;
    // a timer, because it also runs while the window with the model is hidden
    InvokeRepeating("LookIfAllowed", m_Delay, m_Delay);
    return true;
}

void FLookSetTarget::LookIfAllowed() {
    if (m_FLookAnimator && !m_WaitUntilEnterAnimationStateTag.empty() && !IsInTaggedState()) return;
    CancelInvoke();
    EnableLookAt(node_.get());
}

bool FLookSetTarget::IsInTaggedState() const {
    const auto* animator = m_FLookAnimator->GetComponent<Animator>();
    if (!animator || m_WaitUntilEnterAnimationLayer >= animator->layerCount()) return false;
    const AnimatorStateInfo state = animator->GetCurrentState(m_WaitUntilEnterAnimationLayer);
    return std::ranges::any_of(m_WaitUntilEnterAnimationStateTag,
                               [&](const std::string& tag) { return state.IsTag(tag); });
}

void FLookSetTarget::EnableLookAt(Transform* node) {
    if (m_FLookAnimator) m_FLookAnimator->SetTarget(node, true);
}

void FLookSetTarget::ResetLookAt() {
    CancelInvoke();
    EnableLookAt(nullptr);
}

}  // namespace client
