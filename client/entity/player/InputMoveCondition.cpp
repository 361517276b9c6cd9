// How far the joystick must be turned before the player changes direction: a small angle is enough if the last change
// was some time ago, otherwise it must be larger.
#include "client/entity/player/InputMoveCondition.h"

#include "client/render/quality/GameConfigAsset.h"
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
    const GameConfigAsset& config = GameConfigAsset::globalConfig();
    const bool isLate = Time::exactUnscaledTime() - m_LastWalkTimestamp >= config.minAngleTickTime;
    const bool isEnough =
        turned >= float(config.walkableMinAngleDiff) && (turned >= float(config.walkableMaxAngleDiff) || isLate);
    if (!std::exchange(m_FirstTouch, false) && !isEnough) return false;
    SetAngle(angle);
    return true;
}

}  // namespace client
