// The library behind the colliders. Only this folder includes it.
#pragma once

#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>
#include <btBulletCollisionCommon.h>

#include "engine/math/Quat.h"

namespace engine {

class Collider;
class SceneObject;

btCollisionWorld& collisionWorld();
// Its tree grows deep with bodies that stand in rows; so many of them look for a better place.
void BalanceCollisionTree(int bodies);
// Those that are on.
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
