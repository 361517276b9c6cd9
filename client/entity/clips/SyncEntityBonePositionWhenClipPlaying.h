// While an animation state plays, one bone of the creature follows another, for example to move a sword from the back
// into the hand. Afterwards it returns to its rest position.
#pragma once

#include "client/entity/creature/CreaturePtr.h"
#include "client/net/eEntityType.h"
#include "engine/animation/Animator.h"
#include "engine/core/Claimed.h"

namespace client {

class SyncEntityBonePositionWhenClipPlaying : public StateMachineBehaviour {
public:
    std::string sourceBoneName, targetBoneName;    // `targetBoneName` follows `sourceBoneName`
    float positionSpeed = 60, rotationSpeed = 60;  // metres and degrees per second; below 0: immediately
    Vec3 positionOffset;
    bool updateByMoveTransformTowardTransform = true;  // unused, but part of the stored data
    bool m_ResetTransformLocalPositionWhenLeaveState = true;
    float resetLocalPositionSpeed = 1, resetLocalRotationSpeed = 1, resetTransformLocalTimeout = 1;
    Vec3 m_LeaveStateLocalOffset;  // rest position of the target bone
    // The bones are only moved if the animator has this tag and, with `compareEntityType`, the creature is of this
    // type.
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
