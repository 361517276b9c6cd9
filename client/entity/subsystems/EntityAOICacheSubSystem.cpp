#include "client/entity/subsystems/EntityAOICacheSubSystem.h"

#include "client/entity/world/EntityBuffManager.h"
#include "client/entity/world/EntityManager.h"
#include "client/entity/world/SceneHistory.h"

namespace client {

// ---- delaying removals during a teleport
bool EntityAOICacheSubSystem::CanEntityRemove(const Creature& creature) {
    if (!creature.IsTeleporting() && !EntityManager::MainPlayer()->IsTeleporting()) return true;
    m_OutterAOIEntities.insert(creature.handle());
    return false;
}

// Called when a creature's teleport has ended. Removes the creature if its removal was delayed by the teleport. The
// removal is delayed again while the local player is teleporting.
SubSystemRet EntityAOICacheSubSystem::OnTeleportFinish(int64_t handle) {
    if (!m_OutterAOIEntities.erase(handle)) return SubSystemRet::None;
    owner->RemoveEntity(handle, 0, false);
    return SubSystemRet::EntityRemoved;
}

void EntityAOICacheSubSystem::RemoveAllOutterAOIEntities() {
    for (int64_t handle : std::vector(m_OutterAOIEntities.begin(), m_OutterAOIEntities.end())) {
        const Creature* creature = owner->FindEntity(handle);
        if (!creature || creature->IsTeleporting()) continue;
        m_OutterAOIEntities.erase(handle);
        owner->RemoveEntity(handle, 0, false);
    }
}

}  // namespace client
