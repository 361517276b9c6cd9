// Makes the tree's creature jump to a point, changing its pose on the way. Another movement command ends the jump.
#pragma once

#include "client/entity/creature/Creature.h"
#include "engine/behaviour/BehaviourTree.h"

namespace client {

class JumpToTarget : public Task {
public:
    // SwitchTime: seconds per pose; ForwardSpeed: metres per second
    TreeValue TargetPoint, PoseIDs, RandomPose, SwitchTime, ForwardSpeed;
    bool FaceToTarget = true;
    float Gravity = -9.8f;

    void SetUp() override { mCreature = sceneObject().GetComponent<Creature>(); }
    void Begin() override;
    TaskStatus Tick() override;
    void Stop() override;

    BOOST_DESCRIBE_CLASS(JumpToTarget, (Task),
                         (TargetPoint, PoseIDs, RandomPose, SwitchTime, ForwardSpeed, FaceToTarget, Gravity), (), ())

private:
    bool IsLedElsewhere() const;
    void NextPose();
    TaskStatus Land();

    Ref<Creature> mCreature;
    float mUpSpeed = 0, mPassTime = 0, mLastTime = 0, lowest_ = 0;
    // The random poses that haven't been chosen yet. Each pose is chosen once before any is repeated.
    std::vector<int> mRandomPoseIDs;
    size_t mIndex = 0;
};

}  // namespace client
