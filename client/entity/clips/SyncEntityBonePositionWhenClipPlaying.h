// As long as a state lasts one bone of the creature follows another: a sword goes from the back into the hand.
// Afterwards it glides back to its rest.
#pragma once

#include "client/entity/creature/CreaturePtr.h"
#include "client/net/eEntityType.h"
#include "engine/animation/Animator.h"
#include "engine/core/Claimed.h"

namespace client {

class SyncEntityBonePositionWhenClipPlaying : public StateMachineBehaviour {
public:
    std::string sourceBoneName, targetBoneName;    // whom it follows, who follows
    float positionSpeed = 60, rotationSpeed = 60;  // a second; below 0 at once
    Vec3 positionOffset;
    bool updateByMoveTransformTowardTransform = true;  // kept in controllers; the bone follows by itself in any case
    bool m_ResetTransformLocalPositionWhenLeaveState = true;
    float resetLocalPositionSpeed = 1, resetLocalRotationSpeed = 1, resetTransformLocalTimeout = 1;
    Vec3 m_LeaveStateLocalOffset;  // its rest
    // For whom: animators with this tag, creatures of this kind.
    std::string compareAnimatorTag = "Player";
    bool compareEntityType = true;
    int entityType = TYPE_MAIN_PLAYER;

    void OnStateEnter(Animator& animator, const AnimatorStateInfo& state, int layer) override;
    void OnStateExit(Animator& animator, const AnimatorStateInfo& state, int layer) override;
    void OnDisable(Animator& animator) override;

    BOOST_DESCRIBE_CLASS(SyncEntityBonePositionWhenClipPlaying, (StateMachineBehaviour),
                         (sourceBoneName, targetBoneName, positionSpeed, rotationSpeed, positionOffset,
                          updateByMoveTransformTowardTransform, m_ResetTransformLocalPositionWhenLeaveState,
                          resetLocalPositionSpeed, resetLocalRotationSpeed, resetTransformLocalTimeout,
                          m_LeaveStateLocalOffset, compareAnimatorTag, compareEntityType, entityType),
                         (), ())

private:
    bool FindBones(Animator& animator, Transform*& source, Transform*& target) const;
    Transform* LetGo();
    Ref<Transform> m_TargetBone;
    Claim<bool> follows_;
};

class SyncEntityBonePositionOnClipPlaying : public SyncEntityBonePositionWhenClipPlaying {
public:
    BOOST_DESCRIBE_CLASS(SyncEntityBonePositionOnClipPlaying, (SyncEntityBonePositionWhenClipPlaying), (), (), ())
};

}  // namespace client
