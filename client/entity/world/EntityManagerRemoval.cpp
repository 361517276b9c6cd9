// How somebody leaves the world. Who went out of sight is removed as soon as the server says so, but for other players
// while one of them or the hero teleports: they may be back at once.
#include "client/entity/player/PlayerAvatarControl.h"
#include "client/entity/world/EntityBuffManager.h"
#include "client/entity/world/EntityManager.h"
#include "client/entity/world/SceneHistory.h"

namespace client {

void EntityManager::RemoveEntity(int64_t handle, float delay, bool isClearing) {
    Remove(handle, delay, isClearing, !isClearing);
}

// Listeners and scripts hear of it on the way. They may remove it themselves, or even begin its next life.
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
    for (int round = 0; round < 3; ++round)  // somebody may come while others go
        for (auto& [handle, creature] : m_Entities) Remove(handle, -1, true, false);
    m_EntityAttrs.clear();
    PlayerAvatarControl::Reset();
}

}  // namespace client
