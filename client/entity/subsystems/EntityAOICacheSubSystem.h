// Other players who leave while somebody teleports: the server takes them away and often brings them back at once. They
// stay until the teleport is over.
#pragma once

#include "client/entity/subsystems/ISubSystem.h"

namespace client {

class EntityAOICacheSubSystem : public SubSystemBase {
public:
    bool CanEntityRemove(const Creature& creature) override;
    // The server sends it again.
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
