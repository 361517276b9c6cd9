// FindCreature returns the creature with a handle, or null if it isn't in the world. That is no error, since it may
// have left or not arrived yet. ForEachOfKind calls a function for all creatures of a type; creatures may come and go
// meanwhile.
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
