#include "client/entity/clips/SyncEntityBonePositionWhenClipPlaying.h"

#include "client/common/components/MoveToward.h"
#include "client/entity/creature/Creature.h"
#include "engine/core/ClaimsByObject.h"
#include "engine/core/Time.h"

namespace client {

bool SyncEntityBonePositionWhenClipPlaying::FindBones(Animator& animator, Transform*& source,
                                                      Transform*& target) const {
    if (sourceBoneName.empty() && targetBoneName.empty()) {
        LogError("SyncEntityBonePositionWhenClipPlaying boneNames are empty");
        return false;
    }
    if (compareAnimatorTag.empty() || animator.sceneObject().tag() != compareAnimatorTag) return false;
    auto* creature = animator.sceneObject().GetComponentInParent<Creature>(true);
    if (!creature || (compareEntityType && creature->entityType() != entityType)) return false;
    return creature->FindBone(sourceBoneName, source, true, false) &&
           creature->FindBone(targetBoneName, target, true, false);
}

void SyncEntityBonePositionWhenClipPlaying::OnStateEnter(Animator& animator, const AnimatorStateInfo&, int) {
    LetGo();
    Transform *source, *target;
    if (!FindBones(animator, source, target)) return;
    m_TargetBone = target;
    if (auto* back = target->GetComponent<MoveLocalTransformToward>()) back->timeout = 0;
    auto& follow = target->sceneObject().GetOrAddComponent<MoveTransformTowardTransform>();
    follow.positionSpeed = positionSpeed;
    follow.rotationSpeed = rotationSpeed;
    follow.positionOffset = positionOffset;
    follow.safeMode = true;
    follow.resetLocalPositionAndRotationWhenSourceLost = m_ResetTransformLocalPositionWhenLeaveState;
    follow.localPositionWhenSourceLost = m_LeaveStateLocalOffset;
    follow.localRotationWhenSourceLost = Quat::identity;
    follow.SetSourceBone(source);
    ClaimSwitch(follows_, follow, true);
    follow.SetEnabled(false);  // the claim keeps the component enabled; this value applies once the claim is released
}

// Stops the bone from following. Returns the bone, or null if another state still makes it follow.
Transform* SyncEntityBonePositionWhenClipPlaying::LetGo() {
    Transform* target = m_TargetBone.get();
    m_TargetBone = nullptr;
    follows_.End();
    const auto* follow = target ? target->GetComponent<MoveTransformTowardTransform>() : nullptr;
    return follow && !follow->enabled() ? target : nullptr;
}

void SyncEntityBonePositionWhenClipPlaying::OnStateExit(Animator&, const AnimatorStateInfo&, int) {
    Transform* target = LetGo();
    if (!target || !m_ResetTransformLocalPositionWhenLeaveState) return;
    if (resetLocalPositionSpeed <= 0 || resetLocalRotationSpeed <= 0) {
        target->SetLocalPosition(m_LeaveStateLocalOffset);
        target->SetLocalRotation(Quat::identity);
        return;
    }
    auto& back = target->sceneObject().GetOrAddComponent<MoveLocalTransformToward>();
    back.targetLocalPosition = m_LeaveStateLocalOffset;
    back.targetLocalRotation = Quat::identity;
    back.localPositionSpeed = resetLocalPositionSpeed;
    back.localRotationSpeed = resetLocalRotationSpeed;
    back.timeout = Time::time() + resetTransformLocalTimeout;
}

// The model was hidden or returned to the pool during the state: the bone is reset at once, so that the next creature
// finds it in place.
void SyncEntityBonePositionWhenClipPlaying::OnDisable(Animator&) {
    Transform* target = LetGo();
    if (!target || !m_ResetTransformLocalPositionWhenLeaveState) return;
    target->SetLocalPosition(m_LeaveStateLocalOffset);
    target->SetLocalRotation(Quat::identity);
}

}  // namespace client
