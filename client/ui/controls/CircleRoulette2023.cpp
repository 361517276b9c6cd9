#include "client/ui/controls/CircleRoulette2023.h"

#include "client/frame/MsgDispatcher.h"
#include "engine/math/Random.h"

namespace client {

const std::string& CircleRoulette2023::GetID() {
    if (std::all_of(ID.begin(), ID.end(), [](unsigned char each) { return std::isspace(each); })) {
        ID = UniqueId::New().Text();
        std::erase(ID, '-');
    }
    return ID;
}

void CircleRoulette2023::SetClockwise(int clockwise) {
    if (clockwise == 1 || clockwise == 2) clockWise = Clockwise(clockwise);
}

void CircleRoulette2023::SetAngleImmediate(float value) {
    running = false;
    RefreshAngle(value);
}

void CircleRoulette2023::SetAngle(float target) {
    angle = std::fmod(angle, 360.0f);
    const float way = clockWise == Clockwise::顺时针 ? target - angle : angle - target;
    leftAngle = (way < 0 ? way + 360 : way) + float(miniCircle) * 360;
    tmpAngle = target;
    running = true;
}

void CircleRoulette2023::RefreshAngle(float value) {
    angle = value;
    transform().SetEulerAngles({0, 0, -value});
}

// ---- each frame

void CircleRoulette2023::Update() {
    if (!running) return;
    const float step = Step();
    leftAngle -= step;
    if (leftAngle > 0) return RefreshAngle(clockWise == Clockwise::顺时针 ? angle + step : angle - step);
    running = false;  // set before the event, whose listeners may start the next turn
    RefreshAngle(tmpAngle);
    MsgDispatcher::SendMessage(GlobalEventType::EVT_CIRCLEROULETE2023_CALLBACK, {GetID()});
}

// Returns by how many degrees the wheel turns in this frame. With deceleration, the speed drops to a half for the last
// full turn, and to a third for the second half of that turn.
float CircleRoulette2023::Step() const {
    if (!(speed > 0)) return leftAngle;
    if (!isOpenDeceleration || leftAngle >= 360) return speed;
    return speed / (leftAngle < 180 ? 3 : 2);
}

}  // namespace client
