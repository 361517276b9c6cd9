#include "client/app/MMORPGEffectWorld.h"

#include "client/assets/pools/ContainerObjectPoolManager.h"
#include "client/frame/contracts/IMapServices.h"

namespace client {

TransformPool* MMORPGEffectWorld::GetEffectObjectPool() {
    return ContainerObjectPoolManager::GetEffectObjectPool();
}
bool MMORPGEffectWorld::DetectGroundRaycastHit(float x, float z, RaycastHit& hit) {
    return IMapServices::Map().DetectGroundRaycastHit(x, z, hit);
}
bool MMORPGEffectWorld::DetectGround(float x, float z, float& y) {
    return IMapServices::Map().DetectGround(x, z, y);
}

}  // namespace client
