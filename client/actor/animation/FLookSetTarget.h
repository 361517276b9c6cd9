// Makes a model turn its head towards a target, after a delay or when it is in an animation state that allows it.
//
//     look.m_WaitUntilEnterAnimationStateTag = {"idle"};       // checked every m_Delay seconds
//     look.SetLookAt(bones, &camera.transform(), 0.6f);        // false: not supported by the model, or disabled
#pragma once

#include "client/Common.h"
#include "engine/animation/LookAnimator.h"

namespace client {

class FLookSetTarget : public Component {
public:
    static inline bool enableGlobal = true;

    // the animator must have entered a state with one of these tags; empty: only the delay counts
    std::vector<std::string> m_WaitUntilEnterAnimationStateTag;
    int m_WaitUntilEnterAnimationLayer = 0;
    float m_Delay = 3;

    // Makes the model look at `node`. `boneRoot` must have a LookAnimator. A weight below 0 keeps the current one.
    bool SetLookAt(SceneObject& boneRoot, Transform* node, float initLeadBoneWeight);
    void ResetLookAt();
    void EnableLookAt(Transform* node);
    void LookIfAllowed();  // turns the head as soon as that is allowed; called every m_Delay seconds
    LookAnimator* FLookAnimatorScript() const { return m_FLookAnimator.get(); }

    BOOST_DESCRIBE_CLASS(FLookSetTarget, (Component),
                         (m_WaitUntilEnterAnimationStateTag, m_WaitUntilEnterAnimationLayer, m_Delay, SetLookAt,
                          ResetLookAt, EnableLookAt, LookIfAllowed),
                         (), ())

private:
    bool IsInTaggedState() const;

    Ref<LookAnimator> m_FLookAnimator;
    Ref<Transform> node_;  // where the head will look, once that is allowed
};

// Part of stored models; has no function in the game.
class FLookAnimatorTarget : public Component {
public:
    Ref<Transform> ObjectToFollow;
    BOOST_DESCRIBE_CLASS(FLookAnimatorTarget, (Component), (ObjectToFollow), (), ())
};

}  // namespace client
