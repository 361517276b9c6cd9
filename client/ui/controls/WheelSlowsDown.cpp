// How fast a wheel of fortune turns until it stops: slower in its last round, and slower still in the last half of it.
#include "client/frame/MsgDispatcher.h"
#include "client/ui/controls/CircleRoulette2023.h"

namespace client {

float CircleRoulette2023::Step() const {
    if (!(speed > 0)) return leftAngle;
    if (!isOpenDeceleration || leftAngle >= 360) return speed;
    return speed / (leftAngle < 180 ? 3 : 2);
}

void CircleRoulette2023::Update() {
    if (!running) return;
    const float step = Step();
    leftAngle -= step;
    if (leftAngle > 0) return RefreshAngle(clockWise == Clockwise::顺时针 ? angle + step : angle - step);
    running = false;  // first: who hears of it may turn it again
    RefreshAngle(tmpAngle);
    MsgDispatcher::SendMessage(GlobalEventType::EVT_CIRCLEROULETE2023_CALLBACK, {GetID()});
}

}  // namespace client
