// Whom a message is about; none for somebody who isn't here, which is no error: he may have left, or be yet to come.
#pragma once

#include "client/entity/world/EntityManager.h"

namespace client {

inline Creature* FindCreature(int64_t handle) {
    return EntityManager::Instance() ? EntityManager::Instance()->FindEntity(handle) : nullptr;
}

}  // namespace client
