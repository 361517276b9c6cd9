// Computes the height of a creature's overhead display: at the model's own node or at the top of its bounds, plus an
// offset from the model's table row or from the pose.
#include "client/actor/model/Actor.h"
#include "client/actor/model/ModelPoseManager.h"
#include "client/common/components/TransformSync.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/looks/AttachNodeModule.h"
#include "client/entity/world/EntityDefines.h"

namespace client {

Vec3 AttachNodeModule::BillBoardPosition() const {
    return (m_BillBoardNode ? m_BillBoardNode->position() : m_Owner.GetBoundTop()) + billBoardOffset;
}

void AttachNodeModule::SetBillBoardOffset(const Vec3& offset, const PoseHeightOffset& heightOffset) {
    billBoardOffset = offset;
    if (m_AttachNodeModuleBehavior && heightOffset)
        m_AttachNodeModuleBehavior->SetPoseFootHeight(heightOffset->footHeight);
}

bool AttachNodeModule::IsStanding() const {
    return m_Owner.hasActor() && m_Owner.actor()->currentPoseConfig().priority == PoseConfig::standPriority;
}

// Sets the offset of the overhead display for a standing creature. Other poses have their own offset.
void AttachNodeModule::SetStandIdleBillBoardOffset(float x, float y, float z) {
    m_StandOffset = {x, y, z};
    if (IsStanding()) SetBillBoardOffset(*m_StandOffset, m_Owner.actor()->standPoseConfig().poseHeightOffset);
}

static bool IsPlayerLike(int entityType) {
    return entityType == TYPE_UIACTORPLAYER || entityType == TYPE_OTHER_PLAYER || entityType == TYPE_CLIENT_CREATRUE ||
           entityType == TYPE_MAIN_PLAYER;
}
void AttachNodeModule::SetPosHeightOffset(const PoseHeightOffset& heightOffset) {
    if (!heightOffset) return;
    if (!m_BillBoardNode) m_BillBoardNode = NodeOnModel(EntityDefines::HP_TAG_BILLBOARD);
    const float height =
        IsPlayerLike(m_Owner.entityType()) ? heightOffset->billboardOffset : heightOffset->NPCBillboardOffset;
    SetBillBoardOffset(m_StandOffset && IsStanding() ? *m_StandOffset : Vec3{0, height, 0}, heightOffset);
    if (m_CameraFollowTarget) m_CameraFollowTarget->offset = {0, heightOffset->cameraFrameYOffset, 0};
}

}  // namespace client
