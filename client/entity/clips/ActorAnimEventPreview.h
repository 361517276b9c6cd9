// For who makes clips and their events: sources of shakes that are shared by their templates, and a component that
// plays one clip with all its effects.
#pragma once

#include "client/entity/clips/ActorAnimEventHandler.h"
#include "client/frame/base/Singleton.h"
#include "engine/animation/AnimatorController.h"
#include "engine/render/rig/Impulse.h"

namespace client {

class ActorAnimEventHandlerManager : public SingletonBehaviour<ActorAnimEventHandlerManager> {
public:
    // One copy of each template, below this object.
    ImpulseSource& GetCinemachineImpulseSource(const ImpulseSource& original);
    BOOST_DESCRIBE_CLASS(ActorAnimEventHandlerManager, (Component), (), (), ())

private:
    std::map<int, Ref<ImpulseSource>> m_CinemachineImpulseSource;
};

class TestActorAnimEventHandler : public Component {
public:
    Strong<AnimatorOverrideController> animatorOverrideController;
    Ref<SceneObject> m_TargetEffectRoot;  // its effects begin anew with the clip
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
