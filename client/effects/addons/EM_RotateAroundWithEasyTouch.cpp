#include "client/effects/addons/EM_RotateAroundWithEasyTouch.h"

#include "engine/core/Time.h"
#include "engine/math/Scalar.h"

namespace client {

void EM_RotateAroundWithEasyTouch::Awake() {
    if (!targetTransform) targetTransform = &transform();
    if (!m_AxisTransform) m_AxisTransform = &transform();
}

void EM_RotateAroundWithEasyTouch::OnEnable() {
    if (targetTransform) {
        m_PositionBeforeRotation = targetTransform->position();
        m_RotationBeforeRotation = targetTransform->rotation();
    }
    m_CurrentAngle = m_CurrentVelocity = 0;
    m_DelayEnableWaitEndTime = Time::realTime() + std::max(m_DelayEnableWaitDuration, 0.0f);
    Gestures::swipe.Add({this, &EM_RotateAroundWithEasyTouch::OnSwipe});
    sendsSwipes_.Set(Gestures::alwaysSendsSwipes, m_AlwaysSentSwipeEvent);
}

void EM_RotateAroundWithEasyTouch::OnSwipe(const Gesture& gesture) {
    if (Time::realTime() >= m_DelayEnableWaitEndTime) m_CurrentAngle = -gesture.deltaPosition.x * m_RotateSpeed;
}

void EM_RotateAroundWithEasyTouch::Update() {
    if (!targetTransform || !m_AxisTransform || Time::delta() <= 0) return;
    m_CurrentAngle = SmoothDamp(m_CurrentAngle, 0, m_CurrentVelocity, m_SmoothTime,
                                std::numeric_limits<float>::infinity(), Time::delta());
    targetTransform->RotateAround(m_AxisTransform->position(), m_AxisTransform->up(), m_CurrentAngle);
}

void EM_RotateAroundWithEasyTouch::OnDisable() {
    Gestures::swipe.Remove({this, &EM_RotateAroundWithEasyTouch::OnSwipe});
    sendsSwipes_.End();
    m_CurrentAngle = m_CurrentVelocity = 0;
    if (!targetTransform) return;
    targetTransform->SetPosition(m_PositionBeforeRotation);
    targetTransform->SetRotation(m_RotationBeforeRotation);
}

}  // namespace client
