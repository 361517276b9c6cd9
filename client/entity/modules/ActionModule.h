// The runners that play a creature's behaviours: the main one, and up to four for what runs beside it.
#pragma once

#include "client/action/ActionRunner.h"
#include "client/entity/modules/IEntityModule.h"

namespace client {

class ActionModule : public IEntityModule, public EntitySystem::EntityModule::IUpdateEvent {
public:
    explicit ActionModule(Creature& owner);
    EntityModuleType typeID() const override { return EntityModuleType::ActionModule; }
    int executionOrder() const override { return UpdateEventExecutionOrder::actionModule; }
    void OnUpdate() override;
    void OnRecycle() override;

    ActionRunner& mainActionRunner() const { return *m_MainActionRunner; }
    // One that is free; when all are at work, the one that began first gives way.
    ActionRunner& GetRuntimeActionRunner();
    void DisableRuntimeActionRunner();
    void EndAll();  // before its creature leaves
    int countRunners() const { return 1 + int(m_RuntimeActionRunner.size()); }

private:
    Creature& m_Creature;
    ActionRunnerPtr m_MainActionRunner;
    std::vector<ActionRunnerPtr> m_RuntimeActionRunner;
};

}  // namespace client
