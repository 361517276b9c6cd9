#include "client/gamestate/input/InputMoveCondition.h"

#include "engine/core/Time.h"
#include "engine/math/Scalar.h"

namespace client {

void InputMoveCondition::OnJoystickMoveStart() {
    m_FirstTouch = true;
    SetAngle(-1);
}

void InputMoveCondition::SetAngle(float angle) {
    m_LastWalkToAngle = angle;
    m_LastWalkTimestamp = Time::exactUnscaledTime();
}

bool InputMoveCondition::CanWalkable(const Vec3& direction, float& angle) {
    angle = Heading(direction);
    const float turned = std::abs(angle - m_LastWalkToAngle);
    const bool isLate = Time::exactUnscaledTime() - m_LastWalkTimestamp >= minAngleTickTime;
    const bool isEnough = turned >= float(walkableMinAngleDiff) && (turned >= float(walkableMaxAngleDiff) || isLate);
    if (!std::exchange(m_FirstTouch, false) && !isEnough) return false;
    SetAngle(angle);
    return true;
}

}  // namespace client
