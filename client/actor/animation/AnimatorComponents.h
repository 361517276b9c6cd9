// Small helpers that content puts onto models with animators.
#pragma once

#include "client/Common.h"
#include "engine/animation/Animator.h"

namespace client {

// Dust and trails of a mount: some only show while its rider moves, some only while he stands.
class HideMountEffect : public Component {
public:
    std::vector<Ref<Transform>> HideInMoveTransformArray, ShowInMoveTransformArray;
    void Update() override;
    BOOST_DESCRIBE_CLASS(HideMountEffect, (Component), (HideInMoveTransformArray, ShowInMoveTransformArray), (), ())

private:
    bool m_ActorRunning = false;
};

// Everybody below begins the same animation, once.
class WeddingNpcAction : public Component {
public:
    float delaytime = 0;  // seconds; 0: only when asked
    int StateID = 0;
    void PlayAction();
    void Update() override;
    BOOST_DESCRIBE_CLASS(WeddingNpcAction, (Component), (delaytime, StateID, PlayAction), (), ())

private:
    bool showAction = false;  // has been shown
    float updateTimePassed = 0;
};

class RebindAnimatorOnDisable : public Component {
public:
    std::vector<Ref<Animator>> animator;
    void OnDisable() override;
    BOOST_DESCRIBE_CLASS(RebindAnimatorOnDisable, (Component), (animator), (), ())
};

// These hold what designers' tools left on a model, and do nothing.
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
