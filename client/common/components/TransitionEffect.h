// An animated transition that covers the screen while scenes change.
//
//     transition.EnableEffect();                    // plays "SwitchSceneAnim" and then disables itself
#pragma once

#include "client/common/components/CameraComponents.h"
#include "client/common/components/MaterialPropertyProxy.h"
#include "engine/animation/Animator.h"

namespace client {

class CameraImageEffectAnimatorController : public Component {
public:
    Ref<CameraImageEffect> m_TargetCameraImageEffect;
    Ref<Animator> m_TargetAnimator;
    bool m_EnableTargetCameraImageEffect = false;  // whether the image effect is enabled; changed by the animation
    Ref<MaterialPropertyProxy> m_MaterialPropertyProxy;
    float m_Timeout = -1;  // in seconds; a negative value stands for the length of the animation

    void EnableEffect() { EnableEffect("SwitchSceneAnim", 0); }
    // Plays the transition. If `stateID` isn't 0, sets the animator parameter `stateName` to it; otherwise plays the
    // state of this name.
    void EnableEffect(const std::string& stateName, int stateID);

    void Awake() override;
    void LateUpdate() override;
    void OnDisable() override;

    BOOST_DESCRIBE_CLASS(CameraImageEffectAnimatorController, (Component),
                         (m_TargetCameraImageEffect, m_TargetAnimator, m_EnableTargetCameraImageEffect,
                          m_MaterialPropertyProxy, m_Timeout, (void())EnableEffect,
                          (void(const std::string&, int))EnableEffect),
                         (), ())

private:
    float m_TimePassed = 0;
    std::unordered_map<std::string, float> m_ClipLength;
};

}  // namespace client
