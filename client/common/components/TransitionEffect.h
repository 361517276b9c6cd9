// An animated curtain over the picture while scenes change.
//
//     transition.EnableEffect();                    // plays "SwitchSceneAnim" and goes by itself
#pragma once

#include "client/common/components/CameraComponents.h"
#include "client/common/components/MaterialPropertyProxy.h"
#include "engine/animation/Animator.h"

namespace client {

class CameraImageEffectAnimatorController : public Component {
public:
    Ref<CameraImageEffect> m_TargetCameraImageEffect;
    Ref<Animator> m_TargetAnimator;
    bool m_EnableTargetCameraImageEffect = false;  // animated
    Ref<MaterialPropertyProxy> m_MaterialPropertyProxy;
    float m_Timeout = -1;  // seconds; below 0: as long as the animation

    void EnableEffect() { EnableEffect("SwitchSceneAnim", 0); }
    // A number other than 0 goes into the animator's parameter of this name, else its state is played.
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
