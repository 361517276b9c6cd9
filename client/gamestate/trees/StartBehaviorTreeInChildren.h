// Starts another tree, of some group, on an object or below it.
#pragma once

#include "engine/behaviour/BehaviourTree.h"

#include "client/Common.h"

namespace client {

class StartBehaviorTreeInChildren : public Task {
public:
    TreeValue behaviorGameObject, group = 100, waitForCompletion = false;
    TreeValue synchronizeVariables = false;  // the other tree gets the values of this one's variables
    bool isMustStart = true;                 // when this tree ends without having come here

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

    bool hasStart = false, behaviorComplete = false;  // once for all runs
    bool isBrokenOff_ = false;                        // while it waited: the next run begins anew
    Ref<BehaviourTree> behavior;
};

}  // namespace client
