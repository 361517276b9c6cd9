// The hero's alone: the ear goes where he goes, the map's sounds hear of his steps, and grass bends
// under them.
#pragma once

#include "client/entity/modules/IEntityModule.h"
#include "engine/math/Vec.h"

namespace client {

class FootStepModule : public IEntityModule, public EntitySystem::EntityModule::IUpdateEvent {
public:
    explicit FootStepModule(Creature& owner);
    EntityModuleType typeID() const override { return EntityModuleType::FootStepModule; }
    // He is somewhere else now: that was no step.
    void OnReset() override { m_LastPos.reset(); }

    int executionOrder() const override { return UpdateEventExecutionOrder::footStepModule; }
    void OnUpdate() override { UpdateAudioListener(); }
    void UpdateAudioListener();

private:
    Creature& m_Creature;
    std::optional<Vec3> m_LastPos;
};

}  // namespace client
