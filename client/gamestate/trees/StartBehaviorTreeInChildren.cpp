#include "client/gamestate/trees/StartBehaviorTreeInChildren.h"

namespace client {

// Returns the first tree of the wanted group, except the tree that this task belongs to.
BehaviourTree* StartBehaviorTreeInChildren::FindTree() const {
    for (BehaviourTree* each : DefaultObject(behaviorGameObject).GetComponentsInChildren<BehaviourTree>(true))
        if (each != &tree() && each->group == group.As<int>()) return each;
    return nullptr;
}

void StartBehaviorTreeInChildren::Begin() {
    if (std::exchange(hasStart, true) && !std::exchange(isBrokenOff_, false)) return;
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
    if (!behavior) return;
    behavior->ended.Remove({this, &StartBehaviorTreeInChildren::OnEnded});
    isBrokenOff_ = waitForCompletion.As<bool>() && !behaviorComplete;
}

// Starts no tree of a creature that is being returned to its pool: the next creature would run it.
void StartBehaviorTreeInChildren::TreeEnd() {
    if (!isMustStart || hasStart) return;
    const auto isGone = [](const Transform* each) { return each && !each->sceneObject().activeInHierarchy(); };
    const Transform* creature = &sceneObject().transform();  // This tree may belong to a part of it.
    while (isGone(creature->parent())) creature = creature->parent();
    if (!isGone(creature) || !DefaultObject(behaviorGameObject).transform().IsChildOf(*creature)) Begin();
}

void StartBehaviorTreeInChildren::Reset() {
    behaviorGameObject = nullptr;
    group = 0;
    waitForCompletion = synchronizeVariables = false;
    hasStart = isBrokenOff_ = false;
}

}  // namespace client
