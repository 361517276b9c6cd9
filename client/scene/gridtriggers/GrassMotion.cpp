#include "client/scene/gridtriggers/GrassMotion.h"

namespace client {

void GrassMotion::OnTouchingSelf(TriggerContact& contact) {
    const Vec3 way = contact.transform().position() - transform().position();
    const float strength = mTriggerRadius > 0 ? Clamp01(1 - way.length() / mTriggerRadius) : 0;
    transform().SetRotation(Quat::AngleAxis(strength * MaxAngle, Cross(way.normalized(), Vec3::up)));
}

void GrassMotion::OnLeave(TriggerContact& contact) {
    LocalTrigger::OnLeave(contact);
    if (enterCount() == 0) transform().SetLocalRotation(Quat::identity);
}
void GrassMotion::OnExit() {
    LocalTrigger::OnExit();
    transform().SetLocalRotation(Quat::identity);
}

}  // namespace client
