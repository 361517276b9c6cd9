// Lets the player turn an object about an upright axis by swiping. Disabling the component puts the object back as it
// was.
#pragma once

#include "client/effects/addons/EM_Motion.h"
#include "engine/input/Gestures.h"

namespace client {

class EM_RotateAroundWithEasyTouch : public EM_MotionBehaviour {
public:
    Ref<Transform> targetTransform, m_AxisTransform;  // null: this object
    float m_RotateSpeed = 0;                          // degrees per pixel
    float m_SmoothTime = 0;                           // seconds until the object stands still after a swipe
    float m_MaxSpeed = 0;                             // unused; templates contain it
    float m_DelayEnableWaitDuration = 0;              // seconds of real time after enabling in which swipes are ignored
    bool m_AlwaysSentSwipeEvent = false;              // swipe events are also sent for fingers that don't move

    void Awake() override;
    void OnEnable() override;
    void Update() override;
    void OnDisable() override;
    BOOST_DESCRIBE_CLASS(EM_RotateAroundWithEasyTouch, (EM_MotionBehaviour),
                         (targetTransform, m_AxisTransform, m_RotateSpeed, m_SmoothTime, m_MaxSpeed,
                          m_DelayEnableWaitDuration, m_AlwaysSentSwipeEvent),
                         (), ())

private:
    void OnSwipe(const Gesture& gesture);

    Vec3 m_PositionBeforeRotation;
    Quat m_RotationBeforeRotation;
    double m_DelayEnableWaitEndTime = 0;
    float m_CurrentAngle = 0, m_CurrentVelocity = 0;
    Claim<bool> sendsSwipes_;
};

}  // namespace client
