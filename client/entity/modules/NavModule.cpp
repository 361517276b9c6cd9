#include "client/entity/modules/NavModule.h"

#include "client/entity/creature/Creature.h"
#include "client/scene/MapHelper.h"
#include "client/scene/ground/GridMap.h"
#include "client/scene/ground/PhysicsUtil.h"

namespace client {

void NavModule::SetDirectPathTarget(const Vec3& target) {
    m_NavMeshPathEx.SetDirectPath(m_Creature.GetPosition3D(), PhysicsUtil::GetTerrainPosition(target));
}

bool NavModule::FindPath(const Vec3& target, bool dontSmooth) {
    const Vec3 source = GridMap::Instance().GetGroundPosition(m_Creature.GetPosition3D());
    if (!MapHelper::FindPath(source, target, m_NavMeshPathEx)) return false;
    if (dontSmooth) m_NavMeshPathEx.MarkSmoothed();
    return true;
}

}  // namespace client
