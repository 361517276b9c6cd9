// The duration of slow motion is measured in real time, not in slowed game time.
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
    if (activeAndEnabled()) Time::SetScale(scaleTime, pace_);  // a disabled component would never end the slow motion
    Tell();
}

// Runs in Update and not in FixedUpdate, since there are no fixed steps at speed 0.
void BulletTimeObj::Update() {
    if (Duration > 0 && Time::realTime() - start_ <= Duration) return;
    if (Duration > 0) Tell();
    SetEnabled(false);
}

void BulletTimeObj::OnDisable() {
    pace_.End();
}

}  // namespace client
