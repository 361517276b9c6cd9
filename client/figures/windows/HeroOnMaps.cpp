#include "client/figures/windows/HeroOnMaps.h"

#include "client/entity/creature/Creature.h"
#include "client/entity/modules/NavModule.h"
#include "client/entity/player/PlayerAvatarControl.h"
#include "client/entity/player/PlayerInput.h"
#include "client/entity/world/EntityManager.h"

namespace client {

namespace {
const NavMeshPathEx* WayOf(Creature* hero) {
    return hero ? &hero->navModule()->navMeshPathEx() : nullptr;
}
}  // namespace

// Returns whether the local player walks along a path. With the joystick, the player has a direction, but no path.
bool HeroWalk::IsWalking() const {
    Creature* hero = EntityManager::MainPlayer();
    return hero && !PlayerAvatarControl::IsJoyMove() && hero->IsMoving() && WayOf(hero)->HasNextNode();
}

std::vector<Vec3> HeroWalk::CornersAhead() const {
    std::vector<Vec3> corners;
    const NavMeshPathEx* way = WayOf(EntityManager::MainPlayer());
    Vec3 corner;
    for (int i = way ? way->CurIndex() : 0; way && way->GetNode(i, corner); ++i) corners.push_back(corner);
    return corners;
}

void HeroWalk::GoTo(const Vec2& place) {
    PlayerInput::OnClickAreaMap({place.x, place.y, 0});
}

Transform* HeroWalk::Find(int creatureId) const {
    Creature* creature = nullptr;
    return Creature::GetObject(creatureId, creature) ? creature->thisTransform() : nullptr;
}

}  // namespace client
