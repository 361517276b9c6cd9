// Starts another behaviour tree, chosen by its group, on an object or below it.
#pragma once

#include "engine/behaviour/BehaviourTree.h"

#include "client/Common.h"

namespace client {

class StartBehaviorTreeInChildren : public Task {
public:
    TreeValue behaviorGameObject, group = 100, waitForCompletion = false;
    TreeValue synchronizeVariables = false;  // copies this tree's variables to the other tree
    // starts the other tree at the end of this tree if the task hasn't run until then
    bool isMustStart = true;

    void Begin() override;
    TaskStatus Tick() override;
    void Stop() override;
    void TreeEnd() override;
    void Reset() override;

    BOOST_DESCRIBE_CLASS(StartBehaviorTreeInChildren, (Task),
                         (behaviorGameObject, group, waitForCompletion, synchronizeVariables, isMustStart), (), ())

private:
    BehaviourTree* FindTree() const;
    void OnEnded(BehaviourTree&) { behaviorComplete = true; }

    // Whether the other tree has been started, and has ended. Both are kept when this tree runs again, so that the
    // other tree is started only once.
    bool hasStart = false, behaviorComplete = false;
    // Whether this task was interrupted while it waited for the other tree. The next run then starts the other tree
    // again.
    bool isBrokenOff_ = false;
    Ref<BehaviourTree> behavior;
};

}  // namespace client
