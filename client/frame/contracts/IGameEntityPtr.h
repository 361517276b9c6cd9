// What effects, skills and cameras need to know about an entity. It is implemented by the entity's weak pointer.
#pragma once

#include "client/Common.h"
#include "engine/core/Transform.h"

namespace client {

class IGameEntityPtr {
public:
    virtual ~IGameEntityPtr() = default;

    virtual Vec3 localHitMassCenter() const = 0;
    virtual Vec3 hitMassCenter() const = 0;
    virtual bool hasEntityCollider3D() const = 0;
    virtual int64_t handle() const = 0;
    virtual int64_t entityID() const = 0;
    virtual int effectLODLevel() const = 0;
    virtual bool isEnableCollideEffect() const = 0;
    virtual bool IsInHitMassRadius(const Vec3& pos) const = 0;
    virtual bool canPlayHitEffectFromCaster() const = 0;
    virtual Transform* cameraFollowTarget() const = 0;
};

class ICachedTransform {
public:
    virtual ~ICachedTransform() = default;
    virtual Transform* cachedTransform() const = 0;
};

}  // namespace client
