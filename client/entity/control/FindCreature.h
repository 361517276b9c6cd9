// Who has a handle; none for somebody who isn't here, which is no error: he may have left, or be yet to come.
// And all of a kind, who may come and go meanwhile.
#pragma once

#include "client/entity/world/EntityManager.h"

namespace client {

inline Creature* FindCreature(int64_t handle) {
    return EntityManager::Instance() ? EntityManager::Instance()->FindEntity(handle) : nullptr;
}

void ForEachOfKind(int kind, auto call) {
    if (!EntityManager::Instance()) return;
    for (auto& [handle, creature] : EntityManager::Instance()->entities())
        if (creature && creature->IsEntityOf(kind)) call(*creature);
}

}  // namespace client
