/*
 * Applies a configured pose and animation to the creature above this object in the hierarchy, and
 * undoes them on request. The first Update finds the owner and calls ChangePose; RestorePose
 * reverts this and rearms Update.
 */
#include "client/entity/stateeffects/CreatureAnimationAndPoseOverride.h"

#include "client/entity/creature/Creature.h"
#include "client/entity/settings/EntityCommonConfig.h"
#include "client/entity/world/EntityDefines.h"

namespace client {

void CreatureAnimationAndPoseOverride::Update() {
    // The flag is set even if no creature is found, so the search isn't repeated until RestorePose
    // clears it.
    if (std::exchange(m_InitOnce, true)) return;
    m_Owner = sceneObject().GetComponentInParent<Creature>();
    if (m_Owner) ChangePose(*m_Owner);
}

void CreatureAnimationAndPoseOverride::ChangePose(Creature& creature) {
    // -1 records that no pose was pushed, so RestorePose won't pop one.
    m_PosePriority = -1;
    if (m_Data.inputPoseID >= 0) {
        const PoseConfig& pose = EntityDefines::entityCommonConfig().GetPoseConfig(m_Data.inputPoseID);
        // A configured priority of 0 counts; only negative values fall back to the pose's own.
        m_PosePriority = m_Data.inputPosePriority >= 0 ? m_Data.inputPosePriority : int(pose.priority);
        creature.PushAnimatorPose(m_Data.inputPoseID, m_PosePriority, pose.poseHeightOffset, m_Data.inputPoseTrigger);
        creature.SetAnimatorHighestPriorityPose(true);
    }
    if (m_Data.inputAnimationID >= 0)
        creature.RunAnimator(m_Data.inputAnimationID, m_Data.inputAnimationLeave, m_Data.inputAnimationSpeed);
}

void CreatureAnimationAndPoseOverride::RestorePose() {
    m_InitOnce = false;
    Creature* owner = std::exchange(m_Owner, nullptr).get();
    if (!owner) return;
    if (m_PosePriority >= 0) {
        owner->PopAnimatorPose(m_PosePriority);
        owner->SetAnimatorHighestPriorityPose(true);
    }
    // If another animation has taken over meanwhile, it isn't interrupted.
    if (m_Data.inputRestoreAnimationID >= 0 && owner->CurrentAnimationID() == m_Data.inputAnimationID)
        owner->RunAnimator(m_Data.inputRestoreAnimationID, m_Data.inputRestoreAnimationLeave,
                           m_Data.inputRestoreAnimationSpeed);
}

}  // namespace client
