// Component for templates of objects that a creature carries: while the object is active, the creature takes a certain
// pose and plays a certain animation.
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"

namespace client {

class Creature;

// The animation and pose that the carrying creature takes. Negative ids mean "not set".
struct CreatureAnimationAndPoseOverrideData {
    int inputAnimationID = 0;
    bool inputAnimationLeave = true;
    float inputAnimationSpeed = 1;
    int inputPoseID = 0, inputPosePriority = -1;  // -1: the default priority of the pose
    bool inputPoseTrigger = false;
    // played when the object becomes inactive, if the creature still plays `inputAnimationID`
    int inputRestoreAnimationID = -1;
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
    int m_PosePriority = -1;  // priority under which the pose was set
    Ref<Creature> m_Owner;
};

}  // namespace client
