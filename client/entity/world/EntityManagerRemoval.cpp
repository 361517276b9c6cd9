// Removes entities from the world, as soon as the server says that they are out of sight. Exception: other players are
// kept while they or the local player teleport, because they may be visible again at once.
#include "client/entity/player/PlayerAvatarControl.h"
#include "client/entity/world/EntityBuffManager.h"
#include "client/entity/world/EntityManager.h"
#include "client/entity/world/SceneHistory.h"

namespace client {

void EntityManager::RemoveEntity(int64_t handle, float delay, bool isClearing) {
    Remove(handle, delay, isClearing, !isClearing);
}

// Listeners and scripts are notified during the removal. They may remove the creature themselves, or even take it from
// the pool again for another entity.
void EntityManager::Remove(int64_t handle, float delay, bool isClearing, bool mayBeHeld) {
    ForEachSubSystem([&](ISubSystem& each) { each.OnRemoveEntity(handle, delay, isClearing); });
    m_EntityAttrs.erase(handle);
    Creature* creature = FindEntity(handle);
    if (!creature) return void(m_Entities.Remove(handle));
    if (mayBeHeld && !CanEntityRemove(*creature)) return;
    const int life = creature->objectLookupID;
    creature->SetSelectableWithLogic(false);
    if (FindEntity(handle) != creature) return;
    if (SceneHistory* history = SceneHistory::Instance()) history->OnEntityRemove(*creature);
    Count(*creature, -1);
    m_Entities.Remove(handle);
    EntityBuffManager::Instance().OnFiniBuff(handle);
    if (!isClearing) creature->OnRemoveEvent();
    if (creature->objectLookupID == life) creature->DespawnSelf(delay);
    onEntityRemoveEvent.Fire(handle);
}

bool EntityManager::CanEntityRemove(const Creature& creature) {
    bool can = true;
    if (MainPlayer() && creature.IsEntityOf(TYPE_OTHER_PLAYER))
        ForEachSubSystem([&](ISubSystem& each) { can &= each.CanEntityRemove(creature); });
    return can;
}

void EntityManager::KillAllEntities() {
    ForEachSubSystem([](ISubSystem& each) { each.OnKillAllEntities(); });
    for (int round = 0; round < 3; ++round)  // listeners may add entities during the removal
        for (auto& [handle, creature] : m_Entities) Remove(handle, -1, true, false);
    m_EntityAttrs.clear();
    PlayerAvatarControl::Reset();
}

}  // namespace client
