#include "client/entity/modules/NavModule.h"

#include "client/entity/creature/Creature.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/scene/MapHelper.h"
#include "client/scene/ground/GridMap.h"
#include "client/scene/ground/PhysicsUtil.h"

namespace client {

void NavModule::SetDirectPathTarget(const Vec3& target) {
    m_NavMeshPathEx.SetDirectPath(m_Creature.GetPosition3D(), PhysicsUtil::GetTerrainPosition(target));
}

// If the creature stands outside the navigation mesh, the path starts at the nearest point on it.
bool NavModule::FindPath(const Vec3& target, bool dontSmooth) {
    Vec3 source = GridMap::Instance().GetGroundPosition(m_Creature.GetPosition3D());
    const float reach = EntityDefines::SampleCanMoveMaxDistance;
    if (!MapHelper::FindPath(source, target, m_NavMeshPathEx) &&
        !(reach > 0 && MapHelper::SampleCanMove(source, reach) &&
          MapHelper::FindPath(source, target, m_NavMeshPathEx))) {
        RelocationWhenCurrentPosNotMovable();
        return false;
    }
    if (dontSmooth) m_NavMeshPathEx.MarkSmoothed();
    return true;
}

static Sequence Stand(Ref<Creature> walker) {
    co_await Seconds(0.1f);
    if (walker && !walker->IsWalking() && walker->CurrentAnimationID() == CommandDefines::cWalkAnimationID)
        walker->RunIdleAnimator();
}
void NavModule::StandSoon() {
    standing_.Stop();
    standing_ = RunSequence(Stand(&m_Creature));
}

}  // namespace client
