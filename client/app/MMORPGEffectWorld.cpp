/*
 * Answers the questions of the effects code by forwarding each to the part of the game that knows:
 * the object pools, the creature on an object, or the grid map for ground heights. It keeps no
 * state between calls.
 */
#include "client/app/MMORPGEffectWorld.h"

#include "client/assets/pools/ContainerObjectPoolManager.h"
#include "client/entity/casts/SkillEffectActionPlayer.h"
#include "client/entity/creature/Creature.h"
#include "client/scene/ground/GridMap.h"

namespace client {

TransformPool* MMORPGEffectWorld::GetEffectObjectPool() {
    return ContainerObjectPoolManager::GetEffectObjectPool();
}
std::shared_ptr<EffectMovementEventHandler> MMORPGEffectWorld::CreateMovementEventHandler(EffectObject& effect) {
    return std::make_shared<EffectMovementEventHandlerMMORPG>(&effect);
}
// Returns null for an object without a Creature component, so callers must expect scenery and
// other plain objects.
std::shared_ptr<IGameEntityPtr> MMORPGEffectWorld::EntityOn(const SceneObject& object) {
    const Creature* creature = object.GetComponent<Creature>();
    return creature ? creature->creaturePtr() : nullptr;
}
bool MMORPGEffectWorld::DetectGroundRaycastHit(float x, float z, RaycastHit& hit) {
    return GridMap::Instance().DetectGroundRaycastHit(x, z, hit);
}
bool MMORPGEffectWorld::DetectGround(float x, float z, float& y) {
    return GridMap::Instance().DetectGround(x, z, y);
}

}  // namespace client
