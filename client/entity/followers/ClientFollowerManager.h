// All followers, by the owner's handle and a key that the scripts choose. Calls for unknown followers do nothing.
#pragma once

#include "client/entity/followers/ClientCreature.h"
#include "client/frame/base/Singleton.h"

namespace client {

class ClientFollowerManager : public Singleton<ClientFollowerManager> {
public:
    // Creates a follower. If there is already one with this key, only its model is changed.
    void CreateFollower(Creature& owner, int key, int modelID, float speed, float radiu, bool follow);
    ClientCreature* GetFollower(int64_t handle, int key) const;
    void DestroyFollower(int64_t handle, int key);
    void DestroyAllFollower(int64_t handle);
    void EnableAllFollower(int64_t handle, bool follow);

private:
    std::unordered_map<int64_t, std::map<int, Ref<ClientCreature>>> m_EntityFollowers;
};

}  // namespace client
