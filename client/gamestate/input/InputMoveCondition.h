// Whether the stick has moved enough, or long enough ago, for a new walk: the hero doesn't start anew at each tremble.
//
//     if (float heading; InputMoveCondition::Instance().CanWalkable(stick, heading)) WalkTo(heading);
#pragma once

#include "client/frame/base/Singleton.h"
#include "engine/math/Vec.h"

namespace client {

class InputMoveCondition : public Singleton<InputMoveCondition> {
public:
    // Degrees: less is no change, more is one at once; between the two it takes `minAngleTickTime` seconds.
    int walkableMinAngleDiff = 5, walkableMaxAngleDiff = 30;
    float minAngleTickTime = 0.2f;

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
