// In the template of something that a creature carries: while it shows, the creature takes a pose and an animation.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"

namespace client {

class Creature;

// Numbers below 0: none.
struct CreatureAnimationAndPoseOverrideData {
    int inputAnimationID = 0;
    bool inputAnimationLeave = true;
    float inputAnimationSpeed = 1;
    int inputPoseID = 0, inputPosePriority = -1;  // no priority: the pose's own
    bool inputPoseTrigger = false;
    int inputRestoreAnimationID = -1;  // afterwards, if the first one still plays
    bool inputRestoreAnimationLeave = true;
    float inputRestoreAnimationSpeed = 1;
    BOOST_DESCRIBE_CLASS(CreatureAnimationAndPoseOverrideData, (),
                         (inputAnimationID, inputAnimationLeave, inputAnimationSpeed, inputPoseID, inputPosePriority,
                          inputPoseTrigger, inputRestoreAnimationID, inputRestoreAnimationLeave,
                          inputRestoreAnimationSpeed),
                         (), ())
};

class CreatureAnimationAndPoseOverride : public Component {
public:
    CreatureAnimationAndPoseOverrideData m_Data;
    void Update() override;
    void OnDisable() override { RestorePose(); }
    void RestorePose();
    BOOST_DESCRIBE_CLASS(CreatureAnimationAndPoseOverride, (Component), (m_Data), (), ())

private:
    void ChangePose(Creature& creature);
    bool m_InitOnce = false;
    int m_PosePriority = -1;  // the one that was taken
    Ref<Creature> m_Owner;
};

}  // namespace client
