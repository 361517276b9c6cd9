// Lets a model turn its head to somebody after a while, or once it does something that allows it.
//
//     look.m_WaitUntilEnterAnimationStateTag = {"idle"};       // asked every m_Delay seconds
//     look.SetLookAt(bones, &camera.transform(), 0.6f);        // false: the model can't, or the option forbids it
#pragma once

#include "client/Common.h"
#include "engine/animation/LookAnimator.h"

namespace client {

class FLookSetTarget : public Component {
public:
    static inline bool enableGlobal = true;

    std::vector<std::string> m_WaitUntilEnterAnimationStateTag;  // any of them; none: only the delay counts
    int m_WaitUntilEnterAnimationLayer = 0;
    float m_Delay = 3;

    // `boneRoot` has the LookAnimator. A weight below 0 leaves the present one.
    bool SetLookAt(SceneObject& boneRoot, Transform* node, float initLeadBoneWeight);
    void ResetLookAt();
    void EnableLookAt(Transform* node);
    void LookIfAllowed();  // called after each delay
    LookAnimator* FLookAnimatorScript() const { return m_FLookAnimator.get(); }

    BOOST_DESCRIBE_CLASS(FLookSetTarget, (Component),
                         (m_WaitUntilEnterAnimationStateTag, m_WaitUntilEnterAnimationLayer, m_Delay, SetLookAt,
                          ResetLookAt, EnableLookAt, LookIfAllowed),
                         (), ())

private:
    bool IsInTaggedState() const;

    Ref<LookAnimator> m_FLookAnimator;
    Ref<Transform> node_;  // whom it will look at
};

// Names somebody to follow.
class FLookAnimatorTarget : public Component {
public:
    Ref<Transform> ObjectToFollow;
    BOOST_DESCRIBE_CLASS(FLookAnimatorTarget, (Component), (ObjectToFollow), (), ())
};

}  // namespace client
