// Moves nodes smoothly to a pose, or towards another node. Speeds are in units and degrees per second.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"

namespace client {

class MoveTransformToward : public Component {
public:
    Vec3 targetPosition;
    Quat targetRotation;
    float positionSpeed = 1, rotationSpeed = 1;
    float timeout = 0;  // game time at which the movement stops
    void LateUpdate() override;
    BOOST_DESCRIBE_CLASS(MoveTransformToward, (Component),
                         (targetPosition, targetRotation, positionSpeed, rotationSpeed, timeout), (), ())
};

// Like MoveTransformToward, but in local coordinates.
class MoveLocalTransformToward : public Component {
public:
    Vec3 targetLocalPosition;
    Quat targetLocalRotation;
    float localPositionSpeed = 1, localRotationSpeed = 1;
    float timeout = 0;
    void LateUpdate() override;
    BOOST_DESCRIBE_CLASS(MoveLocalTransformToward, (Component),
                         (targetLocalPosition, targetLocalRotation, localPositionSpeed, localRotationSpeed, timeout),
                         (), ())
};

// Typically makes a bone follow another one. If the source is gone, the node returns to a stored pose.
class MoveTransformTowardTransform : public Component {
public:
    // a negative value applies the source's position or rotation immediately
    float positionSpeed = 60, rotationSpeed = 60;
    // added to the source's position; ignored if positionSpeed is negative
    Vec3 positionOffset;
    bool resetLocalPositionAndRotationWhenSourceLost = true;
    Vec3 localPositionWhenSourceLost;
    Quat localRotationWhenSourceLost;
    bool safeMode = true;

    Transform* sourceBone() const { return m_SourceBone.get(); }
    void SetSourceBone(Transform* bone);

    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(MoveTransformTowardTransform, (Component),
                         (positionSpeed, rotationSpeed, positionOffset, resetLocalPositionAndRotationWhenSourceLost,
                          localPositionWhenSourceLost, localRotationWhenSourceLost, safeMode),
                         (), (m_SourceBone))

private:
    Ref<Transform> m_SourceBone;
    bool m_HasSourceBone = false;
};

// Moves its node in a circle around an axis.
class PositionRotateAboutAxis : public Component {
public:
    enum class RotateMode { eRotateAround = 0, eRotateSelfAndAround = 1 };
    BOOST_DESCRIBE_NESTED_ENUM(RotateMode, eRotateAround, eRotateSelfAndAround)

    Vec3 axisVector{0, 0, 1};
    RotateMode mode = RotateMode::eRotateAround;
    float speedAround =
        50;  // the angle changes by this many degrees per second, and the node moves at most this many units per second
    Vec3 radiusVect{0, 1, 1};
    float startAngle = 0;
    float speedSelf = 50;
    bool useWorldPosition = false, lateUpdate = false;

    void Update() override;
    void LateUpdate() override;

    BOOST_DESCRIBE_CLASS(PositionRotateAboutAxis, (Component),
                         (axisVector, mode, speedAround, radiusVect, startAngle, speedSelf, useWorldPosition,
                          lateUpdate),
                         (), ())

private:
    void Step();
    float angle = 0;
    bool m_isStartAngleSet = true;
};

}  // namespace client
