// Delays the removal of other players while they or the local player teleport, because the server often removes players
// during a teleport and adds them again at once.
#pragma once

#include "client/entity/subsystems/ISubSystem.h"

namespace client {

class EntityAOICacheSubSystem : public SubSystemBase {
public:
    bool CanEntityRemove(const Creature& creature) override;
    // Cancels the delayed removal of a player whom the server has sent again.
    void OnBeforeEntityCreate(int64_t handle) { m_OutterAOIEntities.erase(handle); }

    SubSystemRet OnTeleportFinish(int64_t handle) override;
    void OnPlayerTeleportFinish() override { RemoveAllOutterAOIEntities(); }
    void OnLeaveSceneMap(bool isLoadFromNewMap) override { RemoveAllOutterAOIEntities(); }
    void OnKillAllEntities() override { m_OutterAOIEntities.clear(); }
    void OnRemoveEntity(int64_t handle, float delay, bool isClearing) override {}
    void OnEnterEntityWorld(Creature& creature) override {}

private:
    void RemoveAllOutterAOIEntities();
    std::set<int64_t> m_OutterAOIEntities;
};

}  // namespace client
