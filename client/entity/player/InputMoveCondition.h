// Decides whether the joystick was turned far enough, or long enough after the last change, to start a new walk. This
// keeps small movements of the finger from restarting the walk all the time.
//
// The angles and the time are set in the game configuration.
//
//     if (float heading; InputMoveCondition::Instance().CanWalkable(stick, heading)) WalkTo(heading);
#pragma once

#include "client/frame/base/Singleton.h"
#include "engine/math/Vec.h"

namespace client {

class InputMoveCondition : public Singleton<InputMoveCondition> {
public:
    void OnJoystickMoveStart();
    void OnJoystickMoveEnd() {}
    void OnFailedToWalk() { m_FirstTouch = true; }
    void SetAngle(float angle);
    bool CanWalkable(const Vec3& direction, float& angle);

private:
    float m_LastWalkToAngle = -1;
    double m_LastWalkTimestamp = 0;
    bool m_FirstTouch = false;
};

}  // namespace client
