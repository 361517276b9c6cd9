#include "client/entity/world/EntityMoveExtend.h"

#include "client/entity/control/MoveControl.h"

namespace client {

void EntityMoveExtend::SendMoveToServer(const Creature& c, const Vec3& src, const Vec3& target, bool stopMove) {
    if (c.IsEntityOf(TYPE_MAIN_PLAYER))
        MoveControl::Req_MovePlayer(src, target);
    else if (c.IsEntityOf(TYPE_PLAYER_PET))
        MoveControl::Req_MovePet(c.handle(), src, target);
    else if (c.isClientControl)
        MoveControl::Req_MoveEntity(c.handle(), src, target);
}

void EntityMoveExtend::StopWalkers() {
    for (const Ref<Creature>& walker : std::exchange(s_WalkingCreatures, {})) {
        if (walker) walker->OnEntityEvent(eEntityEvent::eObstacleChange);
        if (walker) walker->StopMove(true, true);
    }
}

}  // namespace client
