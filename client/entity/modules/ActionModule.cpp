#include "client/entity/modules/ActionModule.h"

#include "client/entity/creature/Creature.h"

namespace client {

ActionModule::ActionModule(Creature& owner) : m_Creature(owner), m_MainActionRunner(ActionRunner::Alloc(&owner)) {}

constexpr size_t maxRunners = 4;

void ActionModule::OnUpdate() {
    m_MainActionRunner->OnUpdate();
    for (size_t i = 0; i < m_RuntimeActionRunner.size(); ++i) m_RuntimeActionRunner[i]->OnUpdate();
}

void ActionModule::OnRecycle() {
    m_MainActionRunner->OnDestroy();
    for (const ActionRunnerPtr& runner : m_RuntimeActionRunner) runner->OnDestroy();
}

ActionRunner& ActionModule::GetRuntimeActionRunner() {
    if (m_RuntimeActionRunner.size() < maxRunners)
        return *m_RuntimeActionRunner.emplace_back(ActionRunner::Alloc(&m_Creature));
    ActionRunner* earliest = m_RuntimeActionRunner[0].get();
    for (const ActionRunnerPtr& runner : m_RuntimeActionRunner) {
        if (runner->CurrentTaskStatus() != ActionStatus::Running) return *runner;
        if (runner->enableTime() < earliest->enableTime()) earliest = runner.get();
    }
    earliest->Disable();
    return *earliest;
}

void ActionModule::DisableRuntimeActionRunner() {
    for (size_t i = 0; i < m_RuntimeActionRunner.size(); ++i) m_RuntimeActionRunner[i]->Disable();
}

// A completion callback may start another behaviour. The second pass ends that one, too, without callbacks.
void ActionModule::EndAll() {
    m_MainActionRunner->Disable();
    DisableRuntimeActionRunner();
    m_MainActionRunner->SetRunnerCompleteAction(nullptr);
    for (size_t i = 0; i < m_RuntimeActionRunner.size(); ++i)
        m_RuntimeActionRunner[i]->SetRunnerCompleteAction(nullptr);
    m_MainActionRunner->Disable();
    DisableRuntimeActionRunner();
}

}  // namespace client
