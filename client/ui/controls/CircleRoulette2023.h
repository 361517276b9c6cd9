// A wheel of fortune: turns by some full rounds and then to an angle, and then raises event 87 with its id. Angles grow
// clockwise on the screen.
//
//     wheel:SetMiniCircle(4) wheel:SetAngle(90)
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/ui/RectTransform.h"

namespace client {

class CircleRoulette2023 : public Component {
public:
    enum class Clockwise { 顺时针 = 1, 逆时针 = 2 };  // clockwise, counterclockwise

    float angle = 0;
    float speed = 50;    // degrees a frame
    int miniCircle = 4;  // full rounds before the final angle
    Clockwise clockWise = Clockwise::逆时针;
    bool isOpenDeceleration = false;  // turns more slowly in the last round
    Ref<RectTransform> pointer;       // unused here; for the scripts
    // passed to the event that reports the end of the turn; if empty, GetID creates one
    std::string ID;

    void SetID(const std::string& id) { ID = id; }
    const std::string& GetID();  // creates an id if there is none
    void SetAngleImmediate(float angle);
    void SetSpeed(float value) { speed = value; }
    void SetMiniCircle(int value) { miniCircle = value; }
    void SetClockwise(int clockwise);
    void SetOpenDeceleration(bool isOpen) { isOpenDeceleration = isOpen; }
    float GetAngle() const { return angle; }
    void SetAngle(float target);

    void Update() override;

    BOOST_DESCRIBE_CLASS(CircleRoulette2023, (Component),
                         (angle, speed, miniCircle, clockWise, isOpenDeceleration, pointer, ID, SetID, GetID,
                          SetAngleImmediate, SetSpeed, SetMiniCircle, SetClockwise, SetOpenDeceleration, GetAngle,
                          SetAngle),
                         (), ())

private:
    void RefreshAngle(float value);
    float Step() const;

    bool running = false;
    float leftAngle = 0, tmpAngle = 0;  // leftAngle: still to turn; tmpAngle: final angle
};
BOOST_DESCRIBE_ENUM(CircleRoulette2023::Clockwise, 顺时针, 逆时针)

}  // namespace client
