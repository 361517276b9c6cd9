// The tree's creature jumps to a point, in one pose after another. Who is sent elsewhere on the way goes there instead.
#pragma once

#include "client/entity/creature/Creature.h"
#include "engine/behaviour/BehaviourTree.h"

namespace client {

class JumpToTarget : public Task {
public:
    TreeValue TargetPoint, PoseIDs, RandomPose, SwitchTime, ForwardSpeed;  // seconds in each pose; metres a second
    bool FaceToTarget = true;
    float Gravity = -9.8f;

    void SetUp() override { mCreature = sceneObject().GetComponent<Creature>(); }
    void Begin() override;
    TaskStatus Tick() override;
    void Stop() override;

    BOOST_DESCRIBE_CLASS(JumpToTarget, (Task),
                         (TargetPoint, PoseIDs, RandomPose, SwitchTime, ForwardSpeed, FaceToTarget, Gravity), (), ())

private:
    static constexpr int groundBit = 6;

    bool IsLedElsewhere() const;
    void NextPose();
    TaskStatus Land();

    Ref<Creature> mCreature;
    float mUpSpeed = 0, mPassTime = 0, mLastTime = 0, lowest_ = 0;
    std::vector<int> mRandomPoseIDs;  // those that haven't had their turn
    size_t mIndex = 0;
};

}  // namespace client
