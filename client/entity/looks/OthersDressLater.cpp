// While the player walks, the clothes, weapons and mounts of others come late: the further away somebody is, the later.
#include "client/entity/kinds/PlayerAvatar.h"
#include "client/entity/looks/LoadModule.h"
#include "client/entity/modules/NavModule.h"

namespace client {

void PlayerAvatar::OnMoveCommandStart(int type, const Vec3& target, float) {
    LoadModule::intervalScale = 1;
    PlayerAvatarBase::OnMoveCommandStart(type, target, navModule()->navMeshPathEx().CaculateAllCornersDistance());
}
void PlayerAvatar::OnWalkCommandComplete() {
    LoadModule::intervalScale = 0;
}

bool LoadModule::IsDue() {
    if (isEveryFrame) return true;
    const EntityLODSettingData* level = m_Creature.lodSetting();
    m_TimePassed += m_Creature.localDeltaTime();
    if (intervalScale * (level ? level->loadModuleUpdateInterval : 0) >= m_TimePassed) return false;
    m_TimePassed = 0;
    return true;
}

}  // namespace client
