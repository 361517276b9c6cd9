// Whether the stick has moved enough, or long enough ago, for a new walk: the hero doesn't start anew at each tremble.
//
// The angles and the time stand in the game's configuration.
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
