// Small components of effect templates that move, turn or delay their parts.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"

namespace client {

MARKER(EM_MotionBehaviour)

// Follows the position and rotation of the map's camera.
class EM_AttachNodeToMapCamera : public EM_MotionBehaviour {
public:
    void LateUpdate() override;
    BOOST_DESCRIBE_CLASS(EM_AttachNodeToMapCamera, (EM_MotionBehaviour), (), (), ())
};

class EM_RotateThis : public EM_MotionBehaviour {
public:
    float rotationSpeedX = 0, rotationSpeedY = 0, rotationSpeedZ = 0;  // degrees per second
    void Update() override;
    BOOST_DESCRIBE_CLASS(EM_RotateThis, (EM_MotionBehaviour), (rotationSpeedX, rotationSpeedY, rotationSpeedZ), (), ())
};

// Keeps its rotation in the world, however its parent turns.
class EM_RotationLocker : public EM_MotionBehaviour {
public:
    Vec3 LockedAngles;
    void LateUpdate() override { transform().SetRotation(Quat::Euler(LockedAngles)); }
    BOOST_DESCRIBE_CLASS(EM_RotationLocker, (EM_MotionBehaviour), (LockedAngles), (), ())
};

// Enables other components after a delay.
class EM_DelayEnable : public EM_MotionBehaviour {
public:
    float m_DelayEnableWaitDuration = 0;
    std::vector<Ref<Component>> m_BehaviourArray;
    bool m_DisableBehaviourArrayWhenOnDisable = true;
    void OnEnable() override { StartSequence(EnableLater()); }
    void OnDisable() override;
    BOOST_DESCRIBE_CLASS(EM_DelayEnable, (EM_MotionBehaviour),
                         (m_DelayEnableWaitDuration, m_BehaviourArray, m_DisableBehaviourArrayWhenOnDisable), (), ())

private:
    Sequence EnableLater();
};

}  // namespace client
