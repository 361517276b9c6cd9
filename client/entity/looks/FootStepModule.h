// Footsteps of the local player: moves the audio listener, triggers the map's step sounds and bends the grass.
#pragma once

#include "client/entity/modules/IEntityModule.h"
#include "engine/math/Vec.h"

namespace client {

class FootStepModule : public IEntityModule, public EntitySystem::EntityModule::IUpdateEvent {
public:
    explicit FootStepModule(Creature& owner);
    EntityModuleType typeID() const override { return EntityModuleType::FootStepModule; }
    // After a teleport, the change of position must not count as a step.
    void OnReset() override { m_LastPos.reset(); }

    int executionOrder() const override { return UpdateEventExecutionOrder::footStepModule; }
    void OnUpdate() override { UpdateAudioListener(); }
    void UpdateAudioListener();

private:
    Creature& m_Creature;
    std::optional<Vec3> m_LastPos;
};

}  // namespace client
