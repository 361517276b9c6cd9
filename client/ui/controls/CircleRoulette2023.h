// Turns itself some rounds and on to an angle, then raises event 87 with its id. Angles grow clockwise as one sees
// them.
//
//     wheel:SetMiniCircle(4) wheel:SetAngle(90)
#pragma once

#include "client/Common.h"
#include "engine/core/Component.h"
#include "engine/ui/RectTransform.h"

namespace client {

class CircleRoulette2023 : public Component {
public:
    enum class Clockwise { 顺时针 = 1, 逆时针 = 2 };  // with the clock, against it

    float angle = 0;
    float speed = 50;    // degrees a frame
    int miniCircle = 4;  // rounds before
    Clockwise clockWise = Clockwise::逆时针;
    bool isOpenDeceleration = false;  // slower in the last round
    Ref<RectTransform> pointer;       // for the scripts
    std::string ID;                   // told at its end; none: see GetID

    void SetID(const std::string& id) { ID = id; }
    const std::string& GetID();  // a new one if it has none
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
    float leftAngle = 0, tmpAngle = 0;  // yet to go, and where it ends
};
BOOST_DESCRIBE_ENUM(CircleRoulette2023::Clockwise, 顺时针, 逆时针)

}  // namespace client
