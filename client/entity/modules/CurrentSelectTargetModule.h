// Lets the player's target go when it is far away: a monster, while he doesn't fight by himself.
#pragma once

#include "client/entity/modules/IEntityModule.h"

namespace client {

class CurrentSelectTargetModule : public IEntityModule, public EntitySystem::EntityModule::ILateUpdateEvent {
public:
    explicit CurrentSelectTargetModule(Creature& owner) : m_Creature(owner) {}
    EntityModuleType typeID() const override { return EntityModuleType::CurrentSelectTargetModule; }
    int executionOrder() const override { return UpdateEventExecutionOrder::currentSelectTargetModule; }
    void OnLateUpdate() override;

private:
    Creature& m_Creature;
};

}  // namespace client
