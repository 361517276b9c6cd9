#include "client/ui/maps/HeroWay.h"

#include "client/entity/creature/Creature.h"
#include "client/entity/modules/NavModule.h"
#include "client/frame/contracts/LocalPlayer.h"
#include "client/gamestate/input/PlayerInput.h"
#include "client/scene/ground/GridMap.h"
#include "client/scene/ground/PhysicsUtil.h"
#include "client/scene/loading/LoadScene.h"

namespace client {

namespace {
const NavMeshPathEx* WayOf(Creature* hero) {
    return hero ? &hero->navModule()->navMeshPathEx() : nullptr;
}
Creature* Hero() {
    return dynamic_cast<Creature*>(LocalPlayer::creature());
}
}  // namespace

bool HeroWay::IsWalking() {
    Creature* hero = Hero();
    return hero && hero->IsMoving() && WayOf(hero)->HasNextNode();
}

std::vector<Vec3> HeroWay::CornersAhead() {
    std::vector<Vec3> corners;
    const NavMeshPathEx* way = WayOf(Hero());
    Vec3 corner;
    for (int i = way ? way->CurIndex() : 0; way && way->GetNode(i, corner); ++i) corners.push_back(corner);
    return corners;
}

void HeroWay::GoTo(const Vec2& place) {
    PlayerInput::OnClickAreaMap({place.x, place.y, 0});
}

Transform* HeroWay::Find(int creatureId) {
    Creature* creature = nullptr;
    return Creature::GetObject(creatureId, creature) ? creature->thisTransform() : nullptr;
}

bool HeroWay::IsOnGrid(const Vec2& place) {
    return GridMap::Instance().GetAstarGridArea({place.x, 0, place.y}) >= 0;
}
Vec3 HeroWay::Ground(const Vec2& place) {
    return PhysicsUtil::GetTerrainPosition(Vec3{place.x, 0, place.y});
}
int HeroWay::SceneId() {
    return LoadScene::sceneID;
}

}  // namespace client
