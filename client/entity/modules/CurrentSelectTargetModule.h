// Deselects the player's target if it is a monster and too far away, except during auto-play.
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
