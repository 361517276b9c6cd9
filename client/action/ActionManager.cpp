#include "client/action/ActionManager.h"

#include "client/action/ActionSystemConfig.h"

namespace client {

// If a graph was started while the object was inactive, it runs as soon as the object is activated.
void ActionManager::Awake() {
    SetEnabled(CurrentActionStatus() == ActionStatus::Running);
}
void ActionManager::OnDestroy() {
    if (m_CurrentActionRunner) m_CurrentActionRunner->Disable();
}

void ActionManager::Update() {
    CurrentActionRunner().OnUpdate();
}

Ref<Creature> ActionManager::owner() const {
    return CreatureBehind::creatureOn(sceneObject());
}

ActionRunner& ActionManager::CurrentActionRunner() {
    if (!m_CurrentActionRunner) m_CurrentActionRunner = ActionRunner::Alloc(owner());
    return *m_CurrentActionRunner;
}

ActionRunner& ActionManager::GetFreeActionRunner() {
    CurrentActionRunner().Disable();
    return *m_CurrentActionRunner;
}

ActionRunner& ActionManager::SetRootAction(const std::string& graph) {
    CurrentActionRunner().SetRootAction(graph);
    return *m_CurrentActionRunner;
}

void ActionManager::EnableAction() {
    SetEnabled(true);
    CurrentActionRunner().Enable();
}

void ActionManager::DisableAction() {
    SetEnabled(false);
    CurrentActionRunner().Disable();
}

bool ActionManager::Run(int behaviorID) {
    if (!ActionSystemConfig::Instance().SetupCommon(CurrentActionRunner(), behaviorID)) return false;
    EnableAction();
    return true;
}

}  // namespace client
