#include "client/entity/kinds/OtherPlayer.h"

#include "client/entity/looks/AttachNodeModule.h"
#include "client/entity/world/EntityManager.h"

namespace client {

void OtherPlayer::OnCommandTeleportComplete() {
    Avatar::OnCommandTeleportComplete();
    if (EntityManager* world = EntityManager::Instance()) world->OnTeleportFinish(handle());
}

bool OtherPlayer::CommandBorn() {
    attachNode()->billBoardOffset = Vec3::zero;
    return Avatar::CommandBorn();
}

bool OtherPlayer::CommandDead(bool kick, int dispear, int64_t killer) {
    RelieveAttack();
    SetHUDEnable(true, HideEntityReasonFlag::Dead);
    return Avatar::CommandDead(kick, dispear, killer);
}

bool OtherPlayer::CommandRelive() {
    Avatar::CommandRelive();
    attachNode()->billBoardOffset = Vec3::zero;
    return true;
}

void OtherPlayer::OnRecycle(bool onDestroy) {
    RelieveAttack();
    Avatar::OnRecycle(onDestroy);
}

}  // namespace client
