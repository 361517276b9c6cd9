// Swipes turn a thing about an upright axis. Once it is switched off everything stands as before.
#pragma once

#include "client/effects/addons/EM_Motion.h"
#include "engine/input/Gestures.h"

namespace client {

class EM_RotateAroundWithEasyTouch : public EM_MotionBehaviour {
public:
    Ref<Transform> targetTransform, m_AxisTransform;  // itself, unless set
    float m_RotateSpeed = 0;                          // degrees for a pixel
    float m_SmoothTime = 0;                           // seconds until it stands still again
    float m_MaxSpeed = 0;                             // kept in templates
    float m_DelayEnableWaitDuration = 0;              // seconds of real time without swipes at first
    bool m_AlwaysSentSwipeEvent = false;              // hears of fingers that rest, too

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
