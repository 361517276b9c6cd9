#include "client/entity/followers/ClientFollowerManager.h"

#include "client/entity/creature/Creature.h"

namespace client {

void ClientFollowerManager::CreateFollower(Creature& owner, int key, int modelID, float speed, float radiu,
                                           bool follow) {
    if (ClientCreature* known = GetFollower(owner.handle(), key)) return known->ChangeModel(modelID);
    m_EntityFollowers[owner.handle()][key] = &ClientCreature::Create(owner, modelID, speed, radiu, follow);
}

ClientCreature* ClientFollowerManager::GetFollower(int64_t handle, int key) const {
    const auto owned = m_EntityFollowers.find(handle);
    if (owned == m_EntityFollowers.end()) return nullptr;
    const auto found = owned->second.find(key);
    return found == owned->second.end() ? nullptr : found->second.get();
}

void ClientFollowerManager::DestroyFollower(int64_t handle, int key) {
    if (ClientCreature* follower = GetFollower(handle, key)) Destroy(follower->sceneObject());
    if (const auto owned = m_EntityFollowers.find(handle); owned != m_EntityFollowers.end()) owned->second.erase(key);
}

void ClientFollowerManager::DestroyAllFollower(int64_t handle) {
    const auto followers = m_EntityFollowers.extract(handle);
    if (!followers) return;
    for (const auto& [key, follower] : followers.mapped())
        if (follower) Destroy(follower->sceneObject());
}

void ClientFollowerManager::EnableAllFollower(int64_t handle, bool follow) {
    const auto owned = m_EntityFollowers.find(handle);
    if (owned == m_EntityFollowers.end()) return;
    for (const auto& [key, follower] : owned->second)
        if (follower) follower->EnableFollow(follow);
}

}  // namespace client
