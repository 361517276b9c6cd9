// Small helper components for models with animators, used by content.
#pragma once

#include "client/Common.h"
#include "engine/animation/Animator.h"

namespace client {

// Effects of a mount, such as dust and trails: some are only visible while it moves, some only while it stands.
class HideMountEffect : public Component {
public:
    std::vector<Ref<Transform>> HideInMoveTransformArray, ShowInMoveTransformArray;
    void Update() override;
    BOOST_DESCRIBE_CLASS(HideMountEffect, (Component), (HideInMoveTransformArray, ShowInMoveTransformArray), (), ())

private:
    bool m_ActorRunning = false;
};

// Makes all animators below it play the same animation, once.
class WeddingNpcAction : public Component {
public:
    float delaytime = 0;  // seconds until the animation is played; 0: it is only played when PlayAction is called
    int StateID = 0;
    void PlayAction();
    void Update() override;
    BOOST_DESCRIBE_CLASS(WeddingNpcAction, (Component), (delaytime, StateID, PlayAction), (), ())

private:
    bool showAction = false;  // whether the animation has been played
    float updateTimePassed = 0;
};

class RebindAnimatorOnDisable : public Component {
public:
    std::vector<Ref<Animator>> animator;
    void OnDisable() override;
    BOOST_DESCRIBE_CLASS(RebindAnimatorOnDisable, (Component), (animator), (), ())
};

// The following components are part of stored models, but have no function in the game.
class OneClipAnimatorPlayer : public Component {
public:
    Strong<AnimationClip> clip_1;
    Strong<AnimatorOverrideController> m_AnimatorOverrideController;
    BOOST_DESCRIBE_CLASS(OneClipAnimatorPlayer, (Component), (clip_1, m_AnimatorOverrideController), (), ())
};
MARKER(AttachmentBehaviorExporterBase)
class AttachmentBehaviorExporter : public AttachmentBehaviorExporterBase {
    BOOST_DESCRIBE_CLASS(AttachmentBehaviorExporter, (AttachmentBehaviorExporterBase), (), (), ())
};
class AttachmentSkinBehaviorExporter : public AttachmentBehaviorExporterBase {
    BOOST_DESCRIBE_CLASS(AttachmentSkinBehaviorExporter, (AttachmentBehaviorExporterBase), (), (), ())
};
MARKER(ReplacePrefabComponentBriskBehaviour)

}  // namespace client
