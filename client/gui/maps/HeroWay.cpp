#include "client/gui/maps/HeroWay.h"

#include "client/scene/ground/GridMap.h"
#include "client/scene/ground/PhysicsUtil.h"
#include "client/scene/loading/LoadScene.h"

namespace client {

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
