#include "client/cutscene/stage/BehaviorTreeProxyArray.h"

#include "engine/core/Errors.h"

namespace client {

BehaviorTreeProxy& BehaviorTreeProxyArray::Tree(int index) const {
    if (index < 0 || index >= int(Behaviors.size()))
        throw OutOfRange(
            fmt::format("{} has no behaviour tree {}: the number of trees is {}", Describe(), index, Behaviors.size()));
    return *Behaviors[size_t(index)];
}

void BehaviorTreeProxyArray::InitBehaviors(int count) {
    for (const Ref<BehaviorTreeProxy>& earlier : Behaviors)
        if (earlier) earlier->SetEnabled(false);  // otherwise, it would go on beside the new trees
    Behaviors.clear();
    for (int i = 0; i < count; ++i)
        Behaviors.emplace_back(&sceneObject().AddComponent<BehaviorTreeProxy>(
            [](BehaviorTreeProxy& made) { made.startWhenEnabled = false; }));
}

void BehaviorTreeProxyArray::DisableBehavior(int index, bool pause) {
    BehaviorTreeProxy& tree = Tree(index);
    if (tree.executionStatus() == TaskStatus::Running) tree.DisableBehaviour(pause);
}

void BehaviorTreeProxyArray::SetupBehavior(int index, int behaviorID) {
    DisableBehavior(index, false);
    BehaviorActionConfig::Instance().SetupBehavior(Tree(index), behaviorID);
}

}  // namespace client
