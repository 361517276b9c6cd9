#include "client/entity/world/EntityBuffManager.h"

#include "client/entity/control/FindCreature.h"
#include "engine/core/Attempt.h"

namespace client {

void EntityBuffManager::Initialize(Listener& listener, const Creature* creature) {
    listener.OnInitBuff(creature ? creature->NetBufferInfo() : nullptr);
}

void EntityBuffManager::AddEntityBuffEventListener(int64_t handle, Listener& listener) {
    m_EntityBuffListeners[handle].push_back(&listener);
    if (const Creature* creature = FindCreature(handle)) Initialize(listener, creature);
}

void EntityBuffManager::RemoveEntityBuffEventListener(int64_t handle, Listener& listener) {
    const auto list = m_EntityBuffListeners.find(handle);
    if (list == m_EntityBuffListeners.end()) return;
    const auto found = std::find(list->second.begin(), list->second.end(), &listener);
    if (found != list->second.end()) list->second.erase(found);
    if (list->second.empty()) m_EntityBuffListeners.erase(list);
}

// Listeners may unregister while they are notified.
void EntityBuffManager::Tell(int64_t handle, const std::function<void(Listener& listener)>& call) {
    const auto list = m_EntityBuffListeners.find(handle);
    if (list == m_EntityBuffListeners.end()) return;
    for (Listener* each : std::vector(list->second)) {
        const auto now = m_EntityBuffListeners.find(handle);
        if (now == m_EntityBuffListeners.end()) return;
        if (std::find(now->second.begin(), now->second.end(), each) != now->second.end())
            Attempt("a listener to buffs", [&] { call(*each); });
    }
}

void EntityBuffManager::OnInitBuff(const Creature& creature) {
    if (creature.NetBufferInfo()) Tell(creature.handle(), [&](Listener& listener) { Initialize(listener, &creature); });
}
void EntityBuffManager::OnAddBuff(const Creature& creature, const Buff& buff) {
    Tell(creature.handle(), [&](Listener& listener) { listener.OnAddBuff(buff); });
}
void EntityBuffManager::OnUpdateBuff(const Creature& creature, const Buff& buff) {
    Tell(creature.handle(), [&](Listener& listener) { listener.OnUpdateBuff(buff); });
}
void EntityBuffManager::OnRemoveBuff(const Creature& creature, const Buff& buff) {
    Tell(creature.handle(), [&](Listener& listener) { listener.OnRemoveBuff(buff); });
}
void EntityBuffManager::OnClearBuff(int64_t hande, bool entityRemoved) {
    Tell(hande, [&](Listener& listener) { listener.OnClearBuff(entityRemoved); });
}

}  // namespace client
