#include "client/gamestate/trees/StartBehaviorTreeInChildren.h"

namespace client {

// Never this one.
BehaviourTree* StartBehaviorTreeInChildren::FindTree() const {
    for (BehaviourTree* each : DefaultObject(behaviorGameObject).GetComponentsInChildren<BehaviourTree>(true))
        if (each != &tree() && each->group == group.As<int>()) return each;
    return nullptr;
}

void StartBehaviorTreeInChildren::Begin() {
    if (std::exchange(hasStart, true)) return;
    behavior = FindTree();
    if (!behavior) return;
    if (synchronizeVariables.As<bool>())
        for (const auto& [name, value] : tree().variables()) behavior->SetVariable(name, *value);
    behaviorComplete = false;
    if (waitForCompletion.As<bool>()) behavior->ended.AddUnique({this, &StartBehaviorTreeInChildren::OnEnded});
    behavior->EnableBehaviour();
}

TaskStatus StartBehaviorTreeInChildren::Tick() {
    if (!behavior) return TaskStatus::Failure;
    return !waitForCompletion.As<bool>() || behaviorComplete ? TaskStatus::Success : TaskStatus::Running;
}

void StartBehaviorTreeInChildren::Stop() {
    if (behavior) behavior->ended.Remove({this, &StartBehaviorTreeInChildren::OnEnded});
}

void StartBehaviorTreeInChildren::TreeEnd() {
    if (isMustStart) Begin();
}

void StartBehaviorTreeInChildren::Reset() {
    behaviorGameObject = nullptr;
    group = 0;
    waitForCompletion = synchronizeVariables = false;
    hasStart = false;
}

}  // namespace client
