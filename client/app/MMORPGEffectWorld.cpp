#include "client/app/MMORPGEffectWorld.h"

#include "client/assets/pools/ContainerObjectPoolManager.h"
#include "client/entity/casts/SkillEffectActionPlayer.h"
#include "client/scene/ground/GridMap.h"

namespace client {

TransformPool* MMORPGEffectWorld::GetEffectObjectPool() {
    return ContainerObjectPoolManager::GetEffectObjectPool();
}
std::shared_ptr<EffectMovementEventHandler> MMORPGEffectWorld::CreateMovementEventHandler(EffectObject& effect) {
    return std::make_shared<EffectMovementEventHandlerMMORPG>(&effect);
}
bool MMORPGEffectWorld::DetectGroundRaycastHit(float x, float z, RaycastHit& hit) {
    return GridMap::Instance().DetectGroundRaycastHit(x, z, hit);
}
bool MMORPGEffectWorld::DetectGround(float x, float z, float& y) {
    return GridMap::Instance().DetectGround(x, z, y);
}

}  // namespace client
