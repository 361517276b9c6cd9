// Steps that start behaviour trees and optionally wait for them. A tree continues when the graph ends.

#include "client/action/ActionKind.h"
#include "client/entity/creature/Creature.h"
#include "client/steps/Steps.h"
#include "engine/behaviour/BehaviourTree.h"

namespace client {
namespace {

// A behaviour tree that was started, and whether it has ended since.
class StartedTree {
public:
    void Start(BehaviourTree* tree, bool watch) {
        Forget();
        tree_ = tree;
        if (!tree) return;
        if (watch) {
            listener_ = [ended = hasEnded_ = std::make_shared<bool>(false)](BehaviourTree&) { *ended = true; };
            tree->ended.Add(listener_);
        }
        tree->EnableBehaviour();
    }
    void Forget() {
        if (tree_ && listener_) tree_->ended.Remove(listener_);
        listener_ = nullptr;
        tree_ = nullptr;
    }
    // Returns the result for the step: failure if there was no tree to start, otherwise success once the tree has
    // ended. If the step doesn't wait for the tree, success at once.
    ActionStatus status() const {
        if (!tree_.everSet()) return ActionStatus::Failure;
        const bool isDone = !listener_ || *hasEnded_ || !tree_;
        return isDone ? ActionStatus::Success : ActionStatus::Running;
    }

private:
    Ref<BehaviourTree> tree_;
    Delegate<void(BehaviourTree&)> listener_;
    std::shared_ptr<bool> hasEnded_;
};

BehaviourTree* FindGroup(const std::vector<BehaviourTree*>& trees, int group) {
    auto found = std::find_if(trees.begin(), trees.end(), [&](BehaviourTree* tree) { return tree->group == group; });
    return found == trees.end() ? nullptr : *found;
}

class StartBehaviorTreeAction : public Action {
public:
    ActionVariable<Ref<engine::SceneObject>> behaviorGameObject;
    ActionVariable<int> group;
    ActionVariable<bool> waitForCompletion, synchronizeVariables;
    BOOST_DESCRIBE_CLASS(StartBehaviorTreeAction, (Action),
                         (behaviorGameObject, group, waitForCompletion, synchronizeVariables), (), ())

private:
    void OnStart() override {
        const Ref<engine::SceneObject> object = behaviorGameObject;
        const auto trees = object ? object->GetComponents<BehaviourTree>() : std::vector<BehaviourTree*>();
        BehaviourTree* chosen = FindGroup(trees, group);
        tree_.Start(chosen || trees.empty() ? chosen : trees.front(), waitForCompletion);
    }
    ActionStatus OnUpdate() override { return tree_.status(); }
    void OnActionRunnerComplete() override {
        tree_.Forget();
        behaviorGameObject = nullptr;
    }
    StartedTree tree_;
};

class StartBehaviorTreeInChildrenAction : public Action {
public:
    int group = 0;
    bool waitForCompletion = false;
    bool isMustStart = false;  // also starts the tree at the end of the run if the step wasn't reached
    BOOST_DESCRIBE_CLASS(StartBehaviorTreeInChildrenAction, (Action), (group, waitForCompletion, isMustStart), (), ())

private:
    void Start(bool watch) {
        tree_.Start(FindGroup(m_Creature->sceneObject().GetComponentsInChildren<BehaviourTree>(), group), watch);
    }
    void OnStart() override { Start(waitForCompletion); }
    ActionStatus OnUpdate() override { return tree_.status(); }
    void OnActionRunnerComplete() override {
        if (isMustStart && !m_HasActionStarted) Start(false);
        tree_.Forget();
    }
    StartedTree tree_;
};

}  // namespace

void RegisterTreeSteps() {
    RegisterAction<StartBehaviorTreeAction>(ActionType::StartBehaviorTree);
    RegisterAction<StartBehaviorTreeInChildrenAction>(ActionType::StartBehaviorTreeInChildren);
}

}  // namespace client
