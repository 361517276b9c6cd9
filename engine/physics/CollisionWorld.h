// Bullet's collision world behind the colliders. Included only by this folder.
#pragma once

#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>
#include <btBulletCollisionCommon.h>

#include "engine/math/Quat.h"

namespace engine {

class Collider;
class SceneObject;

btCollisionWorld& collisionWorld();
// Moves up to `bodies` colliders to a better place in Bullet's tree, which otherwise grows deep if they stand in rows.
void BalanceCollisionTree(int bodies);
// The enabled colliders.
using CollidersByObject = std::unordered_multimap<const SceneObject*, Collider*>;
CollidersByObject& placedColliders();
Collider& ColliderOf(const btCollisionObject& body);
bool OnLayers(const btCollisionObject& body, int layerMask);

inline btVector3 ToBullet(const Vec3& v) {
    return {v.x, v.y, v.z};
}
inline btQuaternion ToBullet(const Quat& q) {
    return {q.x, q.y, q.z, q.w};
}
inline Vec3 FromBullet(const btVector3& v) {
    return {v.x(), v.y(), v.z()};
}

}  // namespace engine
