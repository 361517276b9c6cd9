#include "client/entity/stateeffects/StateEffectBase.h"

#include "client/entity/creature/Creature.h"

namespace client {

std::pmr::memory_resource* StateEffectBase::Memory() {
    static auto& memory = *new std::pmr::unsynchronized_pool_resource;
    return &memory;
}

void StateEffectBase::DOStart(Creature& creature) {
    if (isRunning_) return;
    m_Creature = &creature;
    isRunning_ = isStarted_ = true;
    OnStart(creature);
}

void StateEffectBase::DOStop(bool exit) {
    if (!isRunning_) return;
    isRunning_ = isStarted_ = false;
    if (m_Creature) OnStop(exit);
}

}  // namespace client
