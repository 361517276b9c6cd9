// How long slow motion lasts: by the clock, not by the slowed game.
#include "client/common/components/BulletTimeObj.h"
#include "client/frame/MsgDispatcher.h"

namespace client {

void BulletTimeObj::Tell() const {
    if (sendGlobalMessage) MsgDispatcher::SendMessage(GlobalEventType::BULLETTIME_START, {name()});
}

void BulletTimeObj::StartBulletTime(float scaleTime, float duration) {
    ScaleTime = scaleTime;
    Duration = duration;
    start_ = Time::realTime();
    SetEnabled(true);
    if (activeAndEnabled()) Time::SetScale(scaleTime, pace_);  // nobody would count the time of one that is off
    Tell();
}

// In each frame, not in the game's steps: at speed 0 there are none.
void BulletTimeObj::Update() {
    if (Duration > 0 && Time::realTime() - start_ <= Duration) return;
    if (Duration > 0) Tell();
    SetEnabled(false);
}

void BulletTimeObj::OnDisable() {
    pace_.End();
}

}  // namespace client
