// The runners that execute a creature's behaviours: the main runner, and up to four for behaviours that run in
// parallel.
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
    // Returns an idle runner. If all are busy, the one that was started first is stopped and reused.
    ActionRunner& GetRuntimeActionRunner();
    void DisableRuntimeActionRunner();
    void EndAll();  // ends all behaviours before the creature is removed
    int countRunners() const { return 1 + int(m_RuntimeActionRunner.size()); }

private:
    Creature& m_Creature;
    ActionRunnerPtr m_MainActionRunner;
    std::vector<ActionRunnerPtr> m_RuntimeActionRunner;
};

}  // namespace client
