// Tools for editing animation events: one shared impulse source for each template, and a component that plays one clip
// with all its effects.
#pragma once

#include "client/entity/clips/ActorAnimEventHandler.h"
#include "client/frame/base/Singleton.h"
#include "engine/animation/AnimatorController.h"
#include "engine/render/rig/Impulse.h"

namespace client {

class ActorAnimEventHandlerManager : public SingletonBehaviour<ActorAnimEventHandlerManager> {
public:
    // Returns the copy of the template, which is created below this object on first use.
    ImpulseSource& GetCinemachineImpulseSource(const ImpulseSource& original);
    BOOST_DESCRIBE_CLASS(ActorAnimEventHandlerManager, (Component), (), (), ())

private:
    std::map<int, Ref<ImpulseSource>> m_CinemachineImpulseSource;
};

class TestActorAnimEventHandler : public Component {
public:
    Strong<AnimatorOverrideController> animatorOverrideController;
    Ref<SceneObject> m_TargetEffectRoot;  // the effects below this object start again whenever the clip is played
    Strong<AnimationClip> targetAnimationClip;

    void PlayAnimationClip();
    ActorAnimEventHandler* actorAnimEventHandler() const {
        return sceneObject().GetComponentInChildren<ActorAnimEventHandler>();
    }
    BOOST_DESCRIBE_CLASS(TestActorAnimEventHandler, (Component),
                         (animatorOverrideController, m_TargetEffectRoot, targetAnimationClip, PlayAnimationClip), (),
                         ())
};

}  // namespace client
